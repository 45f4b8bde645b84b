#pragma once

#include "engine/scene/Component.h"
#include "game/screens/share/Postcard.h"

#include <filesystem>

class Camera;
class Label;
class PhotoFrame;

// Shares a sentence, or a postcard of the town that stands on the board. The postcard becomes the file "ss.png" in
// the data folder; then the dialog shows it (ShareComponent).
//
//   press -> corners close, the town's picture is taken -> a blink -> the card is drawn around it, on a layer that
//   only cam_screenshot sees -> a thread writes the file -> the dialog
class ShareController : public Component {
public:
    static inline Ref<ShareController> Instance;

    Ref<Camera> cam_screenshot, cam_town;
    Ref<Label> lbl_score;
    Ref<Postcard> card;
    Ref<PhotoFrame> frame;

    static void ShareText();
    static void ShareText_Score(int _score);
    // Once the board rests: then a press need not wait for large letters and the like.
    static void Prepare();
    // Another one while one is being taken is ignored.
    static void ShareScreenshot();

    static std::filesystem::path File();

    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;

private:
    static Postcard::Facts LookAtTown();
    Routine TakeScreenshot();
    Routine PrepareCards();
    static Routine WriteWords(Ref<Postcard> card, Postcard::Facts facts);
    Routine PaintTown();
    Routine PaintCard(std::shared_ptr<std::vector<Image>> bands);

    bool b_isTaking = false, b_isPreparing = false;
    bool b_hasPainted = false;
};
