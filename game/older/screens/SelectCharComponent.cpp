/*
 * Runs the character selection. Showing the screen fills the row of buttons and the seats from the
 * match, then subscribes to player updates. A click goes through Choose and a change by another
 * player through UpdatePlayers; both end in Select, which draws one seat. d_ID2cID remembers the
 * character shown for each player, so that UpdatePlayers redraws only seats that differ. OnFrame
 * drives the countdown by comparing the seconds left with i_cd.
 */
#include "game/older/screens/SelectCharComponent.h"

#include "engine/data/Format.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameUtils.h"
#include "game/model/sound/AudioSet.h"
#include "game/older/screens/OlderCharacters.h"
#include "game/older/screens/ScenePart.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/session/GameController.h"

#include <cmath>

REGISTER_COMPONENT(SelectCharComponent);

namespace {

GC::GC_Multiplayer& Match() { return *GameController::Instance->gc_multiplayer; }

// The match starts 5 seconds after the selection has ended.
int SecondsLeft() {
    // Rounded up, so a wait of 12.3 seconds gives ceil(7.3) = 8, and a wait of 5 or less gives 0
    // instead of a negative number.
    constexpr float BEFORE_START = 5;
    const float wait = GameController::Instance->gc_time.f_time_wait;
    return std::max(0, static_cast<int>(std::ceil(wait - BEFORE_START)));
}

std::string FirstLetter(const std::string& name) {
    // Length in bytes, moved past one whole UTF-8 character, so that a letter of several bytes
    // isn't cut apart. An empty name stays empty.
    size_t end = 0;
    if (!name.empty()) Utf8::Next(name, end);
    return name.substr(0, end);
}

}  // namespace

void SelectCharComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(l_btns, PART);
    FIELD(l_selected, PART);
    FIELD(l_tex, PART);
    FIELD(l_scale, PART);
    FIELD(l_chars, PART);
    FIELD(l_char_colors, PART);
    FIELD(l_twns, PART);
    FIELD(l_initials, PART);
    FIELD(lbl_desc, PART);
    FIELD(spr_color, PART);
    FIELD(lbl_timer, PART);
    FIELD(anim_cd, PART);
    FIELD(i_cd);
}

void SelectCharComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    for (size_t i = 0; i < l_btns.size(); ++i) {
        // The index is captured by value because the callback outlives the loop.
        l_btns[i]->SetCallback([this, i] { Choose(i); });
        OlderCharacters::ShowPortrait(*l_tex[i], OlderCharacters::IDOf(i));
    }
    // Comes before subscribing, because UpdatePlayers compares the players with the entries that
    // this puts into d_ID2cID.
    ShowSeats();
    GC::GC_Multiplayer::OnSyncMetaData.Add(this, &SelectCharComponent::UpdatePlayers);
    // Matches the animation started below, so that OnFrame doesn't play it again for the same
    // second.
    i_cd = SecondsLeft();
    anim_cd->Play("Countdown");
    m_keys.Refill({l_btns.begin(), l_btns.end()}, KeyboardMatrix::Horizontal());
}

void SelectCharComponent::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    GC::GC_Multiplayer::OnSyncMetaData.Remove(this);
}

void SelectCharComponent::OnDestroy() {
    // Covers a screen that is destroyed without being hidden first; the event must not keep a
    // handler of a dead object.
    GC::GC_Multiplayer::OnSyncMetaData.Remove(this);
    GenericMenuViewComponent::OnDestroy();
}

void SelectCharComponent::ShowSeats() {
    constexpr int OWN_DEPTH = -20, OTHER_DEPTH = -10;
    constexpr float OTHER_SCALE = 0.7f;
    const GC::GC_Multiplayer& match = Match();
    const int players = static_cast<int>(match.l_players.size());
    for (int seat = 1; seat <= static_cast<int>(l_chars.size()); ++seat) {
        // Seats count from 1, the lists from 0.
        const auto k = static_cast<size_t>(seat - 1);
        const bool isOwn = seat == match.i_selfIndex();
        l_char_colors[k]->SetBlendColour(GameUtils::PlayerIndexToColor(seat));
        l_char_colors[k]->Object().SetActive(seat <= players);
        l_chars[k]->SetDepth(isOwn ? OWN_DEPTH : OTHER_DEPTH);
        l_chars[k]->Object().SetActive(seat <= players);
        l_scale[k]->SetLocalScale(isOwn ? 1 : OTHER_SCALE);
    }
    if (match.i_selfIndex() > 0) spr_color->SetColour(GameUtils::PlayerIndexToColor(match.i_selfIndex()));
    d_ID2cID.clear();
    for (const auto& player : match.l_players) {
        d_ID2cID[player->s_uID] = player->s_cID;
        Select(match.IsSelf(player->s_uID), player->i_index, player->s_cID, false);
    }
}

void SelectCharComponent::Choose(size_t slot) {
    const GC::GC_Multiplayer& match = Match();
    if (!match.selfPlayer()) return;
    const std::string cID = OlderCharacters::IDOf(slot);
    // Kept on this device only. UpdatePlayers skips the own player, so a sync doesn't bring back
    // the earlier character.
    d_ID2cID[match.s_selfID] = cID;
    Select(true, match.i_selfIndex(), cID, true);
}

void SelectCharComponent::Select(bool isOwn, int seat, const std::string& cID, bool animated) {
    if (isOwn) {
        for (size_t i = 0; i < l_selected.size(); ++i) l_selected[i]->SetActive(OlderCharacters::IDOf(i) == cID);
        lbl_desc->SetText(OlderCharacters::Describe(cID));
    }
    // Checked only after the row and the description, so the own choice is still marked there when
    // the seat has no place in the lists.
    if (seat < 1 || static_cast<size_t>(seat) > l_chars.size()) return;
    const auto k = static_cast<size_t>(seat - 1);
    if (animated) {
        l_twns[k]->ResetToBeginning();
        l_twns[k]->PlayForward();
    }
    OlderCharacters::ShowPortrait(*l_chars[k], cID);
    // Without a picture, the player's initial is shown on the round plate.
    const std::string outline = OlderCharacters::IsKnown(cID) ? cID : OlderCharacters::IDOf(0);
    // An unknown character borrows the outline of the first one, tinted in the seat's colour by
    // ShowSeats.
    OlderCharacters::ShowPortrait(*l_char_colors[k], outline);
    const PlayerState* player = Match().GetPlayerByIndex(seat);
    const bool needsInitial = !OlderCharacters::IsKnown(cID) && player;
    // Also set for known characters, because the empty text clears an initial left from an earlier
    // choice.
    l_initials[k]->SetText(needsInitial ? FirstLetter(PlayerLook::DisplayName(*player)) : "");
}

void SelectCharComponent::UpdatePlayers() {
    const GC::GC_Multiplayer& match = Match();
    for (const auto& player : match.l_players) {
        if (match.IsSelf(player->s_uID)) continue;
        const auto known = d_ID2cID.find(player->s_uID);
        if (known == d_ID2cID.end()) return;
        if (known->second == player->s_cID) continue;
        known->second = player->s_cID;
        Select(false, player->i_index, player->s_cID, true);
    }
}

void SelectCharComponent::OnFrame() {
    constexpr int TICKING_SECONDS = 5, MAX_SHOWN_SECONDS = 20;
    GenericMenuViewComponent::OnFrame();
    if (!isShowing() || !GameController::Instance) return;
    const int left = SecondsLeft();
    // Acts once per change of the whole second, not once per frame. The sound plays for 5 down to
    // 0, the animation only down to 1.
    if (left != i_cd) {
        i_cd = left;
        if (left > 0) anim_cd->Play("Countdown");
        if (left <= TICKING_SECONDS) AudioSet::playSFX("countdown");
    }
    lbl_timer->SetText(left > MAX_SHOWN_SECONDS ? "" : std::to_string(left));
}
