#pragma once

#include "engine/net/Errand.h"

#include <span>

// All that this game ever asks of another machine, what for, and when it may go: with what the player does right now,
// with what he agreed to, never otherwise. The README's table "What leaves the game" has a row for each.
//
// Whoever sends something names its errand, and nobody asks for consent himself: the network does, when a request
// begins and while it is under way. A new one gets its rule here.
namespace Errands {

// --- what the player does right now
extern const Errand MATCHES;  // rooms, the account with characters and coins, and what both lead to
extern const Errand COMMENT;  // he wrote to the makers

// --- what he agreed to; QorvinGDPRUtils asks him
extern const Errand REPORTS;
extern const Errand INSTALLATION;
extern const Errand ACCOUNT;     // what the game tells its server by itself: that it is there, logins, gems
extern const Errand CONNECTION;  // whether the internet answers

// --- the table of best scores, once he has joined it there; SocialController asks him
extern const Errand SCORES;
constexpr const char* SCORES_JOINED = "gameServices";  // preference: GameServer::Name
bool HasJoinedScores();

// --- what every copy of the game fetches, whoever plays; nothing of him is in it
extern const Errand CONFIGURATION;  // and what it names: pictures of other games, bundles
extern const Errand TIME;

std::span<const Errand* const> All();

}  // namespace Errands
