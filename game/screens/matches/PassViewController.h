#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Trail.h"
#include "engine/widgets/Pictures.h"
#include "game/records/PassState.h"
#include "game/ui/TweenPositionVariant.h"
#include "game/ui/TweenScale.h"
#include "game/ui/UITweenerAnimation.h"

class TileBoard;
enum class GameState;

// One thing on its way over the table.
class PassView : public Component {
public:
    Ref<TweenPositionVariant> tp;
    Ref<TweenScale> ts;
    Ref<UITweenerAnimation> anim;  // "Play": both, and a turn
    Ref<Sprite2DWidget> spr_b;
    Ref<SceneObject> go_bar;  // of a bomb that was lit before, in its first moment
    Ref<Trail> trail;
    int i_uses = 0;  // counts its flights: an old one's end leaves a new one alone

    void Play(float duration, Vec3 from, Vec3 to, Vec3 fromScale, Vec3 toScale);
    void Bind(Binder& binder) override;
};

// Shows what the rules pass from board to board. It only draws: what lands there the boards show by their own
// events, whether or not anything was seen to fly.
class PassViewController : public Component {
public:
    std::vector<Ref<PassView>> l_pool;  // used in turn
    int i_pool_index = 0;

    void Reset();  // nothing flies

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    struct End {
        Vec3 v3_place;
        float f_scale = 1;
        Ref<SceneObject> m_cell;
    };
    void _OnReceivePass(const PassState& pass);
    void _OnStateChange(GameState from, GameState to);
    static bool Find(const std::string& uID, int x, int y, End& end);
    bool FindStart(const PassState& pass, End& start) const;
    static void Dress(PassView& view, const PassState& pass);
    void Land(const Ref<PassView>& view, int use, const End& end);

    Ref<PassView> m_template;
    std::vector<Ref<ParticleSystem>> l_dust;
    size_t i_dust = 0;
    Tracked m_flights;  // the id of all that are under way
};
