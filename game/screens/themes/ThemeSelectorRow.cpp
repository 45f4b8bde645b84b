// The row of cards: it can be dragged, keeps its momentum, and stops with a card in the centre.

#include "engine/base/Clock.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/themes/ThemeSelector.h"
#include "game/themes/GlobalBGComponent.h"
#include "game/ui/TweenerUtil.h"
#include "game/ui/WidgetUtils.h"

using TweenerExtension::TweenerUtil;

void ThemeSelector::Step(int way) {
    const int next = i_index + way;
    if (next >= 0 && next < static_cast<int>(l_themes.size())) Animate(next, false);
}

void ThemeSelector::Animate(int i, bool immediate) {
    i_index = i;
    if (landscape) landscape->Show(l_themes[static_cast<size_t>(i)]);
    GlobalBGComponent::ReadAhead();
    Timelines::Kill(this);
    CentreCard(immediate);
    if (!immediate) return StepAnimated();
    _b_shouldReset_foward = true;
    UpdateBtnSet();
}

// If another step follows quickly, the fade-out continues, and only the texts and prices of the last card appear.
void ThemeSelector::StepAnimated() {
    btnset->b_takesPresses = false;
    AudioSet::playGenericSFX();
    anim->Stop("updateThemeOpen");
    Sequence()
        .Append(TweenerUtil::DOPlayTweenAnimation(anim, "updateThemeClose", true, _b_shouldReset_foward, true))
        .AppendCallback([this] {
            UpdateBtnSet();
            anim->Play("updateThemeOpen");
            _b_shouldReset_foward = true;
        })
        .SetId(this)
        .SetTarget(this);
    _b_shouldReset_foward = false;
}

void ThemeSelector::CentreCard(bool immediate) {
    scroll->StopMoving();
    Tarvik::Utils::CenterGridItemWithPanel(*grid, i_index, *scroll, immediate);
}

// --- dragging

void ThemeSelector::BeginDrag() {
    f_dragStart_time = Clock::RealTime();
    f_dragStart_offset = panel->ClipOffset().x;
}

void ThemeSelector::EndDrag() {
    constexpr double FLICK_SECONDS = 0.5;
    constexpr float FLICK_DISTANCE = 50;
    const float distance = panel->ClipOffset().x - f_dragStart_offset;
    const bool isFlick = Clock::RealTime() - f_dragStart_time < FLICK_SECONDS && std::abs(distance) > FLICK_DISTANCE;
    const int next = i_index + (distance > 0 ? 1 : -1);
    if (isFlick && next >= 0 && next < static_cast<int>(l_themes.size())) return Animate(next, false);
    CenterNearestItem();
}

void ThemeSelector::CenterNearestItem() {
    constexpr float SECONDS_AHEAD = 0.003f;  // takes the current momentum into account
    const int nearest = NearestTo(Middle() - scroll->Momentum().x * SECONDS_AHEAD);
    if (nearest == i_index) return CentreCard(false);
    Animate(nearest, false);
}

float ThemeSelector::Middle() const { return panel->FinalClipRegion().x; }

int ThemeSelector::NearestTo(float place) const {
    int nearest = 0, k = 0;
    float least = std::numeric_limits<float>::max();
    for (const SceneObject* card : grid->Object().Children()) {
        const float distance = std::abs(static_cast<float>(k) * grid->f_cellWidth - place);
        if (card->IsActiveSelf() && distance < least) {
            nearest = k;
            least = distance;
        }
        ++k;
    }
    return nearest;
}

// --- each frame

void ThemeSelector::OnLateFrame() {
    constexpr float OFF_THE_MIDDLE = 1;
    if (!isShowing() || !go_root->IsActiveInHierarchy()) return;
    PlaceCards();
    // The mouse wheel or a change of the window size can leave the row between two cards.
    const float off = Middle() - static_cast<float>(i_index) * grid->f_cellWidth;
    if (!scroll->IsMoving() && !scroll->IsDragged() && std::abs(off) > OFF_THE_MIDDLE) CenterNearestItem();
}

void ThemeSelector::PlaceCards() { PlaceCards(*grid, 0); }

// Cards are smaller the further they are from the centre. `ahead` moves a row faster than the cards, so that it seems
// closer.
void ThemeSelector::PlaceCards(const Grid& row, float ahead) const {
    constexpr float SCALE_REDUCTION = 0.12f;
    const float middle = Middle();
    int k = 0;
    for (SceneObject* card : row.Object().Children()) {
        const float x = static_cast<float>(k++) * grid->f_cellWidth, away = x - middle;
        const float scale = 1 - SCALE_REDUCTION * std::min(std::abs(away) / grid->f_cellWidth, 1.0f);
        const Vec3 at{x + away * ahead, 0, 0}, size{scale, scale, 1};
        if (card->LocalPosition() != at) card->SetLocalPosition(at);
        if (card->LocalScale() != size) card->SetLocalScale(size);
    }
}
