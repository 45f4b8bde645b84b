/*
 * Turns an account into the JSON of the game's format. With an earlier state it compares members
 * and tells the changed ones; without one it tells everything known. Simple members go through
 * WireUser, while videos and characters are added to the JSON afterwards under their ids.
 */
#include "server/accounts/Reply.h"

#include "game/records/WireUser.h"

#include <algorithm>

using Tarvik::Utils::JsonValue;

namespace Commands {

namespace {

WireUser::Character WireCharacter(const Account::Character& character) {
    WireUser::Character told{.i_energy = character.i_energy,
                             .i_exp = character.i_exp,
                             .i_level = character.i_level,
                             .l_skins = character.l_skins};
    // 0 means that no wait is running, so the member is left out.
    if (character.i_rest > 0) told.i_refillStart = character.i_rest;
    return told;
}

}  // namespace

std::string DescribeUser(const Account* before, const Account& account, int64_t version, bool withGems) {
    WireUser told{.s_version = std::to_string(version)};
    const auto tell = [&](auto WireUser::* member, auto Account::* field) {
        if (!before || before->*field != account.*field) told.*member = account.*field;
    };
    tell(&WireUser::i_coins, &Account::i_coins);
    tell(&WireUser::i_exp, &Account::i_exp);
    // Gems aren't compared: withGems decides, and a negative amount isn't told.
    if (withGems && account.i_gems >= 0) told.i_gems = account.i_gems;
    tell(&WireUser::i_level, &Account::i_level);
    if (!account.s_name.empty()) tell(&WireUser::s_name, &Account::s_name);
    tell(&WireUser::i_firstWin, &Account::i_firstWin);
    JsonValue user = ToWire(told);

    if (!before || before->l_videos != account.l_videos) {
        // One changed count sends all of them. An empty list becomes an empty object, not a
        // missing member.
        JsonValue& counts = user[WireUser::VIDEOS_KEY][WireUser::SKINS_KEY] = JsonValue::object();
        for (const Account::Videos& videos : account.l_videos) counts[videos.s_skin] = videos.i_count;
    }
    for (const Account::Character& character : account.l_characters) {
        // Characters are compared as a whole, so a single changed value sends that character
        // completely.
        const bool isKnown = before && std::ranges::find(before->l_characters, character) != before->l_characters.end();
        if (!isKnown) user[WireUser::CHARACTERS_KEY][character.s_ID] = ToWire(WireCharacter(character));
    }
    return user.dump();
}

}  // namespace Commands
