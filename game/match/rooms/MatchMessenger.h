#pragma once

#include "engine/base/Tracked.h"
#include "game/match/rooms/IMatchRoom.h"
#include "game/rules/MessageCodes.h"

class GameController;
namespace GC {
class GC_Multiplayer;
}

// Connects a match with its room: sends the match's messages, and validates incoming ones before passing them on. Other
// clients aren't trusted: an invalid message, or one about a board that its sender doesn't control, is logged and
// ignored.
class MatchMessenger {
public:
    MatchMessenger(GameController& session, IMatchRoom& room);
    ~MatchMessenger();
    MatchMessenger(const MatchMessenger&) = delete;
    MatchMessenger& operator=(const MatchMessenger&) = delete;

    // --- Callbacks for the code that connects the session. Missing ones are skipped.
    std::function<void(double)> a_start, a_restart;  // commands of the host, with a time on the room's clock
    std::function<void()> a_wrongTime;               // the host's start time is impossible: there can't be a match
    std::function<void(const NetMessage_SRV_REJOIN&)> a_rejoin;
    std::function<void(const std::string&)> a_chat;
    std::function<void(const std::string& uID)> a_vote;    // for a rematch
    std::function<void(const NetMessage_SKILL&)> a_skill;  // before it is applied
    std::function<void()> a_selfChanged;                   // the local player's record must be published
    bool b_isLocal = false;                                // the match continues without its room

    void AddCallbacks();  // sets the callbacks of the match
    void RemoveCallbacks();

    void SendStart(const std::string& uID, const NetMessage_SRV_START& message);
    void SendRestart(const NetMessage_SRV_START& message);
    void SendRejoin(const std::string& uID, const NetMessage_SRV_REJOIN& message);
    void SendVote();

    // Handles an event from the room.
    void Receive(uint8_t code, const MatchPayload& payload, const std::string& sender);

private:
    using Problem = MessageCodes::Problem;
    struct Event {
        const MatchPayload& m_payload;
        const std::string& s_sender;
    };

    void Send(NetMessageType type, const MatchPayload& payload, const char* what);
    Problem Dispatch(NetMessageType type, const Event& event);
    Problem ReceiveText(const Event& event);
    Problem ReceiveBoard(const Event& event);
    Problem ReceiveSkill(const Event& event);
    Problem ReceiveFinish(const Event& event);
    Problem ReceiveStart(const Event& event, const std::function<void(double)>& start);
    Problem ReceiveRestart(const Event& event);
    Problem ReceiveRejoin(const Event& event);
    Problem ReceiveVote(const Event& event);
    template <class Message>
    Problem ReceivePass(const Event& event, void (GC::GC_Multiplayer::*take)(const Message&));

    Problem CheckStart(double time, double earliest) const;
    bool IsHost(const std::string& uID) const { return uID == m_room.HostID(); }
    bool IsOutOfReach(const std::string& uID) const;
    bool RunsBoardOf(const std::string& sender, const std::string& uID) const;
    bool HasCell(const std::string& uID, int x, int y) const;
    bool FitsBoard(const std::string& uID, const GhostData& data) const;

    Ref<GameController> m_session;
    IMatchRoom& m_room;
    GC::GC_Multiplayer& m_match;
    MessageCodes m_codes;
    int i_refused = 0;  // messages
};
