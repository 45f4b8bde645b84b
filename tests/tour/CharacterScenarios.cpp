/*
 * Lists ways to bring the multiplayer screens into a certain state, each as a row of steps to be
 * run in order. Each row begins with OpenMultiplayer. Those for characters and outfits then skip
 * the introductions, and set the player's data where needed, before they open the view; some go on
 * to show something on top of it. The steps write to shared singletons and preferences, so a later
 * step overrides an earlier one.
 */
#include "game/debug/galleries/TableMatch.h"
#include "game/model/ads/AdMediationController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/screens/matches/MPComponent_Char.h"
#include "game/screens/matches/MPComponent_Skin.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "tests/tour/MatchSteps.h"
#include "tests/tour/Scenarios.h"

#include "engine/data/Preferences.h"
#include "tests/support/Pace.h"

// Scenarios for choosing a character and an outfit, and for the table of a match.

namespace {

// Unlocks the character first if the player doesn't own it, since there is no data to fill until
// then. Scenarios about a character that isn't owned must therefore leave this step out.
void SetCharacter(const std::string& cID, int level, float experience, int energy) {
    PlayerData& player = PlayerData::Instance();
    if (!player.GetCharData(cID)) player.UnlockChar(cID);
    CharData& character = *player.GetCharData(cID);
    character.i_lvl = level;
    character.f_exp = experience;
    character.i_energyLeft = energy;
    // Energy 2 stores the fixed number, energy 3 stores -1.
    character.d_energyRefresh = energy < 3 ? 1'700'000'260 : -1;
}

// Stores an empty profile for c1 to c8 and marks both lessons as done. A scenario that shows a
// lesson deletes its key again, so this step has to come before that one.
void SkipIntroductions() {
    for (int i = 1; i <= 8; ++i)
        ClientServerController::Instance->cache_gameProfile.d_charProfile[fmt::format("c{}", i)] = {};
    Preferences::SetInt("tut_mp_char_done", 1);
    Preferences::SetInt("tut_mp_skin_done", 1);
}

// Selects the character and prepares the component before the view goes on top. The wait comes
// last, so that the next step starts after it.
void OpenCharacter(const std::string& cID) {
    UIController_MP::Instance->s_lastSelectedChar = cID;
    MPComponent_Char::Instance->Init(cID);
    UIController::Instance->AddViewOnTop(UIView::MP_Char, HIDE_PREVIOUS);
    WaitForPictures();
}

// Works in the same order as OpenCharacter, but Init also takes the type of match and the outfit.
void OpenOutfits(MPType type, const std::string& cID, const std::string& sID) {
    UIController_MP::Instance->s_lastSelectedChar = cID;
    MPComponent_Skin::Instance->Init(type, cID, sID);
    UIController::Instance->AddViewOnTop(UIView::MP_Skin, HIDE_PREVIOUS);
    WaitForPictures();
}

// Begins a match and waits until the countdown is over and the computer opponents have made some moves.
void StartMatch() {
    // 720 frames, which are 12 seconds at 60 frames a second.
    constexpr int FRAMES = 60 * 12;
    TableMatch::Begin({"c1", "c6", "c7", "c8"}, 1);
    Pace::Frames(FRAMES);
    WaitForPictures();
}

}  // namespace

const std::vector<Scenario>& CharacterScenarios() {
    // Built at the first call and kept, so the returned reference stays valid. Building it runs
    // none of the steps.
    static const std::vector<Scenario> scenarios = {
        {"Game_mp", "four boards", {OpenMultiplayer, StartMatch}},
        {"MP_Char",
         "first visit",
         {OpenMultiplayer, SkipIntroductions, [] { Preferences::Delete("tut_mp_char_done"); },
          [] { SetCharacter("c1", 1, 0, 3); }, [] { OpenCharacter("c1"); }}},
        {"MP_Char",
         "level up",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c3", 2, 90000, 2); }, [] { OpenCharacter("c3"); }}},
        {"MP_Char",
         "tired",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c1", 3, 0, 0); }, [] { OpenCharacter("c1"); }}},
        {"MP_Char", "not owned", {OpenMultiplayer, SkipIntroductions, [] { OpenCharacter("c8"); }}},
        {"MP_Char",
         "what a skill does",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c3", 2, 90000, 2); }, [] { OpenCharacter("c3"); },
          [] { MPComponent_Char::Instance->l_skill[2]->ShowInfo(0); }}},
        {"Webview",
         "film of a skill",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c4", 1, 0, 3); }, [] { OpenCharacter("c4"); },
          [] { MPComponent_Char::Instance->l_skill[3]->ShowDemo(0); }, WaitForPictures, WaitForPictures,
          WaitForPictures}},
        {"MP_Skin",
         "usual clothes",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c7", 3, 0, 3); },
          [] { OpenOutfits(MPType::Public, "c7", "s7_1"); }}},
        {"MP_Skin",
         "clothes to buy",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c7", 3, 0, 1); },
          [] { OpenOutfits(MPType::Host, "c7", "s7_2"); }}},
        {"MP_Skin",
         "tired in his clothes",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c1", 1, 0, 0); },
          [] { OpenOutfits(MPType::Public, "c1", "s1_1"); }}},
        {"MP_Skin",
         "clothes of a stranger",
         {OpenMultiplayer, SkipIntroductions, [] { OpenOutfits(MPType::Public, "c4", "s4_2"); }}},
        {"MP_Skin",
         "lesson about clothes",
         {OpenMultiplayer, SkipIntroductions, [] { Preferences::Delete("tut_mp_skin_done"); },
          [] { SetCharacter("c2", 1, 0, 3); }, [] { OpenOutfits(MPType::Public, "c2", "s2_1"); }}},
        {"Popup_MP",
         "clothes for videos",
         {OpenMultiplayer, SkipIntroductions, [] { SetCharacter("c7", 3, 0, 3); },
          [] { OpenOutfits(MPType::Public, "c7", "s7_2"); },
          [] {
              // Passed for both callbacks of the popup, so either one removes the top view. It
              // captures nothing, so it can still be called after this step has returned.
              const auto close = [] { UIController::Instance->RemoveViewOnTop(); };
              PopupManager::Instance->NewSADPopup(3, close, close);
              WaitForPictures();
          }}},
    };
    return scenarios;
}
