#pragma once

#include <functional>

#include "engine/scene/Component.h"

// Signing in to the platform's game services. There are none here: nobody ever gets in.
class SocialController : public Component {
public:
    static inline Ref<SocialController> Instance;
    static constexpr bool b_authenicated() { return false; }

    void Init() {}
    void SignIn(const std::function<void(bool)>& _callback);
    void SignOut() {}
    void ShowLeaderboard();  // a closed door

    void OnCreate() override { Instance = this; }
};
