#pragma once

#include "engine/scene/Component.h"
#include "game/debug/galleries/RelayRoom.h"
#include "game/match/rooms/MatchMessenger.h"
#include "game/records/PlayerState.h"

// Takes the session of a scene through a match without any screen, for trials. Seats are given, and the host begins as
// soon as all people are there. Who comes back gets the host's snapshot. The driver's command "match" makes it.
class RelayMatch : public Component {
public:
    struct Options {
        std::string socket;  // the relay's
        std::string self;    // the own user ID
        bool isPrivate = false;
        std::vector<PlayerState> players;

        void Bind(Binder& binder);
    };
    void Join(const Options& options);
    void OnFrame() override;
    void OnDestroy() override;

    bool IsHost() const { return m_room && m_room->IsHost(); }

private:
    void Start(double time);
    void StartAsHost();
    void Return(const std::string& uID);
    void Leave(const std::string& uID);

    std::unique_ptr<RelayRoom> m_room;
    std::unique_ptr<MatchMessenger> m_messenger;
};
