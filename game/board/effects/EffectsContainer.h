#pragma once

#include "engine/draw/Bloom.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Pictures.h"
#include "game/board/effects/EffectObjects.h"
#include "game/board/effects/EffectRing.h"
#include "game/ui/Animator.h"

#include <array>
#include <vector>

// The effects of a board, one player for each kind. They own what they show: it is copied from templates
// when the scene begins and only switched on and off later. EffectsController decides what plays where.
//
// Seats are seen from the own one: 0 is the own board, 1 to 3 the others, which are shown smaller.
class EffectsContainer : public Component {
public:
    static constexpr float OTHERS_SCALE = 0.38f;

    // A merge that pays gems.
    class Coin : public EffectRing<CoinVFX> {
    public:
        struct Cleanup {
            int _index = 0;
            float _timer = -1;  // free at or below 0
        };
        std::array<Cleanup, 5> l_cleanup;
        Ref<SceneObject> trans_target;  // the counter to which gems fly

        void Init();
        void Play(Vec3 position);
        void UpdateCleanup();  // puts back what has played
        void Bind(Binder& binder);
    };

    // Windows that glow at night.
    class Bloom {
    public:
        Ref<::Bloom> bloom;
        float v = 0;  // the sky's brightness, as last seen
        void Update();
    };

    class Bomb {
    public:
        std::vector<Ref<ParticleSystem>> ps_bombs;  // by seat
        void Play(int seat, Vec3 position);
    };

    // On the cell that a tool or a skill changed.
    class Combine : public EffectRing<UITweenerAnimation> {
    public:
        void Play(const SceneObject& tran);
    };

    class StoneMinus : public EffectRing<StoneMinusVFX> {
    public:
        void Play(int n, const SceneObject& tran);
    };

    class StoneCombine : public EffectRing<StoneReduceVFX> {
    public:
        void Play(SceneObject& tran);
    };
    class StoneCombine2 : public StoneCombine {};

    // Hides a cell and those around it for a while.
    class FlaskA {
    public:
        EffectRing<FlaskAVFX> ps_flaskA_self, ps_flaskA;  // for the centre, for its neighbours
        void Play(int seat, Vec3 centre, float duration, const std::vector<Vec3>& neighbours);
        void Bind(Binder& binder);
    };
    class FlaskB : public EffectRing<FlaskBVFX> {
    public:
        void Play(int seat, const SceneObject& tran);
    };
    class FlaskC : public EffectRing<FlaskCVFX> {
    public:
        void Play(int seat, const SceneObject& tran);
    };

    class Rocket {
    public:
        std::vector<Ref<Animator>> rocket_small;  // by the seat at which they start
        std::vector<Ref<Animator>> rocket_big;
        std::vector<Ref<Sprite2DWidget>> spr_rocket_big;
        int i_index_big = 0;
        Ref<SoundSource> as_rocket;  // rumbles as long as one is under way
        float f_timer = 0;           // seconds of it that are left

        void Play(bool clockwise, int seat, float speed);      // over all boards, back to its seat
        void PlayBig(int index, bool clockwise, float speed);  // across the own board, in that seat's colours
        void Stop();
        void Update();
        void Bind(Binder& binder);
    };

    Coin coin;
    Bloom bloom;
    Bomb bomb;
    Combine combine;        // a skill took a tile
    Combine dust, sparkle;  // a tool took a building, raised one
    StoneMinus stoneMinus;
    StoneCombine stoneCombine;
    StoneCombine2 stoneCombine2;
    FlaskA flaskA;
    FlaskB flaskB;
    FlaskC flaskC;
    Rocket rocket;

    void OnCreate() override;
    void Bind(Binder& binder) override;
};
