#include "game/debug/galleries/ScreensGallery.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "game/debug/galleries/GalleryPages.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UIButtonColors.h"

#include <fmt/ranges.h>

REGISTER_COMPONENT(ScreensGallery);
REGISTER_COMPONENT(ScreensTitle);

void ScreensGallery::ViewLink::Bind(Binder& binder) {
    binder.Field("button", m_button);
    binder.Field("view", m_view);
    binder.Field("hidesPrevious", b_hidesPrevious);
}

void ScreensGallery::Bind(Binder& binder) {
    UIViews::Bind(binder);
    binder.Field("links", l_links);
    FIELD(btn_hurry);
    FIELD(btn_count);
    FIELD(lb_count);
    FIELD(lb_stack);
    FIELD(lb_events);
    binder.Method("ToggleTime", this, &ScreensGallery::ToggleTime);
}

void ScreensGallery::OnCreate() {
    GalleryPages::LoadTexts();
    UIViews::OnCreate();
}

void ScreensGallery::OnFirstFrame() {
    UIViews::OnFirstFrame();
    const auto listen = [this](Event<UIView>& event, const char* what) {
        event.Add(this, [this, what](UIView view) { LogEvent(fmt::format("{} {}", what, NamesOf(view)[view])); });
    };
    listen(OnBeginHideView, "closing");
    listen(OnFinishedHideView, "closed");
    listen(OnBeginShowView, "opening");
    listen(OnFinishedShowView, "open:");
    for (const ViewLink& link : l_links) {
        if (!link.m_button) continue;
        link.m_button->SetCallback([this, link] { AddViewOnTop(link.m_view, link.b_hidesPrevious); });
    }
    if (btn_hurry) btn_hurry->SetCallback([this] { StartRoutine(OpenDuringAnimation(), "OpenDuringAnimation"); });
    if (btn_count) btn_count->SetCallback([this] { CountPress(); });
    AddViewOnTop(UIView::Start);
}

void ScreensGallery::OnDestroy() {
    for (auto* event : {&OnBeginHideView, &OnFinishedHideView, &OnBeginShowView, &OnFinishedShowView})
        event->Remove(this);
    Clock::SetTimeScale(1);
    UIViews::OnDestroy();
}

void ScreensGallery::onClicked(UIBtn btn) {
    UIViews::onClicked(btn);
    if (btn == UIBtn::Back) RemoveViewOnTop();
}

void ScreensGallery::ToggleTime() { Clock::SetTimeScale(Clock::TimeScale() == 0 ? 1 : 0); }

Routine ScreensGallery::OpenDuringAnimation() {
    AddViewOnTop(UIView::Settings, HIDE_PREVIOUS);
    co_await RealSeconds{0.1};
    AddViewOnTop(UIView::Popup);
}

void ScreensGallery::CountPress() {
    if (lb_count) lb_count->SetText(std::to_string(++i_presses));
}

void ScreensGallery::LogEvent(const std::string& what) {
    constexpr size_t MAX_EVENTS = 3;
    l_events.push_back(what);
    if (l_events.size() > MAX_EVENTS) l_events.erase(l_events.begin());
    if (lb_events) lb_events->SetText(fmt::format("{}", fmt::join(l_events, "  ·  ")));

    std::string stack;
    for (const auto& entry : viewController->l_menuStack()) stack = entry->view + (stack.empty() ? "" : " › ") + stack;
    if (lb_stack) lb_stack->SetText(stack);
}

// --- ScreensTitle

void ScreensTitle::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    binder.Field("buttons", l_buttons);
    FIELD(btn_disabled);
}

void ScreensTitle::OnCreate() {
    a_on = [this] { FillKeyboardMenu(); };
    GenericMenuViewComponent::OnCreate();
}

void ScreensTitle::FillKeyboardMenu() {
    constexpr size_t FIRST_MODE = 1, CONTINUE = 2;
    m_keys.Clear();
    for (size_t i = 0; i < l_buttons.size(); ++i)
        m_keys.Add(l_buttons[i], KeyboardMatrix().SetPriority(i == FIRST_MODE || i == CONTINUE ? 1 : 0));
    auto* colours = btn_disabled ? btn_disabled->Object().Get<UIButtonColors>() : nullptr;
    if (colours) colours->SetState(UIButtonColors::State::Disabled);
}

void ScreensTitle::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    const bool isOnTop = menuViewController && menuViewController->currentGameView() == "Start";
    if (isOnTop && !menuViewController->IsTweening()) HandleKeys(false, Input::TypedText() == "\n");
}
