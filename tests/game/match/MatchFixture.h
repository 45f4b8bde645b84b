#pragma once

#include "game/match/GC_AI.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/rules/Messages.h"
#include "tests/game/session/SessionFixture.h"

// Players p1 to p4 in seats 1 to 4; p1 is the local one. Records all outgoing messages in order.
class MatchFixture : public SessionFixture {
protected:
    // Begins a match and skips the countdown.
    void Begin(const std::vector<const char*>& characters = {"c5", "c5", "c5", "c5"}, int level = 1) {
        Match().Reset(true);
        Game().StartMultiplayer();
        GC::GC_Multiplayer& match = Match();
        match.s_selfID = "p1" + s_idTail;
        match.a_isHost = [this] { return b_isHost; };
        for (size_t i = 0; i < characters.size(); ++i) {
            PlayerState player;
            player.s_uID = "p" + std::to_string(i + 1) + s_idTail;
            player.s_cID = characters[i];
            player.i_cLvl = level;
            match.AddPlayer(player, static_cast<int>(i) + 1);
        }
        match.OnSendGhostData = [this](const NetMessage_SYNC& message) {
            s_sent += "board" + std::to_string(message.ghostData.index) + ' ';
            l_sentBoards.push_back(message.ghostData);
        };
        match.OnSendSkill = [this](const NetMessage_SKILL& message) { s_sent += message.ID + ' '; };
        match.OnSendPassStone = [this](const NetMessage_SRV_PASS_STONE& message) {
            s_sent += fmt::format("stone{}:{}>{} ", message.level, message.i_from, message.i_to);
        };
        match.OnSendPassBomb = [this](const NetMessage_SRV_PASS_BOMB& message) {
            s_sent += fmt::format("bomb{}:{}>{} ", message.i_bID, message.i_from, message.i_to);
        };
        match.OnSendPassFlask = [this](const NetMessage_SRV_PASS_FLASK& message) {
            s_sent += fmt::format("flask:{}>{} ", message.i_from, message.i_to);
        };
        match.OnSendFinish = [this](const NetMessage_SRV_FINISH& message) {
            s_sent += message.ID + (message.b_win ? "won " : "out ");
        };
        Game().Play_Survival(Match().Clock() - 6, {}, false, "room");
        Frames(1);
        TakeSent();
    }
    std::string TakeSent() { return std::exchange(s_sent, ""); }

    static GC::GC_Multiplayer& Match() { return *Game().gc_multiplayer; }
    static GC::GC_Survival& Survival() { return *Game().gc_surv; }
    static PlayerState& Seat(int seat) { return *Match().GetPlayerByIndex(seat); }
    static TileMap& BoardOf(const std::string& uID) { return *Game().gc_tileMap.TileMapOf(uID); }
    static void SetBoard(const std::string& uID, const std::string& rows) {
        std::string error;
        ASSERT_TRUE(BoardText::Read(rows, BoardOf(uID), *Game().gc_tileMap.TileInstanceOf(uID), error)) << error;
    }
    static void SetTime(float seconds) { Game().gc_time.f_time = seconds; }
    // Disables the penalty for inactive players.
    static void DisableIdlePenalty() {
        for (const GC::GC_Multiplayer::Player& player : Match().l_players) player->f_idleTimer = -1000;
    }
    static int Count(const TileMap& tileMap, int level) {
        int count = 0;
        for (const auto& column : tileMap.ll_tiles) {
            count += static_cast<int>(std::ranges::count(column, level, &Tile::level));
        }
        return count;
    }

    bool b_isHost = true;
    std::string s_idTail;  // appended to the ids, to test long ones
    std::vector<GhostData> l_sentBoards;

private:
    std::string s_sent;
};
