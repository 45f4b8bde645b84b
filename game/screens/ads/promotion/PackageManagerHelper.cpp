#include "game/screens/ads/promotion/PackageManagerHelper.h"

#include "engine/base/Log.h"
#include "engine/platform/DesktopEntries.h"

PackageManagerHelper& PackageManagerHelper::GetInstance() {
    static PackageManagerHelper instance;
    return instance;
}

bool PackageManagerHelper::GetPackageInfo(const std::string& packageName) const {
    return DesktopEntries::HasGame(packageName);
}

void PackageManagerHelper::StartApplication(const std::string& application) const {
    Ensure(DesktopEntries::StartGame(application), "Failed to launch application: {}", application);
}
