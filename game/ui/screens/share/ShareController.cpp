/*
 * Shares a line of text, or makes a postcard of the town and saves it as a picture. TakeScreenshot
 * runs as a routine over many frames: it closes the photo frame, takes the town, fills a card with
 * it, paints the card into a texture, reads the pixels back and writes them on another thread.
 * b_isTaking lets one postcard through at a time, and each way out of the routine must lower it
 * and open the frame again.
 */
#include "game/ui/screens/share/ShareController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/platform/PictureFile.h"
#include "engine/widgets/Label.h"
#include "game/core/GameController.h"
#include "game/services/AnalyticsController.h"
#include "game/shell/DebugLog.h"
#include "game/sound/AudioSet.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/model/ThemeController.h"
#include "game/ui/screens/root/Questions.h"
#include "game/ui/screens/root/UIController.h"
#include "game/ui/screens/share/PhotoFrame.h"
#include "game/ui/screens/share/ShareComponent.h"
#include "game/ui/screens/share/TownPicture.h"

#include <future>

REGISTER_COMPONENT(ShareController);

namespace {

// Beside the old one, then in its place: a full disk leaves no half picture.
bool WriteInPlace(const std::filesystem::path& file, const Image& picture) {
    std::filesystem::path beside = file;
    beside += ".new";
    std::error_code error;
    if (WritePicture(beside, picture.Width(), picture.Height(), picture.Pixels())) {
        std::filesystem::rename(beside, file, error);
        if (!error) return true;
    }
    // Reached when writing or renaming failed. The overload with an error code doesn't throw, so a
    // file that was never made does no harm here.
    std::filesystem::remove(beside, error);
    return false;
}

}  // namespace

void ShareController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(cam_screenshot);
    FIELD(cam_town);
    FIELD(lbl_score);
    FIELD(card);
    FIELD(frame);
}

// The same path each time, so a new postcard replaces the last one.
std::filesystem::path ShareController::File() { return Preferences::Folder() / "ss.png"; }

// --- words

void ShareController::ShareText() {
    ShareComponent::Instance->ShowWords(Texts::Get("share_msg"));
    AnalyticsController::LogEvent("share_title");
}

void ShareController::ShareText_Score(int /*_score*/) {
    ShareComponent::Instance->ShowWords(Texts::Get("share_msg"));
    AnalyticsController::LogEvent("share_score");
}

// --- the postcard

void ShareController::ShareScreenshot() {
    ShareController* self = Instance;
    // Further taps are ignored while a postcard is being made, and so are taps with no town to
    // show.
    if (!self || self->b_isTaking || !TownPicture::IsThere()) return;
    self->StartRoutine(self->TakeScreenshot(), "TakeScreenshot");
}

Postcard::Facts ShareController::LookAtTown() {
    const GameController& session = *GameController::Instance;
    Postcard::Facts facts{.s_theme = ThemeController::GetTheme(),
                          .i_score = session.gc_score.score,
                          .d_date = Clock::WallTime(),
                          .b_isRecord = session.gc_score.b_newHighscore};
    const TileMap& town = session.gc_tileMap.self_tileMap;
    std::vector<Cell> buildings;
    town.GetBuildings(buildings);
    // The highest level among the buildings: levels 2, 5 and 3 give 5. With no buildings i_level
    // keeps its initial value.
    for (const Cell& cell : buildings) facts.i_level = std::max(facts.i_level, town.GetTile(cell).level);
    const EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    facts.b_isNight = place && place->currentTimeOfDay == EnvironmentController_Base::TimeOfDay::Night;
    return facts;
}

// One piece of work a frame: none of them may be seen to wait.
Routine ShareController::TakeScreenshot() {
    b_isTaking = true;
    // Cast to float before dividing, as whole numbers would lose the fraction of the shape.
    frame->Close(TownPicture::Frame(float(Postcard::TOWN_WIDTH) / Postcard::TOWN_HEIGHT));
    AudioSet::playSFX("photo_click");
    // Read at the tap and not after the waits, so score, date and time of day are those the player
    // saw.
    Postcard::Facts facts = LookAtTown();
    co_await RealSeconds{PhotoFrame::CLOSES};

    const std::shared_ptr<RenderTexture> town =
        TownPicture::Take(*cam_town, Postcard::TOWN_WIDTH, Postcard::TOWN_HEIGHT);
    if (!town) {  // the player has left for another country
        b_isTaking = false;
        frame->Open();
        co_return;
    }
    // The camera gets a frame to paint the town before it is released.
    co_await NextFrame{};
    TownPicture::Release(*cam_town);

    // The card uses this texture, so facts keeps a share in it.
    facts.m_town = town;
    auto picture = std::make_shared<RenderTexture>("postcard", Postcard::WIDTH, Postcard::HEIGHT,
                                                   RenderTexture::Format{.b_hasDepth = true});
    card->Object().SetActive(true);
    card->Fill(facts);
    lbl_score->SetText(std::to_string(facts.i_score));
    co_await NextFrame{};  // widgets have found their places
    // The camera gets its texture before it is enabled, and a frame to paint it before the pixels
    // are read.
    cam_screenshot->SetTarget(picture);
    cam_screenshot->SetEnabled(true);
    co_await NextFrame{};

    // From here on the pixels are in ordinary memory, so the texture and the card can be given up
    // before the file is written.
    auto pixels = std::make_shared<Image>(picture->Read());
    frame->Blink();
    cam_screenshot->SetTarget(nullptr);
    cam_screenshot->SetEnabled(false);
    card->Object().SetActive(false);
    card->Forget();
    picture.reset();

    // The task owns its path and a share of the pixels and doesn't touch this object. The loop
    // below asks with a wait of zero and yields a frame each time, so get() further down returns
    // at once.
    std::future<bool> written =
        std::async(std::launch::async, [file = File(), pixels] { return WriteInPlace(file, *pixels); });
    while (written.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await NextFrame{};
    // Lowered only after the write is over; two postcards at once would write to the same ".new"
    // file.
    b_isTaking = false;
    frame->Open();
    if (!written.get()) {
        if (!Questions::Instance) co_return;  // a place is being changed
        Questions::Instance->NewPopup(Texts::Get("postcard_not_saved"), TextAlign::Centre);
        co_return;
    }
    DebugLog::Log("Took screenshot to: {0}", File().string());
    AnalyticsController::LogEvent("share_screenshot");
    // Who has gone on meanwhile isn't called back.
    if (!UIController::Instance || UIController::Instance->currentViewEnum() != UIView::GameOver) co_return;
    // Only the game over screen gets the postcard shown; elsewhere the file is saved all the same.
    ShareComponent::Instance->ShowPostcard(facts, File(), Texts::Get("share_msg"));
}
