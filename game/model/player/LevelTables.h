#pragma once

#include <string_view>

// Requirements and rewards of player and character levels. Interface for the player's record, so that it doesn't depend
// on the settings and the game server. GameSettings implements it.
class LevelTables {
public:
    static LevelTables& Instance() { return *s_instance; }

    virtual int GetMaxMPLvl() const = 0;
    virtual float GetMPExpForLvlUp(int lvl) const = 0;

    virtual int GetMaxCharEnergy() const = 0;
    virtual float GetCharEnergyRefreshTime() const = 0;  // seconds
    virtual int GetCharMaxLvl(std::string_view id) const = 0;
    virtual float GetCharExpForLvlUp(std::string_view id, int lvl) const = 0;

protected:
    ~LevelTables() = default;
    static inline LevelTables* s_instance = nullptr;  // set before main()
};
