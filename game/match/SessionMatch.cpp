#include "engine/base/Log.h"
#include "game/match/GC_AI.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Ghost.h"
#include "game/match/GC_GhostWriter.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/records/Skill.h"
#include "game/rules/Messages.h"
#include "game/session/GameController.h"
#include "game/session/IMatch.h"

namespace {

// Creates the parts of a match and connects them to the session's moves.
class SessionMatch : public IMatch {
public:
    explicit SessionMatch(GameController& session) : gc(session) {
        gc.gc_ghost = std::make_shared<GC::GC_Ghost>(gc);
        gc.gc_ghostWriter = std::make_shared<GC::GC_GhostWriter>(gc);
        gc.gc_multiplayer = std::make_shared<GC::GC_Multiplayer>(gc);
        gc.gc_skill = std::make_shared<GC::GC_Skill>(gc);
        gc.gc_surv = std::make_shared<GC::GC_Survival>(gc);
        gc.gc_char = std::make_shared<GC::GC_Character>(gc);
        gc.gc_ai = std::make_shared<GC::GC_AI>(gc);
    }

    std::vector<GC::Abs_*> Parts() const override {
        return {gc.gc_ghost.get(), gc.gc_ghostWriter.get(), gc.gc_multiplayer.get(), gc.gc_skill.get(),
                gc.gc_surv.get(),  gc.gc_char.get(),        gc.gc_ai.get()};
    }

    // --- players

    const std::string& SelfID() const override { return gc.gc_multiplayer->s_selfID; }
    const PlayerState* Self() const override { return gc.gc_multiplayer->selfPlayer(); }
    GhostPlayer* FindPlayer(const std::string& uID) const override { return gc.gc_ghost->GetPlayer(uID); }

    std::string PlayerIDs() const override {
        std::string ids;
        for (const auto& [id, player] : gc.gc_ghost->d_players) ids += (ids.empty() ? "" : "|") + id;
        return ids;
    }

    int SeatOf(const std::string& uID) const override {
        const PlayerState* player = gc.gc_multiplayer->GetPlayerByID(uID);
        return player ? player->i_index : 0;
    }

    // --- time

    double Clock() const override { return gc.gc_multiplayer->Clock(); }
    bool IsOver() const override { return gc.gc_multiplayer->b_finished; }

    bool HasRemoteBoards() const override {
        const GC::GC_Multiplayer& match = *gc.gc_multiplayer;
        return match.GetAuthoritativePlayerIDs().size() < match.l_players.size();
    }

    // --- start and end

    std::string Room() const override {
        const auto& name = GC::GC_Multiplayer::a_lastRoom;
        return name ? name() : std::string();
    }

    void Play(double time, bool restart, const std::string& roomID) override {
        const PlayerState* self = Self();
        if (!Ensure(self != nullptr, "gc_multiplayer.selfPlayer is null")) return;
        gc.SetGameMode(GameMode::Survival);
        gc.gc_multiplayer->Start(time, roomID);
        gc.ChangeState(GameState::Playing);
        gc.gc_save.ResetMPProgress();
        gc.gc_stack.Init();
        gc.gc_input.Clear();

        gc.gc_tileMap.Init();
        gc.gc_tileMap.SetSize(gc.gc_tileMap.self_tileMap, self->s_cID);
        SnapshotBoard();
        CreateEvent event;
        gc.AddFirstTiles(event.l_creates);
        restart ? GameController::OnGameStart_RestartSurv() : GameController::OnGameStart_New();
        GameController::OnCreate(event);
        SendCreates(event, true);
        gc.gc_ai->Start_Survival();
        gc.gc_skill->Reset();
    }

    // Computer players continue on their current boards. A player who returns after seeing their own result keeps
    // looking at it until the next match.
    void Rejoin(const std::string& roomID, const NetMessage_SRV_REJOIN& msg) override {
        if (!Ensure(msg.room.has_value(), "session: no match to come back to")) return;
        GC::GC_Multiplayer& match = *gc.gc_multiplayer;
        gc.SetGameMode(GameMode::Survival);
        match.Rejoin(msg);
        const bool looksOn = match.HasSeenEnd() && Self() && Self()->b_finished;
        gc.ChangeState(looksOn ? GameState::GameOver_MP : GameState::Playing);
        match.Start(msg.room->f_startTime, roomID);
        match.UpdatePlayerList(msg.l_players, true);
        gc.gc_surv->SyncTimers();
        gc.gc_skill->Reset();
        if (!looksOn) GameController::OnGameStart_Rejoin();
        match.FinishRejoin(looksOn);
    }

    void Forfeit() override { gc.gc_multiplayer->SendForfeit(SelfID()); }

    void d_Finish(bool onlyOpponents) override {
        GC::GC_Multiplayer& match = *gc.gc_multiplayer;
        // A copy, because each call changes the list.
        const std::vector<std::string> players =
            onlyOpponents ? match.GetAuthoritativeAIIDs() : match.GetAuthoritativePlayerIDs();
        for (const std::string& id : players) {
            const PlayerState* player = match.GetPlayerByID(id);
            if (player && !player->b_finished) match.SendFinish(id, false);
        }
    }

    // --- the player's own board

    bool ReversesSwipes() const override { return gc.gc_skill->IsSkillActive(Skill::quiller); }
    void SnapshotBoard() override { gc.gc_ghostWriter->WriteToSync(SelfID()); }

    void AddTile(std::vector<CreateEventInfo>& creates) override { gc.gc_surv->AddTile(SelfID(), creates); }

    // Send the move before anything that it triggers.
    void AfterSlide(MoveDirection direction, MoveArg& mvArg) override {
        TileMap& board = gc.gc_tileMap.self_tileMap;
        TileInstances& tiles = gc.gc_tileMap.d_self_tileInstances;
        gc.gc_multiplayer->BeginMove();
        gc.gc_surv->UpdateStoneFromMerges(board, tiles, mvArg, SelfID());
        gc.gc_char->UpdateMerges(board, tiles, mvArg, SelfID());
        if (gc.IsMultiplayer()) PublishMove(direction, mvArg);
        gc.gc_char->UpdateMergesAfter(board, tiles, mvArg, SelfID());
    }

    void AfterMove(const MoveArg& mvArg) override {
        gc.gc_multiplayer->EndMove();
        gc.gc_skill->UpdateMergesQuiller(mvArg, SelfID());
    }

    void SendCreates(const CreateEvent& event, bool totalSync) override {
        GhostEvent change;
        change.cr = event;
        Publish(std::move(change), totalSync);
    }

private:
    void PublishMove(MoveDirection direction, const MoveArg& mvArg) {
        GhostEvent change;
        change.mv = GhostEvent::_mv{direction};
        change.cr = CreateEvent{mvArg._creates};
        Publish(std::move(change), false);
    }

    void Publish(GhostEvent change, bool totalSync) {
        gc.gc_ghostWriter->WriteToEvent(std::move(change), SelfID());
        gc.gc_ghostWriter->FinishWrite(totalSync, SelfID());
    }

    GameController& gc;
};

[[maybe_unused]] const bool b_isKnown = (
    IMatch::Make = [](GameController& session) -> std::unique_ptr<IMatch> {
        return std::make_unique<SessionMatch>(session);
    },
    true);

}  // namespace
