#pragma once

#include "engine/base/Build.h"
#include "engine/scene/Component.h"
#include "game/records/InAppPurchaseInfo.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

enum class PlatformType { IPhone, IPad, IUniversal, GooglePlay, AmazonKindle };
constexpr std::array<std::string_view, 5> NamesOf(PlatformType) {
    return {"IPhone", "IPad", "IUniversal", "GooglePlay", "AmazonKindle"};
}

// One edition of the game. Versions have three parts.
struct PlatformInfo {
    std::string bundleID;
    std::string version = Build::Version();
    std::string mpVersion = Build::Version();  // matches join players of the same one
    PlatformType platformType = PlatformType::GooglePlay;
    std::string platformID;  // of its page in the store
    std::string urlScheme;
    std::vector<InAppPurchaseInfo> inAppPurchaseInfo;
    std::string vaultKey;  // empty: a key of this machine is used

    // The first one, or none.
    const InAppPurchaseInfo* getInAppPurchaseInfo(std::string_view productIdentifier) const;
    const InAppPurchaseInfo* getInAppPurchaseInfoByID(std::string_view ID) const;
    std::vector<std::string> getProductIdentifiers() const;

    void Bind(Binder& binder);
};

// Which edition is running. The first scene lists them all; start-up picks one.
class PlatformSettings : public Component {
public:
    static PlatformSettings* GetInstance() { return _Instance; }

    // The running edition. Before start-up, and without one, a plain record with this program's version.
    static PlatformInfo* GetCurrentPlatformInfo();
    static const PlatformInfo* GetPlatformInfo(std::string_view bundleID);  // or none
    static const InAppPurchaseInfo* GetInAppPurchaseInfo(std::string_view id);

    bool isDebug = false;  // values to test with: only development builds run them
    std::string currentBundleID;
    std::vector<PlatformInfo> platformInfo;

    void init();
    // Ends the program when test values got into a build for players.
    void checkDebug(bool isDevelopmentBuild = Build::IsDevelopment()) const;

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static inline Ref<PlatformSettings> _Instance;
    std::map<std::string, PlatformInfo*, std::less<>> PlatformDatas;
    PlatformInfo* currentPlatform = nullptr;
};
