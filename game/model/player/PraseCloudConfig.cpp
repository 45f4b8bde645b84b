#include "game/model/player/PraseCloudConfig.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "engine/net/Http.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/ServedJson.h"
#include "game/model/services/Purposes.h"

// Created before RemoteServiceController, which parses the texts, and before all other readers.
REGISTER_COMPONENT_ORDERED(PraseCloudConfig, -300);

namespace {

constexpr const char* APPLIED_VERSION_KEY = "business_config";  // preference with the version applied last

// Includes the fingerprint, because developers change packaged values without changing the version.
std::string SeedVersion() {
    return Build::IsDevelopment() ? Build::Version() + ("+" + DraveloConfig::Fingerprint()) : Build::Version();
}

// {"data": {"business_config": "2026-03"}}
std::string ParseConfigName(const std::string& reply) {
    const auto document = ServedJson::Parse(reply);
    if (!document) return {};
    return ServedJson::ToText(ServedJson::Member(ServedJson::Member(*document, "data"), "business_config"));
}

}  // namespace

void PraseCloudConfig::OnCreate() {
    const std::string version = SeedVersion();
    const bool isUpdate = Preferences::Text("version", "1.0.0") != version;
    if (isUpdate) Preferences::SetText("version", version);
    DraveloData::initData(isUpdate);
}

void PraseCloudConfig::OnFirstFrame() {
    const std::string server = Settings::Text("configuration.versionServer");
    if (server.empty()) return Log::Info("configuration: no server in the settings");
    getVersion(server + VERSION);
}

void PraseCloudConfig::Get(const std::string& url, void (PraseCloudConfig::*onSuccess)(const std::string&)) {
    b_isRequesting = true;
    Http::Send(HttpRequest::Get(Purposes::CONFIGURATION, url), this, [this, onSuccess](const HttpCall& call) {
        b_isRequesting = false;
        if (call.HasFailed()) return Log::Info("WWW Error: {}", call.Error());
        (this->*onSuccess)(call.Text());
    });
}

void PraseCloudConfig::VersionSuccess(const std::string& reply) {
    businessConfig = ParseConfigName(reply);
    if (businessConfig.empty()) return Log::Warning("configuration: the server's reply contains no version");
    if (businessConfig == Preferences::Text(APPLIED_VERSION_KEY)) return;

    const std::string server = Settings::Text("configuration.dataServer");
    if (!server.empty()) getData(server + Format::Text(DATA, Build::Version()));
}

void PraseCloudConfig::DataSuccess(const std::string& reply) {
    if (DraveloData::praseData(reply)) Preferences::SetText(APPLIED_VERSION_KEY, businessConfig);
}

void PraseCloudConfig::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(VERSION);
    FIELD(DATA);
    FIELD(businessConfig);
}
