#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "game/ui/ScaleWithResolution.h"

// Small components that fit layouts to the screen and to each other.

// Keeps its size below a root that is scaled.
class ReverseScale : public Component {
public:
    Ref<ScaleWithResolution> scaleWithResolution;  // by default the nearest one around
    void updateScale();
    void Bind(Binder& binder) override;
};

// Shrinks its object where the screen is smaller than what it was laid out for; wide windows have room for more.
class FitHeight : public Component {
public:
    float f_height = 1280;
    float f_wideWidth = 0;  // what is needed in wide windows; 0: whatever there is
    Ref<Widget> plate;      // if there is one: it and some room around it, however high it becomes
    void Fit();
    void OnEnable() override { Fit(); }
    void OnLateFrame() override { Fit(); }
    void Bind(Binder& binder) override;

private:
    float BelowCounters(const Rect& area) const;
};

// So many steps above another widget, by default the nearest one around. Set once.
class WidgetDepthOffset : public Component {
public:
    Ref<Widget> widget;
    int depthOffset = 0;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool b_inited = false;
};

// So many steps above another panel, always.
class PanelOffset : public Component {
public:
    Ref<Panel> targetPanel, panel;  // the own one by default
    int i_offset = 0;
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Switches off the children that a scrolled panel doesn't show. Looks only when the panel was
// scrolled or the number of children has changed.
class DisableGridItemIfNonOverlap : public Component {
public:
    Ref<Panel> panel;
    Ref<Grid> grid;  // gives the size of a cell
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void TestCells() const;

    int i_children = 0;
    Vec2 v2_lastClipOffset;
};

// Switches its camera off where another one handles the touches already.
class DisableCameraIfNotFirstCamera : public Component {
public:
    void OnCreate() override;
};

// Scenes may hold these three. They do nothing while the game runs.
class PhoneXHeightAdapter : public Component {};

class SearchButtonOffset : public Component {
public:
    Ref<SceneObject> go_root;
    void searchUIButtonOffset() {}
    void updateUIOffset() {}
    void Bind(Binder& binder) override;
};

class UIRectTool : public Component {
public:
    void FindAll_() {}
    void Bind(Binder& binder) override;
};
