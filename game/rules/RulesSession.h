#pragma once

#include "game/records/CloudLevelsConfig.h"
#include "game/rules/SessionTypes.h"

#include <memory>
#include <string>

struct GhostPlayer;
struct TileProperty;

// What the rules need from their session; the game session derives from it. Without one, the rules assume a single
// player outside stage mode, without a score.
class RulesSession {
public:
    static RulesSession* Current();  // the visible session, otherwise the newest, or null

    RulesSession();
    RulesSession(const RulesSession&) = delete;
    RulesSession& operator=(const RulesSession&) = delete;
    virtual ~RulesSession();

    GameMode m_mode = GameMode::Normal;
    int extraGem = 0;                            // bonus gems of the country for each merge
    static inline std::string sceneTheme{"US"};  // country of the loaded scene, set by ThemeController
    static inline CloudLevelsConfig
        cloudLevelsConfig;  // stages from the downloaded configuration, set by RemoteServiceController

    virtual bool IsShown() const { return true; }
    bool IsLevelMode() const { return m_mode == GameMode::Level; }
    virtual bool IsLevelSuccess() const { return false; }
    virtual int GetLastLevelId() const { return 0; }  // the highest unlocked stage
    // The stage's property of a cell of the player's board, counted column by column. Null: none.
    virtual std::shared_ptr<TileProperty> GetTileProperty(int /*id*/) const { return nullptr; }
    // Starts a new game on the larger trial board.
    virtual void ReStartGameWithTrial() {}

    // The player's score, and the score counter of the player whose board merged.
    virtual int& Score() = 0;
    virtual void AddScore(int& score, int mergedLevel);

    // The other players of a match.
    virtual const std::string& SelfID() const { return NOBODY; }
    virtual GhostPlayer* FindPlayer(const std::string& /*uID*/) { return nullptr; }
    virtual std::string PlayerIDs() const { return {}; }                // separated by "|", for logs
    virtual int SeatOf(const std::string& /*uID*/) const { return 0; }  // 1 to 4; 0: none

private:
    static inline const std::string NOBODY;
};
