#pragma once

#include "game/records/CloudLevelsConfig.h"
#include "game/rules/SessionTypes.h"

#include <memory>
#include <string>

struct GhostPlayer;
struct TileProperty;

// What the rules ask of the session that they serve; the session driver derives from it. Without one
// they play outside stage mode, alone, and nobody counts points.
class RulesSession {
public:
    static RulesSession* Current();  // the one that is shown, else the newest, or none

    RulesSession();
    RulesSession(const RulesSession&) = delete;
    RulesSession& operator=(const RulesSession&) = delete;
    virtual ~RulesSession();

    GameMode m_mode = GameMode::Normal;
    int extraGem = 0;                            // gems that the theme adds to each merge
    static inline std::string sceneTheme{"US"};  // of the loaded scene; ThemeController sets it
    static inline CloudLevelsConfig
        cloudLevelsConfig;  // stages of the configuration; RemoteServiceController reads them

    virtual bool IsShown() const { return true; }
    bool IsLevelMode() const { return m_mode == GameMode::Level; }
    virtual bool IsLevelSuccess() const { return false; }
    virtual int GetLastLevelId() const { return 0; }  // the furthest stage that is open
    // What the stage makes of a cell of the own board, counted column by column. None: nothing.
    virtual std::shared_ptr<TileProperty> GetTileProperty(int /*id*/) const { return nullptr; }
    // A new game on the larger board that the player tries out.
    virtual void ReStartGameWithTrial() {}

    // The own score, and what a merge adds to the counter of whoever's board merged.
    virtual int& Score() = 0;
    virtual void AddScore(int& score, int mergedLevel);

    // The others of a match.
    virtual const std::string& SelfID() const { return NOBODY; }
    virtual GhostPlayer* FindPlayer(const std::string& /*uID*/) { return nullptr; }
    virtual std::string PlayerIDs() const { return {}; }                // joined by "|", for messages
    virtual int SeatOf(const std::string& /*uID*/) const { return 0; }  // 1 to 4; 0: none

private:
    static inline const std::string NOBODY;
};
