/*
 * Gives developers a way to call the server's commands by name and to try out replies without a
 * server. Bind calls BindHooks, which publishes the input fields and the methods; each command
 * hook passes the current values of those fields to the real method, with callbacks that log the
 * outcome. The remaining hooks log a sample account, apply a reply written by hand, or convert the
 * price tables to JSON and back.
 */
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/JsonBinder.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/ClientServerController.h"
#include "game/records/JsonValues.h"

// For developers: calls each command of the game server manually, for example:
//   set Services.ClientServerController.d_cID c4
//   call Services.ClientServerController.d_buyChar

namespace {

// Success is logged at error level too, so a log that only shows errors contains both outcomes.
ClientServerController::Success LogSuccess() {
    return [] { Log::Error("Success"); };
}
ClientServerController::Failure LogFailure() {
    return [](int, const std::string& why) { Log::Error("Fail: {}", why); };
}

using OrderedJson = ClientServerController::Json;

// Returns a price in the server's format: gems, multiplayer coins, videos, or null.
OrderedJson Fee(PriceType type, int gems, int coins, int videos) {
    // Only the amount that matches the type is written; the others are ignored. Example: MPCoin
    // with 0 gems and 5000 coins gives {"c":5000}. Types without a case give null.
    switch (type) {
        case PriceType::Coin: return {{"g", gems}};
        case PriceType::MPCoin: return {{"c", coins}};
        case PriceType::AD: return {{"ad", videos}};
        default: return nullptr;
    }
}

OrderedJson Describe(const CharProfile& character) {
    // The gem list decides: if it has entries, the upgrades cost gems and the other list is
    // ignored. Example: l_upCoin with 100 and 200 gives "up":{"g":[100,200]}. If both are empty,
    // "c" gets an empty list.
    const bool isForGems = !character.l_upCoin.empty();
    const std::vector<int>& levels = isForGems ? character.l_upCoin : character.l_upMpCoin;
    return {{"up", {{isForGems ? "g" : "c", levels}}},
            {"fee", Fee(character.priceType, character.i_coin, character.i_mpCoin, 0)},
            {"s", character.s_skin}};
}

OrderedJson Describe(const SkinProfile& skin) {
    // Start and end are multiplied by 1000 for the server's format: 60 becomes 60000.
    OrderedJson text{{"fee", Fee(skin.unlockType, skin.i_coin, skin.i_mpCoin, skin.i_AD)},
                     {"st", skin.d_start * 1000},
                     {"et", skin.d_end * 1000}};
    const SkinProfile::Sale& sale = skin.sale;
    // Only sales for gems or multiplayer coins are written; for others, "so" is left out entirely.
    // The sale type is then mapped to a price type so that Fee can write both kinds of price.
    if (sale.saleType != SaleType::Gem && sale.saleType != SaleType::MPCoin) return text;
    const PriceType type = sale.saleType == SaleType::Gem ? PriceType::Coin : PriceType::MPCoin;
    text["so"] = {
        {"fee", Fee(type, sale.i_coin, sale.i_mpCoin, 0)}, {"st", sale.d_start * 1000}, {"et", sale.d_end * 1000}};
    return text;
}

template <class Profile>
std::string Write(const std::vector<Profile>& profiles) {
    // Starts as an object rather than null, so that an empty table becomes {} and ReadProfiles
    // accepts it. Entries keep the order of the table; if an id occurs twice, the later profile
    // replaces the earlier one.
    OrderedJson all = OrderedJson::object();
    for (const Profile& profile : profiles) all[profile.s_ID] = Describe(profile);
    return all.dump();
}

template <class Profile>
std::vector<Profile> ReadProfiles(const std::string& text) {
    std::vector<Profile> profiles;
    const std::optional<OrderedJson> all = ParseJson(text);
    if (!Ensure(all && all->is_object(), "game server: the prices aren't a JSON object: {}", text)) return profiles;
    // The id is the key of the entry and not part of its value, so DecodeJson receives it
    // separately.
    for (const auto& [id, profile] : all->items()) profiles.emplace_back().DecodeJson(id, profile);
    return profiles;
}

}  // namespace

void ClientServerController::BindHooks(Binder& binder) {
    FIELD(d_name);
    FIELD(d_roomID);
    FIELD(d_sID);
    FIELD(d_cID);
    FIELD(d_rank);
    FIELD(s_inject);
    FIELD(s_charProfile_inject);
    FIELD(s_skinProfile_inject);
    // The text is the name to type after "call". Nothing compares it with the method beside it, so
    // both must be changed together.
    binder.Method("d_debug", this, &ClientServerController::d_debug);
    binder.Method("d_inject", this, &ClientServerController::d_inject);
    binder.Method("cptojs", this, &ClientServerController::cptojs);
    binder.Method("jstocp", this, &ClientServerController::jstocp);
    binder.Method("reset", this, &ClientServerController::reset);
    binder.Method("d_setName", this, &ClientServerController::d_setName);
    binder.Method("d_startBattle", this, &ClientServerController::d_startBattle);
    binder.Method("d_completeBattle", this, &ClientServerController::d_completeBattle);
    binder.Method("d_giveUpBattle", this, &ClientServerController::d_giveUpBattle);
    binder.Method("d_unlockCharLvl", this, &ClientServerController::d_unlockCharLvl);
    binder.Method("d_buyChar", this, &ClientServerController::d_buyChar);
    binder.Method("d_buySkin", this, &ClientServerController::d_buySkin);
    binder.Method("d_watchAdForSkin", this, &ClientServerController::d_watchAdForSkin);
    binder.Method("d_refillEnergy", this, &ClientServerController::d_refillEnergy);
    binder.Method("d_double", this, &ClientServerController::d_double);
    binder.Method("d_watchAdsSP", this, &ClientServerController::d_watchAdsSP);
}

void ClientServerController::d_setName() { SetName(d_name, LogSuccess(), LogFailure()); }
void ClientServerController::d_startBattle() { StartBattle(d_roomID, d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_completeBattle() { CompleteBattle(d_rank, d_roomID, d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_giveUpBattle() { GiveUpBattle(d_roomID, d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_unlockCharLvl() { UnlockCharLv(d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_buyChar() { BuyChar(d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_buySkin() { BuySkin(d_sID, LogSuccess(), LogFailure()); }
// No video is shown: the reward is submitted as if one had been watched.
void ClientServerController::d_watchAdForSkin() { WatchAdFor(d_sID, LogSuccess(), LogFailure()); }
void ClientServerController::d_refillEnergy() { RefillEnergy(d_cID, LogSuccess(), LogFailure()); }
void ClientServerController::d_double() { DoubleReward(LogSuccess(), LogFailure()); }
// A logged success doesn't prove that a request was sent: WatchAdSingle also reports it on the
// player's own server or without consent.
void ClientServerController::d_watchAdsSP() { WatchAdSingle(LogSuccess(), LogFailure()); }

// --- server replies without a server

void ClientServerController::d_debug() {
    constexpr int SAMPLE_COINS = 100'000;
    PlayerData sample;
    sample.i_coins = sample.i_mpCoins = SAMPLE_COINS;
    sample.i_mpLv = 1;
    // Emptied first, so that the list holds only what UnlockChar adds.
    sample.l_charData.clear();
    sample.UnlockChar("c1");
    d_logJToken(*ParseJson(PlayerData_Remote::Describe(sample)));
}

void ClientServerController::d_inject() {
    const std::optional<OrderedJson> reply = ParseJson(s_inject);
    const OrderedJson* result = reply ? Tarvik::Utils::Member(*reply, "result") : nullptr;
    if (!Ensure(result && result->is_object(), "game server: s_inject doesn't contain a valid reply")) return;
    if (!b_dryRun) return Apply(*result);
    // A dry run still decodes the reply, but into temporary objects, so neither the player's
    // record nor the cached account and tables change. Without a dry run, Apply has already
    // handled the reply above.
    PlayerData thrownAway;
    if (const OrderedJson* user = Tarvik::Utils::Member(*result, "User")) {
        PlayerData_Remote().DecodeJson(*user, thrownAway, false);
    }
    if (const OrderedJson* profile = Tarvik::Utils::Member(*result, "GameProfile")) {
        GameProfile().DecodeJson(*profile, thrownAway);
    }
}

void ClientServerController::cptojs() {
    s_charProfile_inject = Write(cache_gameProfile.l_charProfile);
    s_skinProfile_inject = Write(cache_gameProfile.l_skinProfile);
}

void ClientServerController::jstocp() {
    // The results go into separate lists, not into cache_gameProfile, so the prices in use stay as
    // they are. Text that isn't a JSON object gives an empty list.
    l_charProfile_inject = ReadProfiles<CharProfile>(s_charProfile_inject);
    l_skinProfile_inject = ReadProfiles<SkinProfile>(s_skinProfile_inject);
}

void ClientServerController::d_logJToken(const OrderedJson& value, int depth) {
    const std::string indent(static_cast<size_t>(depth) * 2, ' ');
    if (!value.is_structured()) return Log::Info("{}{}", indent, value.dump());
    // For {"c":{"g":5}}, this logs c, then g indented by two spaces, then 5 indented by four.
    // Elements of an array are named by their index, starting at 0.
    for (const auto& [name, inner] : value.items()) {
        Log::Info("{}{}", indent, name);
        d_logJToken(inner, depth + 1);
    }
}
