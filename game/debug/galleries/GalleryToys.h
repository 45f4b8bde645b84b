#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"

// Moving and sounding examples for the pages of the gallery.

// Fills a list with numbered rows made from a template.
class GalleryRows : public Component {
public:
    void ShowRow(int row);  // scrolls to a row, counted from 1
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    std::string s_template;
    int i_count = 40;
    Ref<SceneObject> m_grid, m_list;
};

// Sparks at the touched position and a trail behind the finger.
class GallerySparks : public Component, public TouchListener {
public:
    void Choose(int burst);
    void OnPress(bool down) override;
    void OnDrag(Vec2 pixels) override;
    bool TakesDrag() const override { return true; }
    void OnFirstFrame() override { Choose(0); }
    void Bind(Binder& binder) override;

private:
    void MovePointer() const;

    std::vector<Ref<SceneObject>> l_bursts, l_buttons;
    Ref<SceneObject> m_pointer;
    int i_burst = 0;
};

// Plays sounds by name, with volume and low-pass filter set by its controls.
class GallerySounds : public Component {
public:
    void Play(std::string sound);
    void ToggleMusic();
    void ApplyControls();  // applies the slider and the toggle
    void OnFirstFrame() override { ApplyControls(); }
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_volume, m_muffled, m_number, m_music;
};

// Shows and hides an object and updates the grid around it.
class GallerySwitch : public Component {
public:
    void Flip() const;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_object;
};

// Shows the content of a small inventory, one label per type.
class GalleryPurse : public Component {
public:
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void Show();

    std::vector<Ref<SceneObject>> l_balances;
};

// Shows the picture of another camera in its widget.
class GalleryCamera : public Component {
public:
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_camera;
};

// Shows the value of a progress bar as text.
class GalleryNumber : public Component {
public:
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_bar;
    int i_shownPercent = -1;
};
