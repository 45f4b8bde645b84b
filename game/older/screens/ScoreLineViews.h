#pragma once

#include "engine/widgets/Label.h"
#include "game/session/GC_Power.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/TweenPosition.h"
#include "game/ui/TweenTransform.h"
#include "game/ui/UITweenerAnimation.h"

#include <string>

// Views of a player for MpComponent: on the line, to the left of it and in the ranking.

// A flag that slides along the line, jumps after a new highest building and waves when a tool is used.
class DebugMPView : public Component {
public:
    // World positions of the name and the marker.
    struct Track {
        Vec3 v3_tagStart, v3_tagEnd, v3_lineStart, v3_lineEnd;
    };

    float f_goal = 0;  // position on the line, 0..1
    int i_score = 0, i_lvl = 0;
    Ref<Label> lbl_score, lbl_name;
    Ref<Drawable> spr_line, spr_bg;
    Ref<SceneObject> trans_line, trans_tag;
    Ref<TweenLabel> twn_score;
    Ref<UITweenerAnimation> twn;  // "Merge", "useItem"
    Ref<TweenPosition> twn_pos_line, twn_pos;
    bool b_inited = false;

    void UpdateEntry(const std::string& name, const Colour& colour, int score, int level, float goal,
                     const Track& track);
    void PlayUseItem(GC::GC_Power::Type type);
    // Current world positions, including animations.
    float TagHeight() const { return HeightOf(trans_tag, f_tagY); }
    float LineHeight() const { return HeightOf(trans_line, f_lineY); }

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void UpdateScore(int score);
    void UpdateGoal(float goal, const Track& track);
    static float HeightOf(const Ref<SceneObject>& part, float y);

    float f_tagY = 0, f_lineY = 0;  // the original positions
};

// A row with a crown for the leaders.
class StatusView_mp : public Component {
public:
    Ref<Label> lbl_name;
    Ref<SceneObject> go_crown;
    Ref<UITweenerAnimation> anim;  // "Power"
    std::string ID;

    void Init(const std::string& id, const std::string& name);
    void UpdateName(const std::string& name) { lbl_name->SetText(name); }
    void SetRank(bool first) { go_crown->SetActive(first); }
    void UsedPower(GC::GC_Power::Type type);
    void Bind(Binder& binder) override;
};

// A row that moves to its rank.
class ScoreView_mp : public Component {
public:
    Ref<TweenTransform> twn;
    Ref<TweenLabel> twn_score;
    Ref<Label> lbl_name, lbl_score;
    Ref<SceneObject> go_crown;
    std::string ID;
    int i_score = 0;
    Ref<SceneObject> trans_to;
    int i_tile = 0;

    void Init(const std::string& id, const std::string& name, SceneObject* place);
    void SetRank(SceneObject* place, bool first);
    void SetScore(int score);
    void UpdateName(const std::string& name) { lbl_name->SetText(name); }
    void SetTile(int /*level*/, bool /*animate*/) {}
    void Bind(Binder& binder) override;
};
