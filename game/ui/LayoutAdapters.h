#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "game/ui/ScaleWithResolution.h"

// Small components that adapt layouts to the screen and to each other.

// Keeps its size under a scaled root.
class ReverseScale : public Component {
public:
    Ref<ScaleWithResolution> scaleWithResolution;  // default: the nearest one among the parents
    void updateScale();
    void Bind(Binder& binder) override;
};

// Shrinks its object on screens smaller than the one it was designed for. Wide windows have extra room.
class FitHeight : public Component {
public:
    float f_height = 1280;
    float f_wideWidth = 0;  // width needed in wide windows; 0: any
    Ref<Widget> plate;      // optional: keeps this widget with a margin on the screen, whatever its height
    void Fit();
    void OnEnable() override { Fit(); }
    void OnLateFrame() override { Fit(); }
    void Bind(Binder& binder) override;

private:
    float ScaleBelowCounters(const Rect& area) const;
};

// Keeps a column of texts and buttons at the right edge of wide windows, by moving it by half of the width that
// FitHeight leaves unused. In very wide windows, the column stays near the picture instead. For objects below one with
// FitHeight; their WhenWide contains the place in the narrowest wide window.
class ColumnAtEdge : public Component {
public:
    void UpdateLayout();
    void OnEnable() override { UpdateLayout(); }
    void OnLateFrame() override { UpdateLayout(); }
};

// In wide windows, moves its object towards the centre of its parent, until it doesn't touch a column on the right.
// Objects on the left move by the same distance.
class ClearOfColumn : public Component {
public:
    Ref<SceneObject> column;
    float f_distance = 0;  // to the middle of the column, in its units
    void UpdateLayout();
    void OnEnable() override { UpdateLayout(); }
    void OnLateFrame() override { UpdateLayout(); }
    void Bind(Binder& binder) override;
};

// Sets its depth relative to another widget (default: the nearest one among the parents). Applied once.
class WidgetDepthOffset : public Component {
public:
    Ref<Widget> widget;
    int depthOffset = 0;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    bool b_inited = false;
};

// Keeps its panel's depth relative to another panel.
class PanelOffset : public Component {
public:
    Ref<Panel> targetPanel, panel;  // panel: by default the one on this object
    int i_offset = 0;
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// Disables the children that are outside a scrolled panel. Checks only after scrolling or when the number of children
// changes.
class DisableGridItemIfNonOverlap : public Component {
public:
    Ref<Panel> panel;
    Ref<Grid> grid;  // gives the size of a cell
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void UpdateCellVisibility() const;

    int i_children = 0;
    Vec2 v2_lastClipOffset;
};

// Disables its camera if another camera already handles touches.
class DisableCameraIfNotFirstCamera : public Component {
public:
    void OnCreate() override;
};

// Components that scene files may contain. They do nothing at runtime.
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
