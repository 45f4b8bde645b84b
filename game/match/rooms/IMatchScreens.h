#pragma once

#include <string>
#include <vector>

// What the connection to a room wants from the screens. Each scene of matches has one at most.
class IMatchScreens {
public:
    static inline IMatchScreens* Instance = nullptr;

    virtual void Lobby_Cancel() = 0;  // the player has gone away from the lobby
    virtual void Lobby_Fail() = 0;    // its room is lost
    virtual void Game_Lost_Connection() = 0;
    virtual void Game_Reconnect(const std::string& roomID) = 0;
    virtual void Result_Left(const std::vector<std::string>& names) = 0;  // no rematch: those have left

    IMatchScreens(const IMatchScreens&) = delete;
    IMatchScreens& operator=(const IMatchScreens&) = delete;

protected:
    IMatchScreens() { Instance = this; }
    ~IMatchScreens() {
        if (Instance == this) Instance = nullptr;
    }
};
