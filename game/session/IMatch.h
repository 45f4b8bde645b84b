#pragma once

#include "game/rules/SessionTypes.h"

#include <memory>
#include <string>
#include <vector>

class GameController;
struct CreateEvent;
struct CreateEventInfo;
struct GhostPlayer;
struct MoveArg;
struct NetMessage_SRV_REJOIN;
struct PlayerState;

namespace GC {
class Abs_;
}

// The interface between a session and its match. Every session has one, even outside matches. The parts of the match
// know the session; the session knows only this interface.
class IMatch {
public:
    // Creates the match of a session; set by the implementation.
    static inline std::unique_ptr<IMatch> (*Make)(GameController&) = nullptr;

    virtual ~IMatch() = default;
    virtual std::vector<GC::Abs_*> Parts() const = 0;  // in the order of initialisation and updates

    // --- players
    virtual const std::string& SelfID() const = 0;
    virtual const PlayerState* Self() const = 0;  // null outside a match
    virtual GhostPlayer* FindPlayer(const std::string& uID) const = 0;
    virtual std::string PlayerIDs() const = 0;
    virtual int SeatOf(const std::string& uID) const = 0;

    // --- time
    virtual double Clock() const = 0;          // the room's, in seconds
    virtual bool IsOver() const = 0;           // all players have finished
    virtual bool HasRemoteBoards() const = 0;  // another client controls one of its boards

    // --- start and end
    virtual std::string Room() const = 0;  // the last room
    virtual void Play(double time, bool restart, const std::string& roomID) = 0;
    virtual void Rejoin(const std::string& roomID, const NetMessage_SRV_REJOIN& msg) = 0;
    virtual void Forfeit() = 0;
    virtual void d_Finish(bool onlyOpponents) = 0;  // for developers: all players controlled by this client lose

    // --- the player's own board
    virtual bool ReversesSwipes() const = 0;                          // reversed by another player's skill
    virtual void SnapshotBoard() = 0;                                 // takes a snapshot before a change
    virtual void AddTile(std::vector<CreateEventInfo>& creates) = 0;  // after a slide
    virtual void AfterSlide(MoveDirection direction, MoveArg& mvArg) = 0;
    virtual void AfterMove(const MoveArg& mvArg) = 0;  // called after the local listeners
    virtual void SendCreates(const CreateEvent& event, bool totalSync) = 0;
};
