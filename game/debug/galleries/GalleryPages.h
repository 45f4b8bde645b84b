#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"

#include <vector>

// Turns the pages of the gallery, where every widget can be seen and tried: by the bar below, by the
// left and right arrow. Up and down choose a control, Enter presses it.
class GalleryPages : public Component {
public:
    void ShowPage(int page);
    int Page() const { return i_page; }
    static void LoadTexts();  // for scenes that stand alone, without the shell that chooses the language

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void MarkTab(SceneObject& tab, bool isOpen) const;
    void PaintBackground() const;
    void MoveFocus(int step);
    void Light(float gamma) const;  // the chosen control
    bool WantsArrows() const;       // a slider or a text does

    std::vector<Ref<SceneObject>> l_pages, l_tabs;
    Ref<SceneObject> m_title, m_background;
    Ref<SceneObject> m_chosen;
    int i_page = -1;
    bool b_wasTyping = false;  // the Enter that ends a text presses nothing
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
