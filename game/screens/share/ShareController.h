#pragma once

#include "engine/scene/Component.h"
#include "game/screens/share/Postcard.h"

#include <filesystem>

class Camera;
class Label;
class PhotoFrame;

// Shares a text, or a postcard of the town on the board. The postcard is saved as "ss.png" in the data folder, then
// shown in a dialog (ShareComponent).
//
//   press -> paper corners close, the town is rendered -> flash -> the card is rendered around the picture, on a
//   layer that only cam_screenshot sees -> a thread writes the file -> dialog
class ShareController : public Component {
public:
    static inline Ref<ShareController> Instance;

    Ref<Camera> cam_screenshot, cam_town;
    Ref<Label> lbl_score;
    Ref<Postcard> card;
    Ref<PhotoFrame> frame;

    static void ShareText();
    static void ShareText_Score(int _score);
    // Prepares labels and rendering in advance, so that taking a picture is fast. Call it when the board is idle.
    static void Prepare();
    // Ignored while another screenshot is being taken.
    static void ShareScreenshot();
    static bool IsTakingPicture() { return Instance && Instance->b_isTakingPicture; }

    static std::filesystem::path File();

    void OnCreate() override { Instance = this; }
    void Bind(Binder& binder) override;

private:
    static Postcard::Facts CollectFacts();
    Routine TakeScreenshot();
    Routine PrepareCards();
    static Routine LayOutLabels(Ref<Postcard> card, Postcard::Facts facts);
    Routine PaintTown();
    Routine PaintCard(std::shared_ptr<std::vector<Image>> bands);

    bool b_isTakingPicture = false, b_isPreparing = false;
    bool b_hasPainted = false;
};
