#include "server/accounts/Reply.h"

#include "engine/data/JsonBinder.h"

#include <algorithm>

namespace Commands {

namespace {

JsonValue Describe(const Account::Character& character) {
    JsonValue json{
        {"e", character.i_energy}, {"exp", character.i_exp}, {"lv", character.i_level}, {"skins", character.l_skins}};
    if (character.i_rest > 0) json["rest"] = character.i_rest;
    return json;
}

}  // namespace

std::string DescribeUser(const Account* before, const Account& account, int64_t version, bool withGems) {
    JsonValue user{{"hc", std::to_string(version)}};
    const auto write = [&](const char* key, auto Account::*field) {
        if (!before || before->*field != account.*field) user[key] = account.*field;
    };
    if (!before || before->l_videos != account.l_videos) {
        JsonValue counts = JsonValue::object();
        for (const Account::Videos& videos : account.l_videos) counts[videos.s_skin] = videos.i_count;
        user["adItems"] = {{"skins", counts}};
    }
    write("c", &Account::i_coins);

    JsonValue characters = JsonValue::object();
    for (const Account::Character& character : account.l_characters) {
        const bool isKnown = before && std::ranges::find(before->l_characters, character) != before->l_characters.end();
        if (!isKnown) characters[character.s_ID] = Describe(character);
    }
    if (!characters.empty()) user["chars"] = std::move(characters);

    write("exp", &Account::i_exp);
    if (withGems && account.i_gems >= 0) user["g"] = account.i_gems;
    write("lv", &Account::i_level);
    if (!account.s_name.empty()) write("n", &Account::s_name);
    write("wb", &Account::i_firstWin);
    return user.dump();
}

}  // namespace Commands
