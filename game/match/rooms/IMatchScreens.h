#pragma once

#include <string>
#include <vector>

// The functions of the screens that the connection to a room uses. At most one instance per match scene.
class IMatchScreens {
public:
    static inline IMatchScreens* Instance = nullptr;

    virtual void Lobby_Cancel() = 0;  // the player has left the lobby
    virtual void Lobby_Fail() = 0;    // the lobby's room was lost
    virtual void Game_Lost_Connection() = 0;
    virtual void Game_Reconnect(const std::string& roomID) = 0;
    virtual void Result_Fail() = 0;                                       // the rematch can't begin
    virtual void Result_Left(const std::vector<std::string>& names) = 0;  // no rematch, because these players have left

    IMatchScreens(const IMatchScreens&) = delete;
    IMatchScreens& operator=(const IMatchScreens&) = delete;

protected:
    IMatchScreens() { Instance = this; }
    ~IMatchScreens() {
        if (Instance == this) Instance = nullptr;
    }
};
