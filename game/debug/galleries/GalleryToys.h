#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/TouchListener.h"

// What moves and sounds on the gallery's pages.

// Fills a list with rows of a template, numbered.
class GalleryRows : public Component {
public:
    void ShowRow(int row);  // from 1, into the middle
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    std::string s_template;
    int i_count = 40;
    Ref<SceneObject> m_grid, m_list;
};

// Sparks where it is touched, a trail behind the finger.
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

// Plays sounds by name, as loud and as muffled as its controls say.
class GallerySounds : public Component {
public:
    void Play(std::string sound);
    void ToggleMusic();
    void FollowControls();  // the slider and the switch
    void OnFirstFrame() override { FollowControls(); }
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_volume, m_muffled, m_number, m_music;
};

// Switches an object on and off, and lays out the grid around it.
class GallerySwitch : public Component {
public:
    void Flip() const;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_object;
};

// Shows what the small purse holds, one label a kind.
class GalleryPurse : public Component {
public:
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void Show();

    std::vector<Ref<SceneObject>> l_balances;
};

// Shows in its widget what another camera sees.
class GalleryCamera : public Component {
public:
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_camera;
};

// Writes a progress bar's value beside it.
class GalleryNumber : public Component {
public:
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    Ref<SceneObject> m_bar;
    int i_shown = -1;
};
