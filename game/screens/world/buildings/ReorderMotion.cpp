#include "game/screens/world/buildings/ReorderMotion.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(ReorderSamples);
REGISTER_COMPONENT(ReorderLight);

// --- example buildings

void ReorderSamples::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_tiles);
    FIELD(f_apart);
}

// Uses the highest buildings that the player has reached. Above the tallest one, tiles look the same.
void ReorderSamples::OnEnable() {
    const std::string& theme = ThemeController::s_theme;
    const int count = static_cast<int>(l_tiles.size());
    const int highest =
        std::min(PlayerData::Instance().GetCurrentHighestLevel(theme), GameSettings::Instance().i_levels);
    const int lowest = std::max(1, highest - count + 1);
    l_places.resize(l_tiles.size());
    for (int i = 0; i < count; ++i) {
        TileView& tile = *l_tiles[static_cast<size_t>(i)];
        tile.ShowPicture(theme, lowest + i, 84);
        l_places[static_cast<size_t>(i)] = (i * 5 + 3) % count;
        tile.Object().SetLocalPosition(PlaceOf(l_places[static_cast<size_t>(i)]));
    }
    StartRoutine(Play());
}

void ReorderSamples::OnDisable() {
    StopAllRoutines();
    Timelines::Kill(this);
}

Vec3 ReorderSamples::PlaceOf(int place) const {
    return {(static_cast<float>(place) - static_cast<float>(l_tiles.size() - 1) / 2) * f_apart, 0, 0};
}

Routine ReorderSamples::Play() {
    constexpr double SHUFFLED_SECONDS = 0.6, HOP_INTERVAL = 0.07, LINED_UP = 1.6, HOP_SECONDS = 0.45;
    for (;;) {
        co_await RealSeconds{SHUFFLED_SECONDS};
        for (size_t i = 0; i < l_tiles.size(); ++i)
            HopTo(i, static_cast<int>(i), HOP_INTERVAL * static_cast<double>(i));
        co_await RealSeconds{LINED_UP + HOP_SECONDS};
        std::vector<int> places = l_places;
        for (size_t n = places.size(); n > 1; --n)
            std::swap(places[n - 1], places[static_cast<size_t>(Random::Effects().Int(0, static_cast<int>(n)))]);
        for (size_t i = 0; i < l_tiles.size(); ++i) HopTo(i, places[i], 0);
        co_await RealSeconds{HOP_SECONDS};
    }
}

void ReorderSamples::HopTo(size_t tile, int place, double delay) {
    constexpr double SECONDS = 0.42;
    if (l_places[tile] == place) return;
    SceneObject& object = l_tiles[tile]->Object();
    const Vec3 from = PlaceOf(l_places[tile]), to = PlaceOf(place);
    const float height = 9 + std::fabs(to.x - from.x) * 0.03f;  // below the title
    l_places[tile] = place;
    Tween::Float(0, 1, SECONDS,
                 [&object, from, to, height](float way) {
                     object.SetLocalPosition(from * (1 - way) + to * way + Vec3{0, height * 4 * way * (1 - way), 0});
                 })
        .SetEase(Ease::Linear)
        .SetDelay(delay)
        .SetUnscaled()
        .SetId(this)
        .SetTarget(&object);
}

// --- light effect on the board

void ReorderLight::OnEnable() { StartRoutine(Run()); }
void ReorderLight::OnDisable() { StopAllRoutines(); }

Routine ReorderLight::Run() {
    constexpr double SECONDS = 0.8;  // seconds until the light reaches the last cell
    const Ref<TileViewController> board = ViewController::Instance ? ViewController::Instance->tileView_self : nullptr;
    if (!board || !GameController::Instance) co_return;
    const std::vector<int> path = GameController::Instance->gc_tileMap.ShuffleInOrder();
    for (const int number : path) {
        const Cell cell = GameUtils::Int2Tile(number);
        if (TileView* tile = board->tileViews.Get(cell.x, cell.y); tile && tile->anim) {
            tile->anim->Play("Blink");
            tile->anim->Play("Nod");
        }
        co_await Seconds{SECONDS / static_cast<double>(path.size())};
        if (!board) co_return;
    }
}
