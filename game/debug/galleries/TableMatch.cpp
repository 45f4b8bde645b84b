#include "engine/base/Build.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

#include "engine/base/Log.h"
#include "engine/platform/Driver.h"
#include "game/debug/galleries/TableMatch.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnection.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/matches/MPComponent_Surv.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

void TableMatch::Begin(const std::vector<std::string>& characters, int level) {
    GameController& session = *GameController::Instance;
    session.StartMultiplayer();
    GC::GC_Multiplayer& match = *session.gc_multiplayer;
    match.Reset(true);
    match.s_selfID = "p1";
    for (size_t i = 0; i < characters.size(); ++i) {
        PlayerState player;
        const bool isOwn = i == 0;
        player.s_uID = isOwn ? match.s_selfID : fmt::format("ai_{}", i);
        player.s_cID = characters[i];
        player.s_name = isOwn ? "You" : ResourceController::Instance->GetCharName(player.s_cID, {});
        player.i_cLvl = level;
        player.b_AI = !isOwn;
        match.AddPlayer(player, static_cast<int>(i) + 1);
    }
    if (MPComponent_Surv* screen = MPComponent_Surv::Instance) {
        screen->Reset();
        screen->SyncViewsFromMeta();
    }
    session.Play_Survival(NetConnection::ServerTime(), {}, false, "table");
    if (GameComponent* screen = GameComponent::Instance) screen->InitForMatch();
    if (UIController* screens = UIController::Instance) screens->SwitchView(UIView::Game_mp, true, false, false);
}

namespace {

// In the complete game, load the match scene first.
void GoToMatches() {
    constexpr int MAX_FRAMES = 120;
    ThemeController* scenes = ThemeController::Instance;
    if (!scenes || ThemeController::b_mp) return;
    if (ThemeController::b_hasMP)
        ThemeController::SwitchThemeByMode(true);
    else
        scenes->AddMPScene(0);
    for (int i = 0; i < MAX_FRAMES && !ThemeController::b_mp; ++i) Driver::RunFrames(1);
    Driver::RunFrames(2);
}

Driver::Value BeginTableMatch(const Driver::Arguments& given) {
    GoToMatches();
    std::vector<std::string> characters{"c1", "c6", "c7", "c8"};
    for (size_t i = 0; i < std::min(given.Count(), characters.size()); ++i) characters[i] = given.At(i);
    if (!GameController::Instance) throw Driver::Error("there is no session");
    TableMatch::Begin(characters, 1);
    return {};
}

const bool b_hasTableCommand = Driver::Add("table", "[c1 c6 c7 c8]", BeginTableMatch);

}  // namespace

#endif
