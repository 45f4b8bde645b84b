#include "tests/tour/ProtectedState.h"

#include "engine/data/Texts.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

#include <sstream>

namespace {

constexpr const char* BETWEEN_COUNTRIES = "between two countries";

// Returns the current classic game, or otherwise the paused one.
std::string ClassicGame() {
    const GameController* session = GameController::Instance;
    if (!session) return BETWEEN_COUNTRIES;
    if (session->m_state == GameState::Playing && session->IsSingleMode())
        return session->gc_tileMap.self_tileMap.ToIDs() + std::to_string(session->gc_score.score);
    const std::optional<Progress> waiting = session->gc_save.Load();
    return waiting ? waiting->map.ToIDs() + std::to_string(waiting->i_score) : "none";
}

const char* WhatIsPlayed() {
    const GameController* session = GameController::Instance;
    if (!session || session->m_state != GameState::Playing) return "nothing";
    return session->IsTutorialRunning() ? "lesson"
           : session->IsLevelMode()     ? "stage"
           : session->IsSingleMode()    ? "game"
                                        : "match";
}

std::string Room() {
    const UIController* screens = UIController::Instance;
    if (!screens) return "none";
    for (const char* view : {"MP_Lobby", "Game_mp"}) {
        if (screens->viewController->ContainsView(view)) return "inside";
    }
    return "none";
}

std::string OneLine(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    return text;
}

}  // namespace

std::string ProtectedState::Capture() {
    const PlayerData& player = PlayerData::Instance();
    return fmt::format(
        "gems={}\ntickets={}\ncoins={}\ntools={} {} {} {} {}\nhearts={}\ngame={}\nroom={}\n"
        "language={}\nplay={}\nscreen={}\n",
        player.i_coins, player.i_Ticket, player.i_mpCoins, player.rewind_count, player.remove_count, player.renew_count,
        player.upgrade_count, player.reorderBuilding_count, player.i_heartCount, OneLine(ClassicGame()), Room(),
        Texts::Language(), WhatIsPlayed(), UIController::Instance ? UIController::Instance->currentView() : "none");
}

std::string ProtectedState::Difference(const std::string& one, const std::string& other, bool comparesScreens) {
    std::istringstream left(one), right(other);
    std::string names;
    for (std::string before, after; std::getline(left, before) && std::getline(right, after);) {
        // Starting a game costs nothing if none was paused. A paused one may continue in another country.
        const bool isLess = before != "game=none" && !after.ends_with(BETWEEN_COUNTRIES);
        const bool isCompared = comparesScreens || !(before.starts_with("screen=") || before == "play=nothing");
        if (before != after && isLess && isCompared)
            names += (names.empty() ? "" : ", ") + before.substr(0, before.find('='));
    }
    return names;
}
