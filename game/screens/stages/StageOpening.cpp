#include "game/screens/stages/StageOpening.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileViewController.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"

REGISTER_COMPONENT(StageOpening);

namespace {

constexpr float APPEAR_SECONDS = 0.08f, GROW_SECONDS = 0.5f,
                OPENING_FADE_SECONDS = 0.2f;  // seconds; it appears while it already grows

// Where a board of 4 × 4 cells is or will be. The present board may be larger: then its cells are smaller.
BoardPose RealBoard() {
    constexpr int LAST_INDEX = LevelConfigData::SIDE - 1;
    const TileViewController& board = *UIController::Instance->tileView;
    const SceneObject& cells = *board.trans_tile(0, 0)->Parent();
    const float scale = cells.LocalScale().x;
    const auto position = [&](int x, int y) {
        return cells.PointToWorld(board.trans_tile(x, y)->LocalPosition() / scale);
    };
    return BoardPose::Of(position(0, LAST_INDEX), position(LAST_INDEX, 0));
}

Rect ScreenArea() { return {-Screen::Aspect(), -1, 2 * Screen::Aspect(), 2}; }

// The part of the screen's picture that is seen in `window` if the real board appears as `board`.
UvRect PartSeen(const Rect& window, const BoardPose& board) {
    const BoardPose real = RealBoard();
    const Rect screen = ScreenArea();
    const float scale = board.f_width / real.f_width;
    const auto partOf = [&](Vec2 place) {
        const Vec2 seen = real.v2_centre + (place - board.v2_centre) / scale;
        return Vec2{(seen.x - screen.x) / screen.width, (seen.y - screen.y) / screen.height};
    };
    const Vec2 low = partOf({window.x, window.y}), high = partOf({window.Right(), window.Top()});
    return {low.x, low.y, high.x, high.y};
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

void StageOpening::ShowPlace(StagePreview& card) {
    HidePlace();
    card.Place()->Object().SetActive(card.IsHere());
    if (!card.IsHere()) return;
    m_card = &card;
    if (EnvironmentController_Base::Instance) EnvironmentController_Base::Instance->ShowLand();
}

void StageOpening::HidePlace() {
    if (!m_card) return;
    m_card->Place()->SetTexture(nullptr);
    m_card = nullptr;
    if (!IsOpen()) ReleaseCamera();
    const GameController* session = GameController::Instance;
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    if (place && session && !session->IsPlaying()) place->Off();  // the player has closed the card
}

void StageOpening::Begin(const StagePreview& card) {
    m_cardWindow = card.Window();
    m_boardOnCard = card.Board();
    Object().SetLocalScale(card.Object().Scale().x /
                           Object().Parent()->Scale().x);  // the frame starts as thick as there
    f_seconds = 0;
    for (Widget* widget : std::initializer_list<Widget*>{picture, frame}) {
        widget->Object().SetActive(true);
        widget->SetAlpha(0);
    }
    Follow(0);
}

void StageOpening::UseCamera(TextureWidget& shows) {
    const Vec2 size{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (!camera->Target() || camera->Target()->Size() != size)
        camera->SetTarget(
            std::make_shared<RenderTexture>("stage", Screen::Width(), Screen::Height(), RenderTexture::Format{}));
    camera->SetEnabled(true);
    if (shows.GetTexture() != camera->Target()) shows.SetTexture(camera->Target());
}

// Drawing the land takes long, so the card's picture follows the light in steps.
void StageOpening::FollowCard() {
    constexpr float REFRESH_SECONDS = 0.25f;
    UseCamera(*m_card->Place());
    f_seconds += Clock::UnscaledFrameTime();
    camera->b_holdsPicture = f_seconds < REFRESH_SECONDS;
    if (!camera->b_holdsPicture) f_seconds = 0;
    m_card->Place()->SetPart(PartSeen(m_card->Window(), m_card->Board()));
}

void StageOpening::Follow(float share) {
    UseCamera(*picture);
    camera->b_holdsPicture = false;
    const float unit = Object().Scale().x, thick = 16 * unit;
    const Rect screen = ScreenArea();
    const Rect beyond{screen.x - thick, screen.y - thick, screen.width + 2 * thick, screen.height + 2 * thick};
    const Rect window = Between(m_cardWindow, beyond, share);
    const BoardPose real = RealBoard();
    picture->SetPart(PartSeen(window, {Maths::LerpUnclamped(m_boardOnCard.v2_centre, real.v2_centre, share),
                                       Maths::Lerp(m_boardOnCard.f_width, real.f_width, share)}));

    const Vec2 size = Vec2{window.width, window.height} / unit;
    Object().SetPosition(window.Centre());
    picture->SetSize(Maths::ToInt(size.x), Maths::ToInt(size.y));
    frame->SetSize(Maths::ToInt(size.x) + 32, Maths::ToInt(size.y) + 32);
}

void StageOpening::OnLateFrame() {
    if (IsOpen()) return Grow();
    const bool hasBoard = UIController::Instance && UIController::Instance->tileView;
    if (m_card && m_card->Object().IsActiveInHierarchy() && hasBoard) FollowCard();
}

void StageOpening::Grow() {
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
    picture->SetTexture(nullptr);
    if (!m_card) ReleaseCamera();
}

void StageOpening::ReleaseCamera() {
    camera->SetEnabled(false);
    camera->SetTarget(nullptr);
}
