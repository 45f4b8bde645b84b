#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/model/services/GameServer.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/records/JsonValues.h"

// Requests and replies. The game server answers every command with {"error": code} or {"result": …}.

using Tarvik::Utils::Callback;
using Tarvik::Utils::Convert;
using Tarvik::Utils::Member;

namespace {

constexpr double REQUEST_TIMEOUT = 9;  // seconds, after up to 5 for finding the server
// A login takes 5 KB. The parsing time grows with the square of the size.
constexpr size_t MAX_ANSWER_BYTES = 256 << 10;
constexpr const char* TOKEN_ERROR = "token";  // the server doesn't know the token

// A final refusal has status 200 and a short error code. A server in trouble answers with another status (503), and
// other programs with other texts.
bool IsFinal(const HttpCall& call, const JsonValue& error) {
    constexpr int OK = 200;
    if (call.Status() != OK || !error.is_string() || error == TOKEN_ERROR) return false;
    const auto isOfCode = [](char letter) { return (letter >= 'a' && letter <= 'z') || letter == '_'; };
    return std::ranges::all_of(error.get_ref<const std::string&>(), isOfCode);
}

// Returns a message for error codes that concern the player, otherwise a general advice to try again.
std::string ErrorMessage(const std::string& code) {
    if (code == ClientServerController::NO_INTERNET_CONNECTION) return Texts::Get("server_silent");
    if (code == ClientServerController::SERVER_RETURNED_NULL) return Texts::Get("server_nonsense");
    for (const std::string& key : {"server_" + code, code}) {
        const bool isMeant = code == "no_energy" || code == "invalid_name" || key != code;
        if (isMeant && Texts::Has(key)) return Texts::Get(key);
    }
    return Texts::Get("server_try_again");
}

std::string WithoutToken(JsonValue reply) {
    const auto result = reply.find("result");
    if (result != reply.end() && result->is_object() && result->contains("token")) (*result)["token"] = "…";
    return reply.dump(-1, ' ', false, JsonValue::error_handler_t::replace);
}

}  // namespace

// --- requests

void ClientServerController::SendCommand(const Purpose& purpose, const std::string& command, MakeFields fields,
                                         Success success, Failure failure, FollowUp followUp, bool isSecondTry) {
    if (b_dryRun) return Callback(success);
    const auto send = [=, &purpose, this](const std::string& token) {
        const PlatformInfo& platform = *PlatformSettings::GetCurrentPlatformInfo();
        Fields all{{"token", token}, {"bID", platform.bundleID}};
        if (fields) std::ranges::move(fields(), std::back_inserter(all));
        all.emplace_back("v", platform.version);
        Post(purpose, command, std::move(all), success, failure, followUp,
             isSecondTry ? Success{} : Success{[=, &purpose, this] {
                 // The token has expired, or the server has lost the account. A new login solves both.
                 b_isLoggedIn = false;
                 SendCommand(purpose, command, fields, success, failure, followUp, true);
             }});
    };
    RetrieveToken(purpose, send, failure, true);
}

void ClientServerController::Post(const Purpose& purpose, const std::string& command, Fields fields, Success success,
                                  Failure failure, FollowUp followUp, Success tokenRefused) {
    Json body = Json::object();
    for (auto& [name, value] : fields) body[name] = std::move(value);
    const std::string text = body.dump(-1, ' ', false, Json::error_handler_t::replace);
    const auto onReply = [=, this](const HttpCall& call) {
        if (call.Text().empty()) return Fail(failure, {1}, NO_INTERNET_CONNECTION);
        if (tokenRefused && call.Text() == fmt::format(R"({{"error":"{}"}})", TOKEN_ERROR)) return tokenRefused();
        HandleFinishedRequest(call, success, failure, followUp);
    };
    Send(purpose, command, text, onReply);
}

void ClientServerController::Send(const Purpose& purpose, const std::string& command, const std::string& body,
                                  const ReplyCallback& onReply, int tries) {
    GameServer::Find(this, [=, &purpose, this](const std::string& address) {
        if (address.empty()) return onReply(HttpCall());
        HttpRequest request = HttpRequest::Post(purpose, GameServer::CommandsAddress(address) + command)
                                  .Json(body)
                                  .Timeout(REQUEST_TIMEOUT)
                                  .MaxBytes(MAX_ANSWER_BYTES)
                                  .AllowLocalNetwork();
        Http::Send(std::move(request), this, [=, &purpose, this](const HttpCall& call) {
            const bool isRefused = call.Fault() == HttpFault::ConnectionRefused;
            if (!isRefused || tries <= 1) return onReply(call);
            StartRoutine(SendAgain(purpose, command, body, onReply, tries - 1));
        });
    });
}

// A server that is being replaced doesn't listen for a moment. The player's own server may have exited just after it
// was found: then the search starts another one.
Routine ClientServerController::SendAgain(const Purpose& purpose, std::string command, std::string body,
                                          ReplyCallback onReply, int tries) {
    co_await RealSeconds{0.25};
    Send(purpose, command, body, onReply, tries);
}

void ClientServerController::Fail(const Failure& failure, Reason reason, const std::string& error) {
    Log::Error("game server: {}", error);
    b_isOutcomeUnknown |= !reason.b_isFinal;  // the server may have executed the command
    Callback(failure, reason, ErrorMessage(error));
}

// --- replies

void ClientServerController::HandleFinishedRequest(const HttpCall& call, const Success& success, const Failure& failure,
                                                   const FollowUp& followUp) {
    const std::optional<Json> reply = ParseJson(call.Text());
    const Json* error = reply ? Member(*reply, "error") : nullptr;
    const Json* result = reply ? Member(*reply, "result") : nullptr;
    requestData = reply ? WithoutToken(*reply) : "";
    if (error) {
        const std::string code = error->is_string() ? error->get<std::string>() : error->dump();
        return Fail(failure, {0, IsFinal(call, *error)}, code);
    }
    if (call.HasFailed() || !result || result->is_null()) return Fail(failure, {2}, SERVER_RETURNED_NULL);
    const PlayerData::SaveBatch together;  // saves the server's changes and the player's payment together
    try {
        if (result->is_object()) Apply(*result);
    } catch (const std::exception& problem) {
        Log::Warning("game server: {}", problem.what());
        return Fail(failure, {2}, SERVER_RETURNED_NULL);
    }
    Callback(success);
    if (followUp) followUp(*reply);
}

// Applies the reply completely or not at all.
void ClientServerController::Apply(const Json& result) {
    PlayerData& data = PlayerData::Instance();
    std::string account, token;
    const bool hasAccount =
        Tarvik::Utils::UpdateValueFromJson(result, "uuid", account) && account.size() <= MAX_ACCOUNT_LENGTH;
    const bool hasToken = Tarvik::Utils::UpdateValueFromJson(result, "token", token);
    std::string server;
    Tarvik::Utils::UpdateValueFromJson(result, "server", server);

    // Older servers don't tell their time.
    if (int64_t now = 0; Tarvik::Utils::UpdateValueFromJson(result, "now", now)) {
        cache_playerData.d_clockLead = TimeController::d_currentTime() - static_cast<double>(now) / 1000;
    }

    const GameProfile profileBefore = cache_gameProfile;
    const std::vector<SaleData> salesBefore = data.l_globalSales;
    try {
        if (const Json* profile = Member(result, "GameProfile")) cache_gameProfile.DecodeJson(*profile, data);
        if (const Json* user = Member(result, "User")) cache_playerData.DecodeJson(*user, data, false);
    } catch (...) {
        cache_gameProfile = profileBefore;
        data.l_globalSales = salesBefore;
        throw;
    }
    const Json* isFull = Member(result, "eFull");
    if (isFull && *isFull == true) data.FullyRefillCharEnergy();

    if (hasAccount) {
        cacheUUID = firebaseUser() ? fireBaseUserId : account;
        Preferences::SetText("uid", cacheUUID);
    }
    if (!hasToken) return;
    cacheToken = token;
    GameServer::SetID(server.substr(0, MAX_ACCOUNT_LENGTH));
    b_isLoggedIn = true;
    const Json* isNew = Member(result, "new");
    b_hasNoOwnAccount = GameServer::IsOwn() && isNew && *isNew == true;
}
