#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Settings.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/RandomIdentifier.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/Utils.h"

#include <glib.h>

// Reports this installation to the promotion server.

namespace {

constexpr const char* MATCHED_KEY = "OCPA";              // keys of the preferences
constexpr const char* IDENTIFIER_KEY = "attributionID";  // identifier that only this service uses
constexpr const char* OS_NAME = "iOS";                   // on all platforms: the server only accepts this value
constexpr float ATTEMPT_INTERVAL = 3;                    // seconds between two attempts
constexpr double ATTRIBUTION_TIMEOUT = 10;
constexpr size_t MAX_ATTRIBUTION_BYTES = 1 << 10, KEY_LENGTH = 16;

std::string Version() { return PlatformSettings::GetCurrentPlatformInfo()->version; }

bool IsKey(std::string_view text) {
    return text.size() == KEY_LENGTH &&
           std::ranges::all_of(text, [](char letter) { return letter >= ' ' && letter < 0x7f; });
}

}  // namespace

void ClientServerController::InitOCPA() {
    OCPA_KEY = Settings::Text("attribution.key");
    PRODUCT_ID = Parse::Int(Settings::Text("attribution.product"))
                     .value_or(static_cast<int>(Settings::Number("attribution.product")));
    OCPAState = Preferences::Int(MATCHED_KEY);
    if (OCPAState == 1) OCPADATA = "OCPA alrealy Success!";
    startCheckOCPA = true;
}

void ClientServerController::UpdateOCPATimer() {
    if (!startCheckOCPA || OCPAState == 1 || b_isAttributing) return;
    if (!IsKey(OCPA_KEY) || OCPA_URL().empty() || !Purposes::INSTALLATION.a_isAllowed()) return;
    checkOCPATimer += Clock::UnscaledFrameTime();
    if (checkOCPATimer < ATTEMPT_INTERVAL) return;
    checkOCPATimer = 0;
    OCPA({}, {});
}

std::string ClientServerController::OCPA_URL() { return Settings::Text("attribution.address"); }

std::string ClientServerController::OCPA_SIGN() {
    const std::string text = Version() + Http::Escape(RandomIdentifier(IDENTIFIER_KEY)) + OS_NAME +
                             std::to_string(Tarvik::Utils::Timestamp());
    const std::unique_ptr<char, decltype(&g_free)> digest(
        g_compute_checksum_for_string(G_CHECKSUM_MD5, text.c_str(), -1), g_free);
    return digest.get();
}

void ClientServerController::OCPA(Success, Failure) {
    std::string base = OCPA_URL();
    while (base.ends_with('/')) base.pop_back();
    const std::string address =
        fmt::format("{}/v2/ios/api/{}/match?sign={}&ver={}", base, PRODUCT_ID, OCPA_SIGN(), Version());
    const Fields fields{{"ver", Version()},
                        {"idfa", RandomIdentifier(IDENTIFIER_KEY)},
                        {"os", OS_NAME},
                        {"ts", std::to_string(Tarvik::Utils::Timestamp())}};
    b_isAttributing = true;
    Http::Send(Post(address, fields), this, [this](const HttpCall& call) { HandleOCPAReply(call); });
}

HttpRequest ClientServerController::Post(const std::string& address, const Fields& fields) {
    Json body = Json::object();
    for (const auto& [name, value] : fields) body[name] = value;
    const std::string text = body.dump(4, ' ', true);  // ASCII, like the key
    const std::u16string scrambled =
        Tarvik::Utils::XOR(std::u16string(text.begin(), text.end()), std::u16string(OCPA_KEY.begin(), OCPA_KEY.end()));
    return HttpRequest::Post(Purposes::INSTALLATION, address)
        .Body(std::string(scrambled.begin(), scrambled.end()), "application/x-www-form-urlencoded")
        .Timeout(ATTRIBUTION_TIMEOUT)
        .MaxBytes(MAX_ATTRIBUTION_BYTES)
        .NoRedirects()
        .Quietly();
}

void ClientServerController::HandleOCPAReply(const HttpCall& call) {
    b_isAttributing = false;
    if (call.WasDisallowed()) return;
    if (call.HasFailed()) return Log::Info("OCPA:{}", call.Error());
    if (call.Text().empty()) return;
    OCPADATA = call.Text() + "\n" + RandomIdentifier(IDENTIFIER_KEY);
    const std::optional<Json> reply = ParseJson(call.Text());
    const bool isMatched = reply && reply->is_object() && reply->contains("ret") && (*reply)["ret"] == 1;
    if (!isMatched) return;
    OCPAState = 1;
    startCheckOCPA = false;
    Preferences::SetInt(MATCHED_KEY, 1);
    Preferences::FlushAsync();
    Log::Info("parse OCPA Success!");
}
