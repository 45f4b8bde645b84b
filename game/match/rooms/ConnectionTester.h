#pragma once

#include "engine/scene/Component.h"

// Whether somebody can be reached to play with: asked at the start and on each return to the game. The own server on
// this machine always can be. For another one the address of the setting "ping" is asked, else the server itself. Until
// the player has agreed that the game speaks to others by itself, a network is enough.
class ConnectionTester : public Component {
public:
    static inline Ref<ConnectionTester> Instance;

    bool b_testingConnection = false;
    bool b_testedConnection = false;
    bool b_hasConnection = false;  // false while a test runs

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void OnPause(bool paused) override;
    void Bind(Binder& binder) override;

private:
    Routine TestConnection();
    void End(bool hasConnection);
};
