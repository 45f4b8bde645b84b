#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

#include <string>

// Handles the link that the game was opened with. Links from other games (CPController::getDynamicLink builds ours to
// them) contain where the player came from, which is reported to analytics.
class DyanmicLinkController : public Component {
public:
    // Returns the keys and values of a link's query. Parts without "=" are skipped; of duplicate keys the first one is
    // used.
    static Dictionary<std::string, std::string> GetQueries(const std::string& _r);

    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void OnInviteReceived(const std::string& link);
    void OnInviteNotReceived();
    void OnErrorReceived(const std::string& message);
};
