#pragma once

#include "game/records/MatchMessages.h"
#include "game/records/RejoinMessage.h"
#include "game/rules/GhostData.h"

// The messages between the players of a match. Players are user IDs here and seats in the transmitted form.
// MessageCodes.h converts between both.

struct NetMessage_SYNC {
    GhostData ghostData;
};

struct NetMessage_SKILL {
    std::string uID;  // who used it
    std::string ID;   // see Skill
    int lvl = 1;
    std::vector<int> players;  // affected seats, or other data of the skill
};

struct NetMessage_SRV_CHAR {
    std::string uID, cID;
};

struct NetMessage_SRV_FINISH {
    std::string ID;
    bool b_win = false;
    float f_time = 0;
};

struct NetMessage_SRV_START {
    float time = 0;  // by the room's clock
};

// An object passed from a cell of one board to a cell of another.
struct NetMessage_SRV_PASS {
    float time = 0;  // the sender's match time
    int i_from = 0, i_to = 0;
    int x_from = 0, y_from = 0;
    int x_to = 0, y_to = 0;
};

struct NetMessage_SRV_PASS_STONE : NetMessage_SRV_PASS {
    int level = 0;  // strength
    int belong = 0;
    IndicatorType type = IndicatorType::Stone;  // or Blackhole
};

struct NetMessage_SRV_PASS_BOMB : NetMessage_SRV_PASS {
    float bomb_timer = 0;  // elapsed seconds of its timer
    int i_bID = 0;
    bool b_new = false;
};

struct NetMessage_SRV_PASS_FLASK : NetMessage_SRV_PASS {
    int i_type = 0;   // 0 to 2: A, B, C
    int i_stype = 0;  // 0 to 3
};

// --- Sent as JSON, like NetMessage_SRV_REJOIN

struct NetMessage_MSG {
    std::string chat;
    std::optional<std::vector<GhostIDSync_Serialized>> host_ghost_syncs;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(chat);
        FIELD(host_ghost_syncs);
    }
};
