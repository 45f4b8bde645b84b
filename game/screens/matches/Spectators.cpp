#include "game/screens/matches/Spectators.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(Spectators);
REGISTER_COMPONENT(SpectatorBlock);

namespace {

struct Arena {
    std::vector<SpectatorBlock::Seats> blocks;
    void Bind(Binder& binder) { FIELD(blocks); }
};

}  // namespace

void SpectatorBlock::Seats::Bind(Binder& binder) {
    FIELD(x);
    FIELD(y);
    FIELD(shirt);
    FIELD(animal);
}

void Spectators::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("order", i_order);
    binder.Field("blocks", l_blocks);
    binder.Field("apart", f_apart);
}

void Spectators::OnCreate() {
    Listen(OnCheer, &Spectators::Cheer);
    Arena arena;
    const auto text = Resources::Load<std::string>("atlases/arena_seats");
    if (!text || !Json::Read(*text, arena)) return;
    // Of drawables with the same order, the older one is behind: begin with the blocks farthest from the camera.
    std::vector<int> blocks = l_blocks;
    std::ranges::stable_sort(blocks, {}, [](int block) { return std::abs(2 * block - 11); });
    for (size_t i = 0; i < blocks.size(); ++i) {
        SceneObject& object = SceneObject::Make("Block" + std::to_string(i), &Object());
        object.SetLayer(Object().Layer());
        object.SetLocalPosition({f_apart * (static_cast<float>(i) - static_cast<float>(blocks.size() - 1) / 2), 0, 0});
        auto& block = object.Add<SpectatorBlock>();
        block.SetOrder(i_order);
        block.Fill(arena.blocks.at(static_cast<size_t>(blocks[i])));
        l_shown.emplace_back(&block);
    }
}

void Spectators::Cheer(int seat) {
    for (const auto& block : l_shown) block->Cheer(seat);
}

void Spectators::OnFrame() {
    f_untilNextMove -= Clock::UnscaledFrameTime();
    if (f_untilNextMove > 0 || l_shown.empty()) return;
    Random& random = Random::Effects();
    f_untilNextMove = random.Float(1, 3.5f);
    l_shown[static_cast<size_t>(random.Int(0, static_cast<int>(l_shown.size())))]->WaveOne();
}

// --- a block

void SpectatorBlock::Fill(const Seats& seats) {
    for (size_t i = 0; i < seats.x.size(); ++i) {
        const std::string name = fmt::format("arena/{}_{}", seats.shirt[i], seats.animal[i]);
        l_spectators.push_back({.v2_place = {seats.x[i], seats.y[i]},
                                .i_shirt = seats.shirt[i],
                                .m_sitting = Atlas::FindSprite(name),
                                .m_cheering = Atlas::FindSprite(name + "_up")});
    }
    MarkChanged();
}

void SpectatorBlock::Cheer(int shirt) {
    Random& random = Random::Effects();
    for (Spectator& spectator : l_spectators) {
        if (shirt != 0 && spectator.i_shirt != shirt) continue;
        spectator.f_untilHop = random.Float(0, 0.5f);
        spectator.f_hopsLeft = static_cast<float>(random.Int(2, 6));
    }
    b_moves = true;
}

void SpectatorBlock::WaveOne() {
    if (l_spectators.empty()) return;
    Random& random = Random::Effects();
    l_spectators[static_cast<size_t>(random.Int(0, static_cast<int>(l_spectators.size())))].f_wavingSeconds =
        random.Float(0.5f, 1.5f);
    b_moves = true;
    MarkChanged();
}

void SpectatorBlock::OnFrame() {
    if (!b_moves) return;
    constexpr float HOP_SECONDS = 0.34f;
    const float seconds = Clock::UnscaledFrameTime();
    b_moves = false;
    for (Spectator& spectator : l_spectators) {
        if (spectator.f_wavingSeconds > 0) {
            spectator.f_wavingSeconds -= seconds;
            if (spectator.f_wavingSeconds <= 0) MarkChanged();
            b_moves = true;
        }
        if (spectator.f_hopsLeft <= 0) continue;
        if (spectator.f_untilHop > 0)
            spectator.f_untilHop -= seconds;
        else
            spectator.f_hopsLeft = std::max(0.0f, spectator.f_hopsLeft - seconds / HOP_SECONDS);
        b_moves = true;
        MarkChanged();
    }
}

float SpectatorBlock::Spectator::Height() const {
    constexpr float MAX_HOP_HEIGHT = 9;
    const float part = f_hopsLeft - std::floor(f_hopsLeft);
    return MAX_HOP_HEIGHT * 4 * part * (1 - part);
}

void SpectatorBlock::OnFill(Geometry& geometry) {
    constexpr Vec2 FOOT_OFFSET{22, 10};  // in the picture, from its lower left corner
    for (const Spectator& spectator : l_spectators) {
        const bool cheers = spectator.f_wavingSeconds > 0 || (spectator.f_hopsLeft > 0 && spectator.f_untilHop <= 0);
        const Sprite* sprite = cheers ? spectator.m_cheering : spectator.m_sitting;
        if (!sprite) continue;
        const Vec2 size = sprite->Size() * sprite->m_atlas->WidgetScale();
        const Vec2 corner = spectator.v2_place - FOOT_OFFSET + Vec2{0, spectator.Height()};
        geometry.AddSprite(*sprite, {corner.x, corner.y, size.x, size.y});
    }
}
