#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"

#include <vector>

// Controls the pages of the gallery, which shows every widget. The bar at the bottom or the left and right arrows
// change the page, up and down select a control, Enter presses it.
class GalleryPages : public Component {
public:
    void ShowPage(int page);
    int Page() const { return i_page; }
    static void LoadTexts();  // for scenes that run without the components that load the language

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void MarkTab(SceneObject& tab, bool isOpen) const;
    void PaintBackground() const;
    void MoveFocus(int step);
    void HighlightControl(float gamma) const;  // highlights the selected control
    bool WantsArrows() const;                  // whether the control uses the arrow keys, like a slider or text field

    std::vector<Ref<SceneObject>> l_pages, l_tabs;
    Ref<SceneObject> m_title, m_background;
    Ref<SceneObject> m_chosenControl;
    int i_page = -1;
};

// Brightens all pictures of a control while it is pressed.
class GalleryGlow : public Component, public TouchListener {
public:
    void OnPress(bool down) override { Glow(down); }
    void OnDragOver() override { Glow(true); }
    void OnDragOut() override { Glow(false); }

private:
    void Glow(bool on) const;
};
