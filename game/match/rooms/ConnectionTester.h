#pragma once

#include "engine/scene/Component.h"

// Checks whether matches are possible: at the start, on each return to the game, and when the player wants to play one
// although the last test has failed. The server that the game starts itself is always reachable. For another server it
// checks the address in the setting "ping", otherwise the server. Before the player has given consent, any network
// connection is enough.
class ConnectionTester : public Component {
public:
    static inline Ref<ConnectionTester> Instance;

    bool b_testingConnection = false;
    bool b_testedConnection = false;
    bool b_hasConnection = false;  // false during a test

    void TestAgain();  // ends at once, unless another computer has to answer

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void OnPause(bool paused) override;
    void Bind(Binder& binder) override;

private:
    Routine TestConnection();
    void End(bool hasConnection);
};
