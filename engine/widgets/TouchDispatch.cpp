#include "engine/widgets/TouchDispatch.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/scene/Guard.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/UiCamera.h"

namespace TouchDispatch {
namespace {

constexpr float SCROLL_CENTIMETRES = 0.15f;  // a press that moved a list further is no click
constexpr float CENTIMETRES_PER_INCH = 2.54f;

std::vector<UiTouch> l_touches;
int i_current = -1;  // in l_touches
Ref<SceneObject> m_focused;

struct Press {
    enum class Kind { None, Touch, Enter };
    Kind m_kind = Kind::None;
    int i_touch = 0;
    Vec2 v2_place;  // Enter has none
    Ref<SceneObject> m_hit;
    double d_time = 0;
    bool b_isDrag = false;
    UiPress m_told;
};
Press m_last;
UiPress m_enter;  // of this frame
double d_lastFrame = 0;

float ToCentimetres(float pixels) { return pixels / Device::DotsPerInch() * CENTIMETRES_PER_INCH; }

// Calls each listener of the object; one of them may destroy it.
template <class Hook>
void Tell(const Ref<SceneObject>& object, const char* name, Hook hook) {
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

ScrollView* ListAround(const SceneObject& object) {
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

UiPress Compare(const Press& press) {
    constexpr float SAME_CENTIMETRES = 1;
    constexpr double BURST_SECONDS = 0.7;
    const Vec2 way = press.v2_place - m_last.v2_place;
    const bool isAtLastPlace =
        press.m_kind == m_last.m_kind && ToCentimetres(std::hypot(way.x, way.y)) <= SAME_CENTIMETRES;
    UiPress told{.d_time = press.d_time, .b_isAtLastPlace = isAtLastPlace};
    if (!isAtLastPlace || m_last.b_isDrag) return told;
    // Looks at the previous place: this press may have hit a neighbour that was there all the time.
    const bool hasChanged = press.m_kind == Press::Kind::Touch && m_last.m_hit != ObjectAt(m_last.v2_place);
    told.d_otherSeen = hasChanged ? m_last.d_time : m_last.m_told.d_otherSeen;
    if (press.d_time - m_last.d_time <= BURST_SECONDS)
        told.d_burstBegan = std::min(m_last.m_told.d_burstBegan, m_last.d_time);
    return told;
}

UiPress Note(Press::Kind kind, int touch = 0, Vec2 place = {}) {
    Press press;
    press.m_kind = kind;
    press.i_touch = touch;
    press.v2_place = place;
    if (kind == Press::Kind::Touch) press.m_hit = ObjectAt(place);
    press.d_time = Clock::UnscaledGameTime();
    press.m_told = Compare(press);
    m_last = press;
    return press.m_told;
}

// --- one touch's way

void Begin(UiTouch& touch) {
    SceneObject* hit = ObjectAt(touch.v2_position);
    if (m_focused && m_focused != hit) SetFocused(nullptr);
    if (!hit || !IsOpenForTouches(*hit)) return;
    if (CanBeTouched(*hit)) touch.m_pressed = touch.m_over = Ref<SceneObject>(hit);
    if (!touch.m_pressed || !TakesDrag(*hit)) touch.m_scrolled = ListAround(*hit);
    if (ScrollView* list = touch.m_scrolled.Get()) list->Press(true);
    Tell(touch.m_pressed, "OnPress", [](TouchListener& listener) { listener.OnPress(true); });
}

// Whether it has moved too far for a tap, whatever lies under it.
bool IsDrag(const UiTouch& touch) {
    constexpr float DRAG_CENTIMETRES = 0.5f;
    const Vec2 way = touch.v2_position - touch.v2_start;
    return !touch.b_canClick || ToCentimetres(std::hypot(way.x, way.y)) > DRAG_CENTIMETRES;
}

bool HasScrolled(const UiTouch& touch) {
    const ScrollView* list = touch.m_scrolled.Get();
    if (!list) return false;
    const Vec2 way = touch.v2_position - touch.v2_start;
    const float across = list->CanMoveHorizontally() ? std::abs(way.x) : 0;
    const float along = std::max(across, list->CanMoveVertically() ? std::abs(way.y) : 0);
    return ToCentimetres(along) > SCROLL_CENTIMETRES;
}

void Move(UiTouch& touch) {
    if (touch.v2_delta != Vec2{}) {
        touch.b_isDragging = true;
        if (HasScrolled(touch)) touch.b_canClick = false;
        if (m_last.m_kind == Press::Kind::Touch && m_last.i_touch == touch.i_id) m_last.b_isDrag |= IsDrag(touch);
        if (ScrollView* list = touch.m_scrolled.Get()) list->Drag(touch.v2_delta);
        Tell(touch.m_pressed, "OnDrag", [&touch](TouchListener& listener) { listener.OnDrag(touch.v2_delta); });
    }
    const bool wasOver = touch.m_over && touch.m_over == touch.m_pressed;
    touch.m_over = ObjectAt(touch.v2_position);
    const bool isOver = touch.m_over && touch.m_over == touch.m_pressed;
    if (wasOver == isOver) return;
    Tell(touch.m_pressed, isOver ? "OnDragOver" : "OnDragOut",
         [isOver](TouchListener& listener) { isOver ? listener.OnDragOver() : listener.OnDragOut(); });
}

void Release(UiTouch& touch) {
    if (ScrollView* list = touch.m_scrolled.Get()) list->Press(false);
    touch.m_scrolled = nullptr;
    Tell(touch.m_pressed, "OnPress", [](TouchListener& listener) { listener.OnPress(false); });
}

void End(UiTouch& touch, bool isCancelled) {
    Release(touch);
    const bool isClick = !isCancelled && touch.b_canClick && touch.m_pressed && touch.m_over == touch.m_pressed;
    if (!isClick || !CanBeTouched(*touch.m_pressed)) return;
    SetFocused(touch.m_pressed);
    Tell(touch.m_pressed, "OnClick", [](TouchListener& listener) { listener.OnClick(); });
}

// --- all of them

size_t FindTouch(int id) {
    for (size_t i = 0; i < l_touches.size(); ++i) {
        if (l_touches[i].i_id == id) return i;
    }
    return l_touches.size();
}

void Follow(const Touch& hand) {
    size_t index = FindTouch(hand.i_fingerId);
    const bool isNew = hand.m_phase == TouchPhase::Began;
    if (index == l_touches.size()) {
        if (!isNew) return;  // it came down before anybody saw it
        l_touches.emplace_back();
    }
    UiTouch& touch = l_touches[index];
    if (isNew) {
        touch = {};
        touch.i_id = hand.i_fingerId;
        touch.v2_position = touch.v2_start = hand.v2_position;
        touch.m_press = Note(Press::Kind::Touch, touch.i_id, touch.v2_start);
    }
    touch.v2_delta = hand.v2_position - touch.v2_position;
    touch.v2_position = hand.v2_position;
    i_current = static_cast<int>(index);
    if (isNew)
        Begin(touch);
    else
        Move(touch);
    if (!hand.IsDown()) {
        End(touch, hand.m_phase == TouchPhase::Cancelled);
        l_touches.erase(l_touches.begin() + static_cast<std::ptrdiff_t>(index));
    }
    i_current = -1;
}

// What was switched off while pressed is let go.
void ReleaseDeaf() {
    for (size_t i = 0; i < l_touches.size(); ++i) {
        UiTouch& touch = l_touches[i];
        if (!touch.m_pressed || CanBeTouched(*touch.m_pressed)) continue;
        i_current = static_cast<int>(i);
        Release(touch);
        touch.m_pressed = nullptr;
        i_current = -1;
    }
}

void TurnWheel() {
    const float notches = Input::Wheel();
    if (notches == 0) return;
    const Ref<SceneObject> hit = ObjectAt(Input::MousePosition());
    if (!hit) return;
    if (ScrollView* list = ListAround(*hit)) list->Wheel(notches);
    Tell(hit, "OnWheel", [notches](TouchListener& listener) { listener.OnWheel(notches); });
}

void PassText() {
    if (m_focused && !m_focused->IsActiveInHierarchy()) SetFocused(nullptr);
    if (!m_focused || Input::TypedText().empty()) return;
    Tell(m_focused, "OnText", [](TouchListener& listener) { listener.OnText(Input::TypedText()); });
}

}  // namespace

void Run() {
    const double now = Clock::UnscaledGameTime();
    if (now < std::exchange(d_lastFrame, now)) m_last = {};  // a test has reset the clock
    m_enter = Input::TypedText() == "\n" ? Note(Press::Kind::Enter) : UiPress{};
    ReleaseDeaf();
    for (const Touch& hand : Input::Pointers()) Follow(hand);
    TurnWheel();
    PassText();
}

void ReleaseAll() {
    for (UiTouch& touch : l_touches) {
        if (!touch.m_pressed) continue;
        Release(touch);
        touch.m_pressed = nullptr;  // the record stays: this may come from a listener
    }
    SetFocused(nullptr);
}

UiTouch* Current() { return i_current >= 0 ? &l_touches[static_cast<size_t>(i_current)] : nullptr; }

UiTouch* Pressing(const SceneObject& object) {
    for (UiTouch& touch : l_touches) {
        if (touch.m_pressed == &object) return &touch;
    }
    return nullptr;
}

const std::vector<UiTouch>& Touches() { return l_touches; }

UiPress CurrentPress() {
    const UiTouch* touch = Current();
    return touch ? touch->m_press : m_enter;
}

SceneObject* Focused() { return m_focused; }

void SetFocused(SceneObject* object) {
    if (m_focused == object) return;
    const Ref<SceneObject> before = m_focused;
    m_focused = object;
    Tell(before, "OnTouchFocus", [](TouchListener& listener) { listener.OnTouchFocus(false); });
    if (m_focused == object) {
        Tell(m_focused, "OnTouchFocus", [](TouchListener& listener) { listener.OnTouchFocus(true); });
    }
}

}  // namespace TouchDispatch
