#pragma once

#include "engine/base/Clock.h"
#include "engine/motion/Timeline.h"
#include "engine/widgets/Widget.h"
#include "game/ui/UITweenerAnimation.h"

#include <string>
#include <vector>

// The scene "Motion": all kinds of animation side by side, with buttons to control them. The tweeners are in the scene
// file; this class shows timelines.
class MotionGallery : public Component {
public:
    void Forwards();
    void Backwards();
    void Reset();
    void Stop();
    void SetTimeScale(float scale);

    void OnFirstFrame() override;
    void OnDestroy() override { Clock::SetTimeScale(1); }
    void Bind(Binder& binder) override;

private:
    bool IsAt(float factor) const;  // for all members of the set
    void MoveMarks(float to);

    Ref<UITweenerAnimation> m_sets;
    Ref<SceneObject> m_board;
    Ref<SceneObject> m_quadOut, m_cubicOut;  // markers animated by a timeline with these easings
    float f_laneLength = 400;
    Sequence m_markSequence;
    Tween m_shake;
};

// Draws an easing curve as a line: time to the right, value upwards.
class CurveLine : public Widget {
public:
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    std::string s_preset;
    Curve m_curve;
    float f_thickness = 6;
};
