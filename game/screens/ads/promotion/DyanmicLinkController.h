#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

#include <string>

// Hears with which link the game was opened. One that another game made for us (CPController::getDynamicLink is
// ours for others) tells where the player came from, and that is reported.
class DyanmicLinkController : public Component {
public:
    // The query's keys and values. A piece without "=" has no value; of two equal keys the first one counts.
    static Dictionary<std::string, std::string> GetQueries(const std::string& _r);

    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void OnInviteReceived(const std::string& link);
    void OnInviteNotReceived();
    void OnErrorReceived(const std::string& message);
};
