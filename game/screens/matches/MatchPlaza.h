#pragma once

#include "engine/widgets/Panel.h"
#include "game/ui/UITweenerAnimation.h"
#include "game/ui/UIView.h"

#include <memory>
#include <vector>

class LivingFigure;
struct PlayerState;

// The background of all multiplayer screens except the match itself. It fades in over the board before the board is
// removed, and fades out when the next match appears.
class MatchPlaza : public Component {
public:
    static inline Ref<MatchPlaza> Instance;

    Ref<SceneObject> go_root;
    Ref<Panel> panel;              // contains the whole plaza
    Ref<SceneObject> go_square;    // moves and shrinks to make room for the results
    Ref<UITweenerAnimation> anim;  // "lights": the lanterns turn on; "pigeon": a pigeon flies past
    Ref<SceneObject> go_fireworks, go_rain, go_duck;
    Ref<SceneObject> go_land;                   // the landscape: it sinks, so that the sky is visible above the stands
    Ref<SceneObject> go_horizon, go_backStand;  // of the landscape; the stand behind the table of a match
    Ref<LivingFigure> figure;  // the player's character, except on screens that show characters themselves
    Ref<Widget> podium;        // with the characters of all players, beside the ranking
    std::vector<Ref<LivingFigure>> l_winners;  // by place

    void Light(bool on);
    void Celebrate(int place);  // place 1: fireworks; otherwise rain on the player's own plot
    void StopEffects();
    void Hop(size_t place);  // the figure on this step of the podium, counted from 0; without a podium the player's own
    void ExpectOnPodium(const std::vector<std::shared_ptr<PlayerState>>& players);  // in any order
    void ShowWinners(const std::vector<std::shared_ptr<PlayerState>>& players);     // by place; null: still playing

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void OnUpdatedView(UIView view);
    void OnBeginShowView(UIView view);
    void UpdateFade();
    // Offset below the default position, and scale.
    struct Placement {
        float f_down = 0, f_scale = 1;
    };
    static Placement PlacementFor(UIView view);
    void ApplyPlacement(Placement placement);
    void ShowFigures();
    void FadeFigures(float step);
    void MoveLand(float part);
    float RiseInMatch() const;

    UIView m_view{};
    std::vector<TexturePtr> l_expectedPictures;  // read before the podium opens, so that all players appear at once
    Placement m_placement, m_target;
    float f_sunkShare = 0;  // 0: as in the match; 1: sunk
    bool b_shouldShow = false, b_showsFigure = false, b_showsPodium = false, b_isLit = false;
    bool b_hasWinner = false;  // players who have lost early see the ranking before there is a winner
    float f_untilPigeon = 4;   // seconds until the next pigeon
};
