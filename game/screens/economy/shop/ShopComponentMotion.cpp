// Animations of the cards, and scrolling to a shelf.

#include "engine/motion/Timeline.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/economy/shop/ShopComponent.h"
#include "game/ui/WidgetUtils.h"

#include <map>

namespace {

// Animations can outlast their card, because a rebuild destroys it, so the reference is checked at
// each step.
void SetScale(const Ref<SceneObject>& card, float x, float y) {
    if (card) card->SetLocalScale({x, y, 1});
}

}  // namespace

// --- scrolling to a shelf

const Ref<SceneObject>& ShopComponent::ShelfOf(EnumScroll page) const {
    // Static because the function returns a reference. ScrollTo ignores this empty one.
    static const Ref<SceneObject> NONE;
    switch (page) {
        case EnumScroll::heart: return go_hearts;
        case EnumScroll::gems: return go_iap;
        case EnumScroll::continue_: return go_continue;
        case EnumScroll::item: return go_Item;
        case EnumScroll::lasting: return go_bundle;
        default: return NONE;
    }
}

void ShopComponent::ScrollSoon(const Ref<SceneObject>& shelf) {
    // The lambda captures nothing and takes its data as parameters, which are kept in the
    // coroutine. Captures would belong to the lambda object, which is gone once ScrollSoon
    // returns, while the routine is still waiting. The other routines started in this way follow
    // the same rule.
    const auto wait = [](ShopComponent* self, Ref<SceneObject> target) -> Routine {
        co_await RealSeconds{0.5};
        if (self->isShowing()) self->ScrollTo(target);
    };
    StartRoutine(wait(this, shelf), "ScrollSoon");
}

void ShopComponent::ScrollTo(const SceneObject* shelf) {
    // A hidden shelf, such as the one for bundles when it has no cards, is no target, so the list
    // stays where it is.
    if (!shelf || !shelf->IsActiveSelf() || !go_DailyDeals) return;
    Tarvik::Utils::CenterWithinPanel(shelf->Position(), trans_top->Position(), *scroll_new, false);
}

void ShopComponent::ScrollToPage(EnumScroll page) { ScrollTo(ShelfOf(page)); }

void ShopComponent::repositionTable() {
    table_new->Reposition();
    if (scroll_new) scroll_new->InvalidateBounds();
}

SceneObject* ShopComponent::TopShelf() const {
    const std::vector<SceneObject*> shelves = table_new->Items();
    // The tolerance accepts a shelf that lies slightly above the edge. With the edge at 0.80 and
    // shelves at 1.30, 0.83 and 0.10, the limit is 0.85 and the second shelf is found.
    const float edge = trans_top->Position().y, tolerance = 0.05f;  // the screen is two units high
    const auto found =
        std::ranges::find_if(shelves, [=](const SceneObject* shelf) { return shelf->Position().y < edge + tolerance; });
    return found == shelves.end() ? nullptr : *found;
}

// Keeps the same shelf at the top: they have other heights when the window has another shape.
void ShopComponent::RefreshShopComponent() {
    if (!isShowing()) return;
    const auto wait = [](ShopComponent* self, Ref<SceneObject> top) -> Routine {
        co_await NextFrame{};  // the shelves have been laid out
        self->repositionTable();
        if (!self->scroll_new) co_return;
        if (top)
            Tarvik::Utils::CenterWithinPanel(top->Position(), self->trans_top->Position(), *self->scroll_new, true);
        self->scroll_new->RestrictWithinBounds(true);
    };
    // TopShelf is evaluated now, before the wait, so the shelf is chosen before the table is
    // repositioned.
    StartRoutine(wait(this, TopShelf()), "RefreshShopComponent");
}

// --- cards

void ShopComponent::PopInCards() {
    constexpr double CARD_INTERVAL = 0.03, SECONDS = 0.18;
    constexpr float START_SCALE = 0.6f;
    static const Curve OVERSHOOT({{0, 0, 0, 3}, {0.7f, 1.15f, 0, 0}, {1, 1, 0, 0}});
    // Counts on across both grids, so the cards appear one after another: the first waits 0.03
    // seconds, the sixth 0.18. Until its turn a card has scale 0 and is invisible. The curve peaks
    // at 1.15, which gives a scale of 0.6 + 0.4 * 1.15 = 1.06 before it settles at 1.
    int place = 0;
    for (const auto& grid : {grid_daily, grid_Item}) {
        for (SceneObject* card : grid->Items()) {
            const Ref<SceneObject> ref = card;
            SetScale(ref, 0, 0);
            Sequence()
                .AppendInterval(CARD_INTERVAL * ++place)
                .Append(Tween::Float(START_SCALE, 1, SECONDS, [ref](float scale) { SetScale(ref, scale, scale); })
                            .SetEase(OVERSHOOT))
                .AppendCallback([ref] { SetScale(ref, 1, 1); });
        }
    }
}

// Removes packs that are now owned; the remaining cards close the gap.
void ShopComponent::RemoveOwnedPacks() {
    constexpr double SECONDS = 0.25;
    if (ps_confetti) Tarvik::Utils::PlayPS(*ps_confetti);
    for (const SceneObject* card : BundleCards()) {
        const auto* pack = card->Get<ShopPackageBtn>();
        if (!pack || GameUtils::CanShowBundle(pack->info.ID)) continue;
        // Flattens the button inside the card. The card itself goes when RefreshAnimated rebuilds
        // the list, after a wait as long as this animation.
        const Ref<SceneObject> ref = &pack->btn->Object();
        Sequence().Append(Tween::Float(1, 0, SECONDS, [ref](float height) { SetScale(ref, 1, height); }));
    }
    const auto wait = [](ShopComponent* self) -> Routine {
        co_await RealSeconds{SECONDS};
        if (self->isShowing()) self->RefreshAnimated();
    };
    StartRoutine(wait(this), "RefreshAnimated");
}

void ShopComponent::RefreshAnimated() {
    constexpr double SECONDS = 0.2;
    // Maps shelves by name and cards by pack id. The rebuild replaces the card objects, so
    // pointers from before it can't be matched with those after it.
    const auto places = [this] {
        std::map<std::string, SceneObject*> found;
        for (SceneObject* shelf : table_new->Items()) found[shelf->Name()] = shelf;
        for (SceneObject* card : BundleCards()) {
            if (const auto* pack = card->Get<ShopPackageBtn>()) found[pack->info.ID] = card;
        }
        return found;
    };
    std::map<std::string, Vec3> before;
    for (const auto& [name, object] : places()) before[name] = object->LocalPosition();
    RefreshAndSelectAgain();
    if (scroll_new) scroll_new->RestrictWithinBounds(false);  // while everything is where it will come to rest
    for (const auto& [name, object] : places()) {
        const auto was = before.find(name);
        const Vec3 rest = object->LocalPosition();
        // New cards have no earlier place to slide from, and those that haven't moved need no
        // animation.
        if (was == before.end() || was->second == rest) continue;
        const Ref<SceneObject> ref = object;
        const auto move = [ref, from = was->second, rest](float part) {
            if (ref) ref->SetLocalPosition(from * (1 - part) + rest * part);
        };
        // Puts the object back at its old place at once, or it would flash at its new one before
        // the tween starts. An object going from y = -300 to -100 is at -200 when part is 0.5.
        move(0);
        Sequence().Append(Tween::Float(0, 1, SECONDS, move).SetEase(Ease::QuadOut));
    }
}

// Keeps the card that was selected with the arrow keys. If it is gone, selects the one that takes its place.
void ShopComponent::RefreshAndSelectAgain() {
    // Index and path are saved first, since RefreshList clears the keys and destroys the cards.
    const int index = m_keys.i_selected;
    const std::string path = m_keys.Selected() ? m_keys.Selected()->Object().Path() : "";
    RefreshList();
    const auto same = std::ranges::find_if(
        l_btns, [&path](const Ref<GenericMenuViewBtn>& button) { return button && button->Object().Path() == path; });
    const auto place = static_cast<int>(same - l_btns.begin()), count = static_cast<int>(l_btns.size());
    // If the button is gone, the index is kept but limited to the last button: index 8 with 8
    // buttons left becomes 7. Setting i_current as well keeps ScrollToSelection from taking this
    // for a new selection and scrolling.
    i_current = m_keys.i_selected = place < count ? place : std::min(index, count - 1);
}

void ShopComponent::TurnDealsOver() {
    constexpr double HALF_TURN_SECONDS = 0.15;
    for (const auto& card : btnAd) {
        if (!card) continue;
        const Ref<SceneObject> ref = &card->Object();
        const auto widen = [ref](float width) { SetScale(ref, width, 1); };
        Sequence()
            .Append(Tween::Float(1, 0, HALF_TURN_SECONDS, widen))
            .Append(Tween::Float(0, 1, HALF_TURN_SECONDS, widen));
    }
    // Changes the contents after half a turn, when the cards have no width and the swap can't be
    // seen. It also happens if the shop has closed by then, so the cards don't keep the old deals.
    const auto wait = [](ShopComponent* self) -> Routine {
        co_await RealSeconds{HALF_TURN_SECONDS};
        self->ShowDeals();
    };
    StartRoutine(wait(this), "TurnDealsOver");
}

// --- each frame

void ShopComponent::OnLateFrame() {
    if (!isShowing()) return;
    UpdateVideoCards();
    ScrollToSelection();
}

// Adds the video cards when a video becomes available while the shop is open. They aren't removed until it closes.
void ShopComponent::UpdateVideoCards() {
    if (b_offersVideos || !AdsController::CanShowIncentivizedAd()) return;
    // The rebuild sets b_offersVideos again, which ends this check in later frames. Sliding is
    // limited to the new layout, because RefreshAnimated compares places in its table and grids.
    useNewVerison ? RefreshAnimated() : RefreshList();
}

// Scrolls to the card selected with the arrow keys. The last button, which closes the shop, is outside the list.
void ShopComponent::ScrollToSelection() {
    // Stores the new selection and compares it with the previous one in a single step, so the list
    // scrolls once per change and can be moved freely in between.
    if (std::exchange(i_current, m_keys.i_selected) == m_keys.i_selected || i_current < 0) return;
    const GenericMenuViewBtn* button = l_btns[static_cast<size_t>(i_current)];
    ScrollView* list = useNewVerison ? scroll_new.Get() : scroll.Get();
    if (button && list && button->Object().GetInParents<ScrollView>() == list)
        list->CentreOn(button->Object().Position(), false);
}
