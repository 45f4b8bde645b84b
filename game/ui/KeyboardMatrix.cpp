#include "game/ui/KeyboardMatrix.h"

#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/FocusFrame.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <limits>
#include <optional>

REGISTER_COMPONENT(QuitOnEscapeOrBack);

namespace {

bool IsIn(int index, size_t size) { return index >= 0 && index < static_cast<int>(size); }

// Disabled buttons count, too: selecting them scrolls to what is written beside them.
bool IsActive(const KeyboardMatrix::Buttons& buttons, int index) {
    const GenericMenuViewBtn* button = buttons[static_cast<size_t>(index)].Get();
    return button && button->Object().IsActiveInHierarchy();
}

// The list may be shorter than when the selection was made.
int Move(int current, const KeyboardMatrix::Buttons& buttons, const KeyboardMatrix::Entries& entries,
         int KeyboardMatrix::* direction) {
    if (!IsIn(current, buttons.size()) || !IsIn(current, entries.size())) return current;
    const int move = entries[static_cast<size_t>(current)].*direction;
    if (move == 0) return current;
    const bool searches = move == 1 || move == -1;
    for (int index = current + move; IsIn(index, buttons.size()); index += move) {
        if (IsActive(buttons, index)) return index;
        if (!searches) break;
    }
    return current;
}

// How far a button is from another one, for a key that points in a direction. One straight ahead counts as nearer than
// one aside. Returns nothing for a button in another direction, or in front of the first one: a page that can be tapped
// anywhere has no neighbours.
std::optional<float> Distance(const GenericMenuViewBtn& from, const GenericMenuViewBtn& to, Vec2 direction) {
    constexpr float ASIDE_WEIGHT = 2, MIN_AHEAD_RATIO = 0.7f;
    const auto* area = from.Object().Get<Collider>();
    const Vec2 place = to.Object().Position(), way = place - Vec2(from.Object().Position());
    const float ahead = way.x * direction.x + way.y * direction.y;
    const float aside = std::abs(way.x * direction.y - way.y * direction.x);
    if (ahead <= MIN_AHEAD_RATIO * aside || (area && area->WorldBounds().Contains(place))) return {};
    return ahead + ASIDE_WEIGHT * aside;
}

// Returns the nearest active button in a direction. The next one in the list counts as nearer, and is the result if
// there is none in this direction.
int FindNearest(int current, int next, const KeyboardMatrix::Buttons& buttons, Vec2 direction) {
    constexpr float NEXT_WEIGHT = 0.6f;
    int nearest = next;
    float least = std::numeric_limits<float>::max();
    for (int index = 0; IsIn(index, buttons.size()); ++index) {
        if (index == current || !IsActive(buttons, index)) continue;
        const std::optional<float> distance =
            Distance(*buttons[static_cast<size_t>(current)], *buttons[static_cast<size_t>(index)], direction);
        if (!distance) continue;
        const float weighted = *distance * (index == next ? NEXT_WEIGHT : 1);
        if (weighted >= least) continue;
        least = weighted;
        nearest = index;
    }
    return nearest;
}

}  // namespace

int KeyboardMatrix::Validate(int current, const Buttons& buttons, const Entries&) {
    return IsIn(current, buttons.size()) && !IsActive(buttons, current) ? -1 : current;
}

int KeyboardMatrix::Any(const Buttons& buttons, const Entries& entries) {
    int best = -1, found = -1;
    for (size_t i = 0; i < std::min(buttons.size(), entries.size()); ++i) {
        const int index = static_cast<int>(i);
        if (entries[i].i_priority <= best || !IsActive(buttons, index)) continue;
        best = entries[i].i_priority;
        found = index;
    }
    return found;
}

int KeyboardMatrix::Up(int current, const Buttons& buttons, const Entries& entries) {
    return Move(current, buttons, entries, &KeyboardMatrix::i_up);
}
int KeyboardMatrix::Down(int current, const Buttons& buttons, const Entries& entries) {
    return Move(current, buttons, entries, &KeyboardMatrix::i_down);
}
int KeyboardMatrix::Left(int current, const Buttons& buttons, const Entries& entries) {
    return Move(current, buttons, entries, &KeyboardMatrix::i_left);
}
int KeyboardMatrix::Right(int current, const Buttons& buttons, const Entries& entries) {
    return Move(current, buttons, entries, &KeyboardMatrix::i_right);
}

// --- KeyboardMenu

void KeyboardMenu::Clear() {
    Highlight(i_highlighted, false);
    if (i_highlighted != -1) FocusFrame::PutAround(nullptr);
    i_highlighted = i_selected = -1;
    l_buttons.clear();
    l_entries.clear();
    l_sprites.clear();
}

void KeyboardMenu::Refill(const KeyboardMatrix::Buttons& buttons, const KeyboardMatrix& entry, int selected) {
    Clear();
    for (const Ref<GenericMenuViewBtn>& button : buttons) Add(button, entry);
    i_selected = selected;
}

void KeyboardMenu::Add(GenericMenuViewBtn* button, const KeyboardMatrix& entry) {
    l_buttons.push_back(button);
    l_entries.push_back(entry);
    l_sprites.emplace_back();
    if (!button) return;
    for (PictureWidget* sprite : button->Object().GetAllInChildren<PictureWidget>(true))
        l_sprites.back().push_back(sprite);
}

void KeyboardMenu::Update() {
    if (!Input::Pointers().empty()) b_usesKeys = false;
    if (i_highlighted != i_selected) Highlight(i_highlighted, false);
    Highlight(i_highlighted = i_selected, true);
    const GenericMenuViewBtn* lit = Selected();
    FocusFrame::PutAround(lit && b_usesKeys ? &lit->Object() : nullptr);

    i_selected = KeyboardMatrix::Validate(i_selected, l_buttons, l_entries);
    struct Arrow {
        Key m_key;
        int (*m_move)(int, const KeyboardMatrix::Buttons&, const KeyboardMatrix::Entries&);
        Vec2 v2_direction;
    };
    const Arrow arrows[] = {{Key::Up, KeyboardMatrix::Up, {0, 1}},
                            {Key::Down, KeyboardMatrix::Down, {0, -1}},
                            {Key::Left, KeyboardMatrix::Left, {-1, 0}},
                            {Key::Right, KeyboardMatrix::Right, {1, 0}}};
    const bool isFirst = i_selected == -1;
    for (const auto& [key, move, direction] : arrows) {
        if (!Input::WentDown(key)) continue;
        b_usesKeys = true;
        if (isFirst)
            i_selected = KeyboardMatrix::Any(l_buttons, l_entries);
        else if (Selected())
            i_selected = FindNearest(i_selected, move(i_selected, l_buttons, l_entries), l_buttons, direction);
    }
}

GenericMenuViewBtn* KeyboardMenu::Selected() const {
    return IsIn(i_selected, l_buttons.size()) ? l_buttons[static_cast<size_t>(i_selected)].Get() : nullptr;
}

void KeyboardMenu::Press() {
    if (GenericMenuViewBtn* button = Selected()) button->PressByKey();
}

GenericMenuViewBtn* KeyboardMenu::MainButton() const {
    const int main = KeyboardMatrix::Any(l_buttons, l_entries);
    return main == -1 ? nullptr : l_buttons[static_cast<size_t>(main)].Get();
}

void KeyboardMenu::PressMain() {
    if (i_selected != -1) return Press();
    if (GenericMenuViewBtn* main = MainButton()) main->PressByKey();  // a disabled one does nothing
}

// Highlights only the keyboard selection. Pressed buttons are highlighted by UIButtonColors.
void KeyboardMenu::Highlight(int index, bool on) const {
    if (!IsIn(index, l_sprites.size())) return;
    for (const Ref<PictureWidget>& sprite : l_sprites[static_cast<size_t>(index)]) {
        if (sprite) sprite->SetGamma(on ? f_gamma : 1);
    }
}

// --- QuitOnEscapeOrBack

void QuitOnEscapeOrBack::OnFrame() {
    if (Input::WentDown(Key::Escape)) Platform::Quit();
}
