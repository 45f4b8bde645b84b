#pragma once

#include "engine/draw/Drawable.h"

#include <array>
#include <vector>

struct Sprite;

// The spectators on the stands of a match. They move a little, and cheer when something happens:
//
//   Spectators::OnCheer(player.i_index);   // the supporters of a seat, in its colour
//   Spectators::OnCheer(Spectators::ALL);
//
// They sit in blocks, so that only a small part of the picture is redrawn when one of them moves. While nothing
// happens, they only raise their arms, because that needs no animation. The origin of the object is the middle of the
// arena.
class Spectators : public Component {
public:
    static constexpr int ALL = 0;
    static inline Event<int> OnCheer{"Spectators.OnCheer"};

    int i_order = 0;  // drawing order
    // The visible blocks: 0 on the left to 11 on the right of the arena, and 12 for a straight stand.
    std::vector<int> l_blocks{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
    float f_apart = 0;  // distance between blocks, for repeated ones

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Cheer(int seat);

    std::vector<Ref<class SpectatorBlock>> l_shown;
    float f_untilNextMove = 1;  // seconds until the next spectator moves
};

class SpectatorBlock : public Drawable {
public:
    // Places and looks of the spectators, as written by tools/art/arena.
    struct Seats {
        std::vector<float> x, y;
        std::vector<int> shirt, animal;
        void Bind(Binder& binder);
    };
    void Fill(const Seats& seats);
    void Cheer(int shirt);  // 0: all
    void WaveOne();
    void OnFrame() override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    struct Spectator {
        Vec2 v2_place;
        int i_shirt = 0;
        const Sprite *m_sitting = nullptr, *m_cheering = nullptr;
        float f_untilHop = 0;  // seconds until the first hop
        float f_hopsLeft = 0;
        float f_wavingSeconds = 0;  // with raised arms, without hopping
        float Height() const;
    };
    std::vector<Spectator> l_spectators;
    bool b_moves = false;
};
