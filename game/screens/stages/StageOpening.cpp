#include "game/screens/stages/StageOpening.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileViewController.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(StageOpening);

namespace {

constexpr float APPEAR_SECONDS = 0.08f, GROW_SECONDS = 0.5f,
                OPENING_FADE_SECONDS = 0.2f;  // seconds; it appears while it already grows

BoardPose RealBoard() {
    constexpr int LAST_INDEX = LevelConfigData::SIDE - 1;
    TileViewController& board = *UIController::Instance->tileView;
    return BoardPose::Of(board.TilePosition(0, LAST_INDEX), board.TilePosition(LAST_INDEX, 0));
}

Rect Between(const Rect& from, const Rect& to, float share) {
    return {Maths::Lerp(from.x, to.x, share), Maths::Lerp(from.y, to.y, share),
            Maths::Lerp(from.width, to.width, share), Maths::Lerp(from.height, to.height, share)};
}

// The screens below are hidden until the map of stages has closed.
bool IsGameShown() {
    const GenericMenuViewController& views = *UIController::Instance->viewController;
    return !views.IsTweening() && !views.b_updatedViews();
}

}  // namespace

void StageOpening::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(camera);
    FIELD(picture);
    FIELD(frame);
}

bool StageOpening::IsOpen() const { return picture->Object().IsActiveSelf(); }

void StageOpening::Begin(const StagePreview& card) {
    m_cardWindow = card.Window();
    m_boardOnCard = card.Board();
    Object().SetLocalScale(card.Object().Scale().x /
                           Object().Parent()->Scale().x);  // the frame starts as thick as there
    f_seconds = 0;
    camera->SetEnabled(true);
    for (Widget* widget : std::initializer_list<Widget*>{picture, frame}) {
        widget->Object().SetActive(true);
        widget->SetAlpha(0);
    }
    Follow(0);
}

void StageOpening::MakeTarget() {
    const Vec2 size{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (camera->Target() && camera->Target()->Size() == size) return;
    camera->SetTarget(
        std::make_shared<RenderTexture>("stage", Screen::Width(), Screen::Height(), RenderTexture::Format{}));
    picture->SetTexture(camera->Target());
}

void StageOpening::Follow(float share) {
    MakeTarget();
    const float unit = Object().Scale().x, aspect = Screen::Aspect(), thick = 16 * unit;
    const Rect screen{-aspect, -1, 2 * aspect, 2};
    const Rect beyond{screen.x - thick, screen.y - thick, screen.width + 2 * thick, screen.height + 2 * thick};
    const Rect window = Between(m_cardWindow, beyond, share);

    const BoardPose real = RealBoard();
    const float scale = Maths::Lerp(m_boardOnCard.f_width / real.f_width, 1, share);
    const Vec2 centre = Maths::LerpUnclamped(m_boardOnCard.v2_centre, real.v2_centre, share);
    const auto partOf = [&](Vec2 place) {
        const Vec2 seen = real.v2_centre + (place - centre) / scale;
        return Vec2{(seen.x - screen.x) / screen.width, (seen.y - screen.y) / screen.height};
    };
    const Vec2 low = partOf({window.x, window.y}), high = partOf({window.Right(), window.Top()});
    picture->SetPart({low.x, low.y, high.x, high.y});

    const Vec2 size = Vec2{window.width, window.height} / unit;
    Object().SetPosition(window.Centre());
    picture->SetSize(Maths::ToInt(size.x), Maths::ToInt(size.y));
    frame->SetSize(Maths::ToInt(size.x) + 32, Maths::ToInt(size.y) + 32);
}

void StageOpening::OnLateFrame() {
    if (!IsOpen()) return;
    const float share = Maths::Clamp01(f_seconds / GROW_SECONDS);
    Follow(Maths::SmoothStep(share));
    if (f_seconds < GROW_SECONDS || IsGameShown()) f_seconds += Clock::UnscaledFrameTime();
    const float leaves = std::max(f_seconds - GROW_SECONDS, 0.0f) / OPENING_FADE_SECONDS;
    picture->SetAlpha(Maths::Clamp01(f_seconds / APPEAR_SECONDS) * (1 - leaves));
    frame->SetAlpha(picture->Alpha());
    if (f_seconds >= GROW_SECONDS + OPENING_FADE_SECONDS) End();
}

void StageOpening::End() {
    for (Widget* widget : std::initializer_list<Widget*>{picture, frame}) widget->Object().SetActive(false);
    camera->SetEnabled(false);
    camera->SetTarget(nullptr);
    picture->SetTexture(nullptr);
}
