#pragma once

// The daily sign-in. It isn't offered yet.
class SignInController {
public:
    static void ShowSignViewOnStart() {}
};
