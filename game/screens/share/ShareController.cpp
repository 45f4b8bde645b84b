#include "game/screens/share/ShareController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/platform/PictureFile.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Label.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/share/PhotoFrame.h"
#include "game/screens/share/ShareComponent.h"
#include "game/screens/share/TownPicture.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"

#include <future>

REGISTER_COMPONENT(ShareController);

namespace {

constexpr int BANDS = 5;  // a picture is rendered in this number of bands

Image Join(const std::vector<Image>& bands) {  // bands from top to bottom
    Image picture(Postcard::WIDTH, Postcard::HEIGHT);
    int top = 0;
    for (const Image& band : bands) {
        std::copy_n(band.Pixels(), size_t(band.Width()) * size_t(band.Height()) * 4, picture.At(0, top));
        top += band.Height();
    }
    return picture;
}

// Writes to a temporary file and renames it, so that a full disk never leaves a damaged picture.
bool WriteAtomically(const std::filesystem::path& file, const Image& picture) {
    std::filesystem::path beside = file;
    beside += ".new";
    std::error_code error;
    if (WritePicture(beside, picture.Width(), picture.Height(), picture.Pixels())) {
        std::filesystem::rename(beside, file, error);
        if (!error) return true;
    }
    std::filesystem::remove(beside, error);
    return false;
}

bool IsNight() {
    const EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    return place && place->currentTimeOfDay == EnvironmentController_Base::TimeOfDay::Night;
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

std::filesystem::path ShareController::File() { return Preferences::Folder() / "ss.png"; }

// --- texts

void ShareController::ShareText() {
    ShareComponent::Instance->ShowText(Texts::Get("share_msg"));
    AnalyticsController::LogEvent("share_title");
}

void ShareController::ShareText_Score(int /*_score*/) {
    ShareComponent::Instance->ShowText(Texts::Get("share_msg"));
    AnalyticsController::LogEvent("share_score");
}

// --- postcard

void ShareController::ShareScreenshot() {
    ShareController* self = Instance;
    if (!self || self->b_isTakingPicture || !TownPicture::IsAvailable()) return;
    self->StartRoutine(self->TakeScreenshot(), "TakeScreenshot");
}

Postcard::Facts ShareController::CollectFacts() {
    const GameController& session = *GameController::Instance;
    Postcard::Facts facts{.s_theme = ThemeController::GetTheme(),
                          .i_score = session.gc_score.score,
                          .d_date = Clock::WallTime(),
                          .b_isRecord = session.gc_score.b_newHighscore};
    const TileMap& town = session.gc_tileMap.self_tileMap;
    std::vector<Cell> buildings;
    town.GetBuildings(buildings);
    for (const Cell& cell : buildings) facts.i_level = std::max(facts.i_level, town.GetTile(cell).level);
    facts.b_isNight = IsNight();
    return facts;
}

// Both pictures are rendered in bands, one per frame, to keep the frame rate smooth.
Routine ShareController::PaintTown() {
    const float height = static_cast<float>(Postcard::TOWN_HEIGHT) / BANDS;
    for (int band = 0; band < BANDS; ++band) {
        Renderer::Draw(*cam_town, {0, height * static_cast<float>(band), Postcard::TOWN_WIDTH, height});
        co_await NextFrame{};
    }
    cam_town->SetTarget(nullptr);
}

Routine ShareController::PaintCard(std::shared_ptr<std::vector<Image>> bands) {
    constexpr int BAND_HEIGHT = Postcard::HEIGHT / BANDS;
    const auto strip =
        std::make_shared<RenderTexture>("postcard", Postcard::WIDTH, BAND_HEIGHT, RenderTexture::Format{});
    cam_screenshot->SetTarget(strip);
    cam_screenshot->f_halfHeight = 1.0f / BANDS;
    for (int band = 0; band < BANDS; ++band) {
        const float middle = (static_cast<float>(band) + 0.5f) * BAND_HEIGHT;
        cam_screenshot->Object().SetLocalPosition({0, Postcard::HEIGHT / 2.0f - middle});
        Renderer::Draw(*cam_screenshot);
        co_await NextFrame{};  // reading the texture immediately would wait for the renderer
        bands->push_back(strip->Read());
    }
    cam_screenshot->SetTarget(nullptr);
}

// Lays out one label per frame, because large characters are slow to rasterise.
Routine ShareController::LayOutLabels(Ref<Postcard> card, Postcard::Facts facts) {
    card->Fill(facts);
    for (Label* label : card->Object().GetAllInChildren<Label>(true)) {
        label->Layout();
        co_await NextFrame{};
    }
}

void ShareController::Prepare() {
    ShareController* self = Instance;
    if (!self || self->b_isTakingPicture || self->b_isPreparing || !TownPicture::IsAvailable()) return;
    if (ShareComponent::Instance->isShowing()) return;
    self->StartRoutine(self->PrepareCards(), "PrepareCards");
}

Routine ShareController::PrepareCards() {
    b_isPreparing = true;
    Postcard::Facts facts = CollectFacts();
    // The software renderer is slow when it first draws a new kind of picture, so this renders everything once in
    // advance.
    const bool isFirst = Window::IsOpen() && !std::exchange(b_hasPainted, true);
    if (isFirst) {
        facts.m_town = TownPicture::Aim(*cam_town, Postcard::TOWN_WIDTH, Postcard::TOWN_HEIGHT);
        if (facts.m_town) co_await PaintTown();
    }
    card->Object().SetActive(true);
    co_await LayOutLabels(card, facts);
    if (isFirst) co_await PaintCard(std::make_shared<std::vector<Image>>());
    card->Object().SetActive(false);
    card->ReleasePicture();
    facts.m_town = nullptr;
    co_await LayOutLabels(ShareComponent::Instance->card, facts);
    b_isPreparing = false;
}

// The work is spread over several frames to avoid visible delays.
Routine ShareController::TakeScreenshot() {
    b_isTakingPicture = true;
    const Rect framed = TownPicture::PictureArea(float(Postcard::TOWN_WIDTH) / Postcard::TOWN_HEIGHT);
    const float bottom = std::max(framed.y, 0.0f);
    frame->Close({framed.x, bottom, framed.width, framed.Top() - bottom});
    AudioSet::playSFX("photo_click");
    Postcard::Facts facts = CollectFacts();
    co_await RealSeconds{PhotoFrame::CLOSING_SECONDS};
    co_await Until{[this] { return !b_isPreparing; }};

    Vec2 window;
    do {  // repeated if the window is resized meanwhile
        window = Screen::WindowSize();
        facts.m_town = TownPicture::Aim(*cam_town, Postcard::TOWN_WIDTH, Postcard::TOWN_HEIGHT);
        if (!facts.m_town) {  // the player has switched to another theme
            b_isTakingPicture = false;
            frame->Open();
            co_return;
        }
        co_await PaintTown();
    } while (window != Screen::WindowSize());
    facts.b_isNight = IsNight();  // the sun may have set since the click
    frame->Blink();

    card->Object().SetActive(true);
    card->Fill(facts);
    lbl_score->SetText(Format::Number(facts.i_score, "N0"));
    co_await NextFrame{};  // widgets have found their places
    const auto bands = std::make_shared<std::vector<Image>>();
    co_await PaintCard(bands);
    card->Object().SetActive(false);
    card->ReleasePicture();

    // Without a window, no frame has to be in time, and processes forked from this one don't have its threads.
    std::future<bool> written = std::async(Window::IsOpen() ? std::launch::async : std::launch::deferred,
                                           [file = File(), bands] { return WriteAtomically(file, Join(*bands)); });
    while (written.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) co_await NextFrame{};
    b_isTakingPicture = false;
    frame->Open();
    if (!written.get()) {
        if (!PopupManager::Instance) co_return;  // the scene is changing
        PopupManager::Instance->NewPopup(Texts::Get("postcard_not_saved"), TextAlign::Centre);
        co_return;
    }
    DebugLog::Log("Took screenshot to: {0}", File().string());
    AnalyticsController::LogEvent("share_screenshot");
    // Don't open the dialog if the player has left the result screen meanwhile.
    const UIView view = UIController::Instance ? UIController::Instance->currentViewEnum() : UIView::Start;
    if (view != UIView::GameOver && view != UIView::Result) co_return;
    ShareComponent::Instance->ShowPostcard(facts, File(), Texts::Get("share_msg"));
}
