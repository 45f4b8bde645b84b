#pragma once

#include "engine/draw/Bloom.h"
#include "engine/sound/SoundSource.h"
#include "engine/widgets/Pictures.h"
#include "game/board/effects/EffectObjects.h"
#include "game/board/effects/EffectRing.h"
#include "game/ui/Animator.h"

#include <array>
#include <vector>

// The effects of a board, one class per type. They copy their objects from templates when the scene starts, and only
// activate and deactivate them later. EffectsController decides what to play where.
//
// Seats are relative to the local player: 0 is their own board, 1 to 3 are the smaller ones of the others.
class EffectsContainer : public Component {
public:
    static constexpr float OTHERS_SCALE = 0.38f;

    // A merge that earns gems.
    class Coin : public EffectRing<CoinVFX> {
    public:
        struct Cleanup {
            int _index = 0;
            float _timer = -1;  // unused if 0 or below
        };
        std::array<Cleanup, 5> l_cleanup;
        Ref<SceneObject> trans_target;  // the gem counter

        void Init();
        void Play(Vec3 position);
        void UpdateCleanup();  // releases finished effects
        void Bind(Binder& binder);
    };

    // Windows that glow at night.
    class Bloom {
    public:
        Ref<::Bloom> bloom;
        float v = 0;  // last brightness of the sky
        void Update();
    };

    class Bomb {
    public:
        std::vector<Ref<ParticleSystem>> ps_bombs;  // by seat
        void Play(int seat, Vec3 position);
    };

    // On a cell that was changed by a tool or skill.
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
        EffectRing<FlaskAVFX> ps_flaskA_self, ps_flaskA;  // for the centre and for its neighbours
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
        Ref<SoundSource> as_rocket;  // plays while any rocket is flying
        float f_timer = 0;           // remaining seconds

        void Play(bool clockwise, int seat, float speed);  // across all boards and back to the seat
        // Across the player's own board, in the colours of the seat.
        void PlayBig(int index, bool clockwise, float speed);
        void Stop();
        void Update();
        void Bind(Binder& binder);
    };

    Coin coin;
    Bloom bloom;
    Bomb bomb;
    Combine combine;        // a skill removed a tile
    Combine dust, sparkle;  // a tool removed or upgraded a building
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
