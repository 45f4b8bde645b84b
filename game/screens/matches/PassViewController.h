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

// An object that flies from one board to another.
class PassView : public Component {
public:
    Ref<TweenPositionVariant> tp;
    Ref<TweenScale> ts;
    Ref<UITweenerAnimation> anim;  // animation set "Play", with position, scale and a rotation
    Ref<Sprite2DWidget> spr_b;
    Ref<SceneObject> go_bar;  // fuse bar, shown briefly for bombs that were already lit
    Ref<Trail> trail;
    int i_uses = 0;  // generation counter: the end of an earlier flight doesn't affect a newer one

    void Play(float duration, Vec3 from, Vec3 to, Vec3 fromScale, Vec3 toScale);
    void Bind(Binder& binder) override;
};

// Animates stones, bombs and other objects that are passed between boards. Purely visual: the boards show what arrives
// by their own events, whether or not a flight was shown.
class PassViewController : public Component {
public:
    std::vector<Ref<PassView>> l_pool;  // reused in turn
    int i_pool_index = 0;

    void Reset();  // stops all flights

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Bind(Binder& binder) override;

private:
    struct Endpoint {
        Vec3 v3_place;
        float f_scale = 1;
        Ref<SceneObject> m_cell;
    };
    void _OnReceivePass(const PassState& pass);
    void _OnStateChange(GameState from, GameState to);
    static bool Find(const std::string& uID, int x, int y, Endpoint& end);
    bool FindStart(const PassState& pass, Endpoint& start) const;
    static void SetSprite(PassView& view, const PassState& pass);
    void Land(const Ref<PassView>& view, int use, const Endpoint& end);

    Ref<PassView> m_template;
    std::vector<Ref<ParticleSystem>> l_dust;
    size_t i_dust = 0;
    Tracked m_flights;  // ids of the running flights
};
