#pragma once

#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/GenericMenuViewControllerEnum.h"
#include "game/ui/KeyboardMatrix.h"

#include <string>
#include <vector>

class Label;

// The scene "Screens": pages, dialogs and a shared bar to navigate. A line at the bottom shows the stack of views and
// the last events.
class ScreensGallery : public UIViews {
public:
    // A button and the view that it opens.
    struct ViewLink {
        Ref<GenericMenuViewBtn> m_button;
        UIView m_view = UIView::Start;
        bool b_hidesPrevious = true;
        void Bind(Binder& binder);
    };

    void ToggleTime();              // stops or continues game time
    Routine OpenDuringAnimation();  // opens a dialog while the page is still moving
    void CountPress();

    void onClicked(UIBtn btn) override;  // the back button
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void LogEvent(const std::string& what);

    std::vector<ViewLink> l_links;
    Ref<GenericMenuViewBtn> btn_hurry, btn_count;
    Ref<Label> lb_count, lb_stack, lb_events;
    int i_presses = 0;
    std::vector<std::string> l_events;  // the most recent ones
};

// The title page, with buttons for keyboard navigation: one next to a column of four, and three below.
class ScreensTitle : public GenericMenuViewComponent {
public:
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void FillKeyboardMenu();

    std::vector<Ref<GenericMenuViewBtn>> l_buttons;
    Ref<GenericMenuViewBtn> btn_disabled;
};
