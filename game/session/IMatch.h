#pragma once

#include "game/rules/SessionTypes.h"

#include <memory>
#include <string>
#include <vector>

class GameController;
struct CreateEvent;
struct GhostPlayer;
struct MoveArg;
struct NetMessage_SRV_REJOIN;
struct PlayerState;

namespace GC {
class Abs_;
}

// What a match adds to a session: boards of others, and what goes from one to the other. Each session has one,
// though nobody may play in it. Its parts know the session; the session knows only this.
class IMatch {
public:
    // Makes the match of a session, with its parts; the parts' own side sets it.
    static inline std::unique_ptr<IMatch> (*Make)(GameController&) = nullptr;

    virtual ~IMatch() = default;
    virtual std::vector<GC::Abs_*> Parts() const = 0;  // in the order in which they are made ready and updated

    // --- who plays
    virtual const std::string& SelfID() const = 0;
    virtual const PlayerState* Self() const = 0;  // or none
    virtual GhostPlayer* FindPlayer(const std::string& uID) const = 0;
    virtual std::string PlayerIDs() const = 0;
    virtual int SeatOf(const std::string& uID) const = 0;

    // --- its time
    virtual double Clock() const = 0;        // the room's, in seconds
    virtual bool IsOver() const = 0;         // everybody has finished
    virtual bool RunsElsewhere() const = 0;  // another client decides for one of its boards

    // --- from start to end
    virtual std::string Room() const = 0;  // joined last
    virtual void Play(double time, bool restart, const std::string& roomID) = 0;
    virtual void Rejoin(const std::string& roomID, const NetMessage_SRV_REJOIN& msg) = 0;
    virtual void Forfeit() = 0;
    virtual void d_Finish(bool onlyOpponents) = 0;  // for developers: whoever this client runs has lost

    // --- the own board
    virtual bool TurnsSwipes() const = 0;  // somebody's skill does
    virtual void StageBoard() = 0;         // as it is before a change
    virtual void AfterSlide(MoveDirection direction, MoveArg& mvArg) = 0;
    virtual void AfterMove(const MoveArg& mvArg) = 0;  // once the own listeners have heard of it
    virtual void TellCreates(const CreateEvent& event, bool totalSync) = 0;
};
