#include "engine/widgets/TouchDispatch.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/scene/Guard.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UiCamera.h"

namespace TouchDispatch {
namespace {

constexpr float SCROLL_CENTIMETRES = 0.15f;  // a touch that has scrolled a list further doesn't click
constexpr float CENTIMETRES_PER_INCH = 2.54f;

std::vector<UiTouch> l_touches;
int i_current = -1;  // in l_touches
Ref<SceneObject> m_focused;

struct Tap {
    int i_touch = 0;
    Vec2 v2_place;
    Ref<SceneObject> m_hit;
    bool b_isDrag = false;
    UiPress m_press;
};
std::optional<Tap> m_lastTap;

constexpr Key ENTER = Key::None;  // Enter isn't a key, but arrives as text
struct KeyPress {
    Key m_key = ENTER;
    int i_frame = 0;
    UiPress m_press;
};
std::optional<KeyPress> m_lastKey;
UiPress m_keyPress;  // the one of this frame
double d_lastFrame = 0;

float ToCentimetres(float pixels) { return pixels / Device::DotsPerInch() * CENTIMETRES_PER_INCH; }

// Calls each listener of the object; one of them may destroy it.
template <class Hook>
void CallListeners(const Ref<SceneObject>& object, const char* name, Hook hook) {
    for (size_t i = 0; object && i < object->Components().size(); ++i) {
        Component& component = *object->Components()[i];
        auto* listener = dynamic_cast<TouchListener*>(&component);
        if (listener && !component.IsDestroyed()) RunGuarded(component, name, [&] { hook(*listener); });
    }
}

bool TakesDrag(const SceneObject& object) {
    for (const auto& component : object.Components()) {
        const auto* listener = dynamic_cast<const TouchListener*>(component.get());
        if (listener && listener->TakesDrag()) return true;
    }
    return false;
}

ScrollView* FindScrollView(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        ScrollView* list = above->Get<ScrollView>();
        if (list && list->IsActiveAndEnabled()) return list;
    }
    return nullptr;
}

bool CanBeTouched(const SceneObject& object) {
    const Collider* collider = object.Get<Collider>();
    return collider && collider->IsActiveAndEnabled() && collider->IsPressable();
}

bool IsOpenForTouches(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto* gate = above->Get<TouchGate>();
        if (gate && !gate->IsOpenForTouches()) return false;
    }
    return true;
}

SceneObject* ObjectAt(Vec2 pixel) {
    const Collider* collider = UiCamera::ColliderAt(pixel);
    return collider ? &collider->Object() : nullptr;
}

// --- comparing a press with the previous one

void ContinueBurst(UiPress& press, const UiPress& last) {
    constexpr double BURST_SECONDS = 0.7;
    if (press.d_time - last.d_time <= BURST_SECONDS) press.d_burstBegan = std::min(last.d_burstBegan, last.d_time);
}

UiPress RecordTap(int touch, Vec2 place) {
    constexpr float SAME_CENTIMETRES = 1;
    const bool isRepeated = m_lastTap && ToCentimetres((place - m_lastTap->v2_place).Length()) <= SAME_CENTIMETRES;
    UiPress press{.d_time = Clock::UnscaledGameTime(), .b_isRepeated = isRepeated};
    if (isRepeated && !m_lastTap->b_isDrag) {
        const UiPress& last = m_lastTap->m_press;
        // Looks at the previous place: this press may have hit a neighbour that was there all the time.
        const bool hasChanged = m_lastTap->m_hit != ObjectAt(m_lastTap->v2_place);
        press.d_otherObjectTapped = hasChanged ? last.d_time : last.d_otherObjectTapped;
        ContinueBurst(press, last);
    }
    m_lastTap = Tap{.i_touch = touch, .v2_place = place, .m_hit = ObjectAt(place), .m_press = press};
    m_lastKey.reset();
    return press;
}

void RecordKey(Key key) {
    const bool isRepeated = m_lastKey && m_lastKey->m_key == key;
    m_keyPress = {.d_time = Clock::UnscaledGameTime(), .b_isEnter = key == ENTER, .b_isRepeated = isRepeated};
    if (isRepeated) ContinueBurst(m_keyPress, m_lastKey->m_press);
    m_lastKey = {.m_key = key, .i_frame = Clock::FrameCount(), .m_press = m_keyPress};
    m_lastTap.reset();
}

// Enter comes last: an arrow key of the same frame has chosen what it presses.
void RecordKeys() {
    m_keyPress = {};
    for (int key = 1; key < static_cast<int>(Key::COUNT); ++key) {
        if (Input::WentDown(static_cast<Key>(key))) RecordKey(static_cast<Key>(key));
    }
    if (Input::TypedText() == "\n") RecordKey(ENTER);
}

// --- from the beginning of a touch to its end

void Begin(UiTouch& touch) {
    SceneObject* hit = ObjectAt(touch.v2_position);
    if (m_focused && m_focused != hit) SetFocused(nullptr);
    if (!hit || !IsOpenForTouches(*hit)) return;
    if (CanBeTouched(*hit)) touch.m_pressed = touch.m_hovered = Ref<SceneObject>(hit);
    if (!touch.m_pressed || !TakesDrag(*hit)) touch.m_scrollView = FindScrollView(*hit);
    if (ScrollView* list = touch.m_scrollView.Get()) list->Press(true);
    CallListeners(touch.m_pressed, "OnPress", [](TouchListener& listener) { listener.OnPress(true); });
}

// Whether the touch has moved too far for a tap, even if it hasn't scrolled a list.
bool IsDrag(const UiTouch& touch) {
    constexpr float DRAG_CENTIMETRES = 0.5f;
    const Vec2 distance = touch.v2_position - touch.v2_start;
    return !touch.b_canClick || ToCentimetres(std::hypot(distance.x, distance.y)) > DRAG_CENTIMETRES;
}

bool HasScrolled(const UiTouch& touch) {
    const ScrollView* list = touch.m_scrollView.Get();
    if (!list) return false;
    const Vec2 distance = touch.v2_position - touch.v2_start;
    const float across = list->CanMoveHorizontally() ? std::abs(distance.x) : 0;
    const float along = std::max(across, list->CanMoveVertically() ? std::abs(distance.y) : 0);
    return ToCentimetres(along) > SCROLL_CENTIMETRES;
}

// What is under the touch. While a finger rests on a button, a pulsing sign can grow below it, or the button can move
// on: it is still the one that was pressed. A dialog that opens in front takes the touch away.
SceneObject* FindHovered(const UiTouch& touch) {
    SceneObject *hit = ObjectAt(touch.v2_position), *pressed = touch.m_pressed.Get();
    if (!pressed || hit == pressed || IsDrag(touch)) return hit;
    const bool isCovered = hit && Panel::Of(*hit) != Panel::Of(*pressed);
    return isCovered || ObjectAt(touch.v2_start) == pressed ? hit : pressed;
}

void Move(UiTouch& touch) {
    if (touch.v2_delta != Vec2{}) {
        touch.b_isDragging = true;
        if (HasScrolled(touch)) touch.b_canClick = false;
        if (m_lastTap && m_lastTap->i_touch == touch.i_id) m_lastTap->b_isDrag |= IsDrag(touch);
        if (ScrollView* list = touch.m_scrollView.Get()) list->Drag(touch.v2_delta);
        CallListeners(touch.m_pressed, "OnDrag",
                      [&touch](TouchListener& listener) { listener.OnDrag(touch.v2_delta); });
    }
    const bool wasOver = touch.m_hovered && touch.m_hovered == touch.m_pressed;
    touch.m_hovered = FindHovered(touch);
    const bool isOver = touch.m_hovered && touch.m_hovered == touch.m_pressed;
    if (wasOver == isOver) return;
    CallListeners(touch.m_pressed, isOver ? "OnDragOver" : "OnDragOut",
                  [isOver](TouchListener& listener) { isOver ? listener.OnDragOver() : listener.OnDragOut(); });
}

void Release(UiTouch& touch) {
    if (ScrollView* list = touch.m_scrollView.Get()) list->Press(false);
    touch.m_scrollView = nullptr;
    CallListeners(touch.m_pressed, "OnPress", [](TouchListener& listener) { listener.OnPress(false); });
}

void End(UiTouch& touch, bool isCancelled) {
    Release(touch);
    const bool isClick = !isCancelled && touch.b_canClick && touch.m_pressed && touch.m_hovered == touch.m_pressed;
    if (!isClick || !CanBeTouched(*touch.m_pressed)) return;
    SetFocused(touch.m_pressed);
    const bool isHasty = !touch.m_press.CanMean(-UiPress::NEVER, false);
    CallListeners(touch.m_pressed, "OnClick", [isHasty](TouchListener& listener) {
        if (!isHasty || !listener.IgnoresHastyTaps()) listener.OnClick();
    });
}

// --- input of a frame

size_t FindTouch(int id) {
    for (size_t i = 0; i < l_touches.size(); ++i) {
        if (l_touches[i].i_id == id) return i;
    }
    return l_touches.size();
}

void UpdateTouch(const Touch& pointer) {
    size_t index = FindTouch(pointer.i_fingerId);
    const bool isNew = pointer.m_phase == TouchPhase::Began;
    if (index == l_touches.size()) {
        if (!isNew) return;  // it began before there was a UiCamera
        l_touches.emplace_back();
    }
    UiTouch& touch = l_touches[index];
    if (isNew) {
        touch = {};
        touch.i_id = pointer.i_fingerId;
        touch.v2_position = touch.v2_start = pointer.v2_position;
        touch.m_press = RecordTap(touch.i_id, touch.v2_start);
        touch.m_press.b_activatesWindow = pointer.b_activatesWindow;
    }
    touch.v2_delta = pointer.v2_position - touch.v2_position;
    touch.v2_position = pointer.v2_position;
    i_current = static_cast<int>(index);
    if (isNew)
        Begin(touch);
    else
        Move(touch);
    if (!pointer.IsDown()) {
        End(touch, pointer.m_phase == TouchPhase::Cancelled);
        l_touches.erase(l_touches.begin() + static_cast<std::ptrdiff_t>(index));
    }
    i_current = -1;
}

// Releases objects that were disabled while pressed.
void ReleaseDisabled() {
    for (size_t i = 0; i < l_touches.size(); ++i) {
        UiTouch& touch = l_touches[i];
        if (!touch.m_pressed || CanBeTouched(*touch.m_pressed)) continue;
        i_current = static_cast<int>(i);
        Release(touch);
        touch.m_pressed = nullptr;
        i_current = -1;
    }
}

void HandleWheel() {
    const Vec2 notches = Input::Wheel();
    if (notches == Vec2{}) return;
    const Ref<SceneObject> hit = ObjectAt(Input::MousePosition());
    if (!hit) return;
    if (ScrollView* list = FindScrollView(*hit)) list->Wheel(notches);
    CallListeners(hit, "OnWheel", [notches](TouchListener& listener) { listener.OnWheel(notches); });
}

void HandleText() {
    if (m_focused && !m_focused->IsActiveInHierarchy()) SetFocused(nullptr);
    if (!m_focused || Input::TypedText().empty()) return;
    CallListeners(m_focused, "OnText", [](TouchListener& listener) { listener.OnText(Input::TypedText()); });
}

}  // namespace

void Run() {
    const double now = Clock::UnscaledGameTime();
    if (now < std::exchange(d_lastFrame, now)) {  // a test has reset the clock
        m_lastTap.reset();
        m_lastKey.reset();
    }
    RecordKeys();
    ReleaseDisabled();
    for (const Touch& pointer : Input::Pointers()) UpdateTouch(pointer);
    HandleWheel();
    HandleText();
}

void ReleaseAll() {
    for (UiTouch& touch : l_touches) {
        if (!touch.m_pressed) continue;
        Release(touch);
        touch.m_pressed = nullptr;  // not erased from the list, because a listener may be running
    }
    SetFocused(nullptr);
}

UiTouch* CurrentTouch() { return i_current >= 0 ? &l_touches[static_cast<size_t>(i_current)] : nullptr; }

UiTouch* TouchPressing(const SceneObject& object) {
    for (UiTouch& touch : l_touches) {
        if (touch.m_pressed == &object) return &touch;
    }
    return nullptr;
}

const std::vector<UiTouch>& Touches() { return l_touches; }

UiPress CurrentPress() {
    const UiTouch* touch = CurrentTouch();
    return touch ? touch->m_press : m_keyPress;
}

SceneObject* Focused() { return m_focused; }

void SetFocused(SceneObject* object) {
    if (m_focused == object) return;
    const Ref<SceneObject> before = m_focused;
    m_focused = object;
    CallListeners(before, "OnTouchFocus", [](TouchListener& listener) { listener.OnTouchFocus(false); });
    if (m_focused == object) {
        CallListeners(m_focused, "OnTouchFocus", [](TouchListener& listener) { listener.OnTouchFocus(true); });
    }
}

}  // namespace TouchDispatch

// --- what the player can have seen

bool UiPress::CanMean(double changed, bool isCareful) const {
    constexpr double SEEN_IN_BURST = 2, SEEN_BEFORE_REPEATING = 1, REACTION = 0.3;  // seconds
    changed = std::max(changed, d_otherObjectTapped);
    const double seen = d_time - changed;
    if (changed >= d_burstBegan && seen < SEEN_IN_BURST) return false;
    if (!isCareful) return true;
    if (b_isRepeated) return seen >= SEEN_BEFORE_REPEATING;
    // What Enter does depends on the screen. Other keys always do the same, and a new screen ignores touches at first.
    return !b_isEnter || seen >= REACTION;
}

double UiPress::TimeOfChange() {
    constexpr int MAX_FRAMES = 2;  // until a key has shown its effect
    const auto& key = TouchDispatch::m_lastKey;
    const int frames = key && key->m_key != TouchDispatch::ENTER ? Clock::FrameCount() - key->i_frame : -1;
    const bool isAskedFor = frames >= 0 && frames <= MAX_FRAMES;
    return isAskedFor ? -NEVER : Clock::UnscaledGameTime();
}
