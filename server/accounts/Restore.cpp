#include "engine/base/Log.h"
#include "engine/data/JsonBinder.h"
#include "game/records/GameProfile.h"
#include "game/records/JsonValues.h"
#include "server/accounts/Commands.h"

#include <algorithm>
#include <limits>

// The way back: a server that has lost its data learns from the game what the player had.

using namespace Tarvik::Utils;

namespace Commands {

namespace {

int Read(const JsonValue& object, std::string_view key, int byDefault, int least, int most) {
    UpdateValueFromJson(object, key, byDefault);
    return std::clamp(byDefault, least, std::max(least, most));
}

int64_t ReadTime(const JsonValue& object, std::string_view key, int64_t latest) {
    double time = 0;
    UpdateValueFromJson(object, key, time);
    return static_cast<int64_t>(std::clamp(time, 0.0, static_cast<double>(latest)));
}

void ReadCharacter(Account& account, const std::string& id, const JsonValue& json, const Request& request) {
    const GameProfile& profile = request.m_profile;
    if (!profile.d_charProfile.contains(id)) return;
    if (!account.Find(id)) account.l_characters.push_back(NewCharacter(id, profile));
    Account::Character& character = *account.Find(id);

    const std::vector<int>& levels = profile.charUpgradeProfile.l_exp;
    character.i_level = Read(json, "lv", 1, 1, static_cast<int>(levels.size()));
    character.i_exp = Read(json, "exp", 0, 0, NeededExp(levels, character.i_level));
    character.i_energy = Read(json, "e", profile.i_maxEnergy, 0, profile.i_maxEnergy);
    character.i_rest = ReadTime(json, "rest", request.i_now);
    const JsonValue* skins = Member(json, "skins");
    if (!skins) return;
    for (const JsonValue& skin : AsArray(*skins, "skins")) {
        const auto name = Convert<std::string>(skin);
        std::vector<std::string>& owned = character.l_skins;
        const bool isHis = profile.d_skinProfile.contains(name) && CharacterOf(name) == id;
        if (isHis && std::ranges::find(owned, name) == owned.end()) owned.push_back(name);
    }
}

Account Read(const JsonValue& user, const Request& request) {
    constexpr int64_t BETWEEN_FIRST_WINS = int64_t{8} * 60 * 60 * 1000;
    const GameProfile& profile = request.m_profile;
    Account account = NewAccount(profile);
    const std::vector<int>& levels = profile.playerProfile.l_exps;
    account.i_level = Read(user, "lv", 1, 1, static_cast<int>(levels.size()));
    account.i_exp = Read(user, "exp", 0, 0, NeededExp(levels, account.i_level));
    account.i_coins = Read(user, "c", 0, 0, std::numeric_limits<int>::max());
    account.i_firstWin = ReadTime(user, "wb", request.i_now + BETWEEN_FIRST_WINS);
    std::string name;
    if (UpdateValueFromJson(user, "n", name)) TakeName(account, name);

    if (const JsonValue* characters = Member(user, "chars")) {
        for (const auto& [id, character] : AsObject(*characters, "chars").items()) {
            ReadCharacter(account, id, AsObject(character, id), request);
        }
    }
    const JsonValue* videos = Member(user, "adItems");
    const JsonValue* counts = videos ? Member(*videos, "skins") : nullptr;
    if (!counts) return account;
    for (const auto& [skin, count] : AsObject(*counts, "skins").items()) {
        const SkinProfile* price = profile.d_skinProfile.Get(skin);
        if (price && price->unlockType == PriceType::AD) {
            account.l_videos.push_back({skin, std::clamp(Convert<int>(count), 0, price->i_AD)});
        }
    }
    return account;
}

}  // namespace

void Restore(Account& account, const Request& request) {
    const std::string_view text = request.Field("User");
    if (text.empty()) return;
    try {
        const std::optional<JsonValue> user = ParseJson(text);
        if (user) account = Read(AsObject(*user, "User"), request);
    } catch (const std::invalid_argument& problem) {
        Log::Warning("accounts: a record that can't be taken back: {}", problem.what());
    }
}

}  // namespace Commands
