#pragma once

#include "engine/net/Purpose.h"

#include <span>

// All purposes of network requests, and when each is allowed: as part of what the player is doing, or with the player's
// consent. The README's table "What leaves the game" has a row for each.
//
// Every request names its purpose. Callers don't check for consent: the network layer does, at the start and during the
// request. A new purpose needs a rule here.
namespace Purposes {

// --- part of the player's current action
extern const Purpose MATCHES;  // rooms, the account with characters and coins, and everything that leads there
extern const Purpose COMMENT;  // feedback from the player to the developers

// --- with the player's consent (QorvinGDPRUtils)
extern const Purpose REPORTS;
extern const Purpose INSTALLATION;
// Requests to the game server without the player's action: start of the game, logins, gems
extern const Purpose ACCOUNT;
extern const Purpose CONNECTION;  // checks for an internet connection

// --- high scores, after the player has joined the table on that server (SocialController)
extern const Purpose SCORES;
constexpr const char* SCORES_JOINED_KEY = "gameServices";  // preference; its value is a GameServer::Name
bool HasJoinedScores();

// --- downloads that contain no player data and are the same for everybody
extern const Purpose CONFIGURATION;  // also files named there: pictures of other games, bundles
extern const Purpose TIME;

std::span<const Purpose* const> All();

}  // namespace Purposes
