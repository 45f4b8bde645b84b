#pragma once

#include "engine/scene/Component.h"
#include "game/debug/galleries/RelayRoom.h"
#include "game/match/rooms/MatchMessenger.h"
#include "game/records/PlayerState.h"

// Runs a match without screens, for trials. Seats are given, and the host starts when all human players are present.
// Created by the driver's command "match".
class RelayMatch : public Component {
public:
    struct Options {
        std::string socket;  // path of the relay's socket
        std::string self;    // the local player's ID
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
    void HandOver(const std::string& uID);
    void Leave(const std::string& uID);

    std::unique_ptr<RelayRoom> m_room;
    std::unique_ptr<MatchMessenger> m_messenger;
};
