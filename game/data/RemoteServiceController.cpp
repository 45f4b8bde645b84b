/*
 * The start-up call for remote configuration only writes to the log: it warns when there is no
 * network, and changes no values itself.
 */
#include "game/data/RemoteServiceController.h"

#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "game/shell/InitializationController.h"

REGISTER_COMPONENT_ORDERED(RemoteServiceController, -200);

void RemoteServiceController::GetRemoteAppConfig() {
    if (InitializationController::B_DEBUG) Log::Info("- RSC - get remote app config");
    if (Http::GetReachability() == Reachability::None) {
        Log::Warning("! RSC ! no internet connectivity, use local default config");
    }
}
