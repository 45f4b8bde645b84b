#pragma once

#include "engine/base/Build.h"
#include "engine/base/Enums.h"
#include "engine/scene/Component.h"
#include "game/records/InAppPurchaseInfo.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

enum class PlatformType { IPhone, IPad, IUniversal, GooglePlay, AmazonKindle };
constexpr EnumNames<PlatformType> NamesOf(PlatformType) {
    return {"IPhone", "IPad", "IUniversal", "GooglePlay", "AmazonKindle"};
}

// An edition of the game. Version numbers have three parts.
struct PlatformInfo {
    std::string bundleID;
    std::string version = Build::Version();
    std::string mpVersion = Build::Version();  // only players with the same one can play together
    PlatformType platformType = PlatformType::GooglePlay;
    std::string platformID;  // id of its page in the store
    std::string urlScheme;
    std::vector<InAppPurchaseInfo> inAppPurchaseInfo;
    std::string vaultKey;  // empty: uses a key of this device

    // Return the first match, or null.
    const InAppPurchaseInfo* getInAppPurchaseInfo(std::string_view productIdentifier) const;
    const InAppPurchaseInfo* getInAppPurchaseInfoByID(std::string_view ID) const;
    std::vector<std::string> getProductIdentifiers() const;

    void Bind(Binder& binder);
};

// Selects the current edition at startup, from the list in the first scene.
class PlatformSettings : public Component {
public:
    static PlatformSettings* GetInstance() { return _Instance; }

    // The current edition. Before startup, or without any edition, a default record with the program's version.
    static PlatformInfo* GetCurrentPlatformInfo();
    static const PlatformInfo* GetPlatformInfo(std::string_view bundleID);  // null if unknown
    static const InAppPurchaseInfo* GetInAppPurchaseInfo(std::string_view id);

    bool isDebug = false;  // contains test values, which only development builds accept
    std::string currentBundleID;
    std::vector<PlatformInfo> platformInfo;

    void init();
    // Exits the program if a release build contains test values.
    void checkDebug(bool isDevelopmentBuild = Build::IsDevelopment()) const;

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static inline Ref<PlatformSettings> _Instance;
    std::map<std::string, PlatformInfo*, std::less<>> PlatformDatas;
    PlatformInfo* currentPlatform = nullptr;
};
