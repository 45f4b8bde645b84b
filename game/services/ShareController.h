#pragma once

// Shares a text or a picture of the game. Nothing to share with yet: each is a closed door.
class ShareController {
public:
    static void ShareText();
    static void ShareText_Score(int score);
    static void ShareScreenshot();
};
