#include "game/screens/matches/MatchHints.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/model/shell/ResourceController.h"
#include "game/records/Chars.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MatchHints);

namespace {

// The trick that takes away a character's buildings of level 7. Ysolde's stay.
std::string FindTopBuildingTrick(const std::string& cID) {
    if (cID == Chars::ysolde) return {};
    return "skill_" + cID + (cID == Chars::mirelle ? "_2" : "_1");
}

}  // namespace

void MatchHints::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_hint);
    FIELD(lbl_text);
    FIELD(go_time);
    FIELD(go_stone);
    FIELD(go_bomb);
    FIELD(go_player);
    FIELD(tex_player);
    FIELD(go_trick);
    FIELD(lbl_trickName);
    FIELD(lbl_trickText);
    FIELD(tex_trick);
}

bool MatchHints::MarkShown(const std::string& hint) {
    const std::string key = "told_" + hint;
    if (Preferences::Has(key)) return false;
    Preferences::SetInt(key, 1);
    return true;
}

void MatchHints::OnCreate() {
    Listen(GameController::OnCreate, &MatchHints::_OnCreate);
    Listen(GC::GC_Character::OnBeginSkill, &MatchHints::_OnBeginSkill);
    Listen(GC::GC_Skill::OnUseSkill, &MatchHints::_OnUseSkill);
    Listen(GC::GC_Multiplayer::OnReceiveSkill, &MatchHints::_OnReceiveSkill);
}

void MatchHints::HideAll() {
    f_secondsLeft = f_trickSecondsLeft = 0;
    go_hint->SetActive(false);
    go_trick->SetActive(false);
}

void MatchHints::OnFrame() {
    constexpr float BEFORE_THE_FIRST_STONE = 10;
    if (!IsOwnGameRunning()) return HideAll();
    if (IsCovered()) return;  // the time to read a hint doesn't pass
    if (f_trickSecondsLeft > 0) {
        f_trickSecondsLeft -= Clock::FrameTime();
        if (f_trickSecondsLeft > 0) return;
        go_trick->SetActive(false);
        go_hint->SetActive(f_secondsLeft > 0);
    }
    if (f_secondsLeft > 0) {
        f_secondsLeft -= Clock::FrameTime();
        if (f_secondsLeft <= 0) go_hint->SetActive(false);
        return;
    }
    if (!CanShowHint()) return;
    const GameController& session = *GameController::Instance;
    const float time = session.gc_time.f_time;
    if (time > 1) Explain("mp_hint_time", go_time);
    const TileMap& board = session.gc_tileMap.self_tileMap;
    if (board.HasLevel(Tile::LEVEL_BOMB))
        Explain("mp_hint_bomb", go_bomb);  // before the stone, because it explodes soon
    if (board.HasStone()) Explain("mp_hint_stone", go_stone);
    if (time > DebugSettings::Instance().f_surv_drop_start - BEFORE_THE_FIRST_STONE) Explain("mp_hint_bar", go_stone);
}

bool MatchHints::IsOwnGameRunning() {
    const GameController* session = GameController::Instance.Get();
    const PlayerState* self = session && session->gc_multiplayer ? session->gc_multiplayer->selfPlayer() : nullptr;
    return self && !self->b_finished && session->gc_time.b_time_mp_started;
}

// By a question, such as whether to leave the match.
bool MatchHints::IsCovered() {
    return UIController::Instance && UIController::Instance->ScreenOnTop() != UIView::Game_mp;
}

// One at a time.
bool MatchHints::CanShowHint() const {
    return IsOwnGameRunning() && !IsCovered() && f_secondsLeft <= 0 && f_trickSecondsLeft <= 0;
}

// Raised for tiles that weren't created by a move. If one is a building, the player has waited too long.
void MatchHints::_OnCreate(const CreateEvent& event) {
    const bool hasBuilding = std::ranges::any_of(event.l_creates, [](const auto& tile) { return tile.level > 0; });
    if (hasBuilding) Explain("mp_hint_idle", go_time);
}

void MatchHints::_OnBeginSkill(std::string uID, std::string cID) {
    constexpr float SECONDS = 10;  // for the longest sentence
    const GC::GC_Multiplayer& match = *GameController::Instance->gc_multiplayer;
    const std::string trick = FindTopBuildingTrick(cID);
    if (!match.IsSelf(uID) || trick.empty() || !MarkShown("mp_hint_" + trick)) return;
    f_trickSecondsLeft = SECONDS;
    lbl_trickName->SetText(Texts::Get(trick));
    lbl_trickText->SetText(Texts::Get(trick + "_desc"));
    tex_trick->SetTexture(ResourceController::Instance->GetCharCircleIcon(cID, match.selfPlayer()->s_sID));
    go_hint->SetActive(false);
    go_trick->SetActive(true);
}

void MatchHints::_OnUseSkill(std::string uID, std::string, int, std::vector<int>) { ExplainSkill(uID); }

void MatchHints::_OnReceiveSkill(std::string uID, const NetMessage_SKILL& /*message*/) { ExplainSkill(uID); }

void MatchHints::ExplainSkill(const std::string& uID) {
    if (!CanShowHint()) return;
    const GC::GC_Multiplayer& match = *GameController::Instance->gc_multiplayer;
    const PlayerState* player = match.IsSelf(uID) ? nullptr : match.GetPlayerByID(uID);
    if (!player || !MarkShown("mp_hint_trick_" + player->s_cID)) return;
    tex_player->SetTexture(ResourceController::Instance->GetCharCircleIcon(player->s_cID, player->s_sID));
    Show(Format::Text(Texts::Get("mp_hint_trick"), Texts::Get("skill_" + player->s_cID + "_1")), go_player);
}

void MatchHints::Explain(const char* hint, const Ref<SceneObject>& picture) {
    if (CanShowHint() && MarkShown(hint)) Show(Texts::Get(hint), picture);
}

void MatchHints::Show(const std::string& text, const Ref<SceneObject>& picture) {
    constexpr float SECONDS = 7;
    f_secondsLeft = SECONDS;
    lbl_text->SetText(text);
    for (const auto& each : {go_time, go_stone, go_bomb, go_player}) each->SetActive(each == picture);
    go_hint->SetActive(true);
}
