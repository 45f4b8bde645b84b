#include "game/records/NameValidation.h"

#include "game/records/ScoreTable.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

std::string Times(int count, std::string_view text) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

TEST(NameValidation, AcceptsReadableNamesThatFitTheRow) {
    const std::string sound[] = {
        "x",
        std::string(24, 'x'),
        "Zoë",
        "Ann the 2nd",
        "محمد",
        "שָׁלוֹם",  // with vowel points
        "สมชาย้",
        "김민준",
        "नमस्ते",
        "🏠",
        "👩‍👩‍👧‍👦",
        "❤️",
        "🏴󠁧󠁢󠁥󠁮󠁧󠁿",
        "e\u0301\u0302",  // two combining marks on one letter
    };
    for (const std::string& name : sound) EXPECT_TRUE(Tarvik::Utils::NameValidation(name)) << name;

    const std::pair<const char*, std::string> refused[] = {
        {"empty", ""},
        {"too long", std::string(25, 'x')},
        {"too long in 16-bit units", Times(13, "🏠")},
        {"blanks", "   "},
        {"other blanks", "\u00A0\u2003\u3000"},
        {"letters without width", "\u200B\u200D\u2060\uFEFF"},
        {"fillers", "\u3164\u115F\u1160\uFFA0\u2800\u00AD"},
        {"marks alone", "\u0301\u0302"},
        {"a tower", "a" + Times(17, "\u0301")},
        {"a tower within", "Ann" + Times(5, "\u0300") + "a"},
        {"broken letters", "Ann\xC3"},
    };
    for (const auto& [what, name] : refused) EXPECT_FALSE(Tarvik::Utils::NameValidation(name)) << what;
}

TEST(NameValidation, ATableOfScoresHasNoEmptyRow) {
    const auto table = ScoreTable::Read(nlohmann::ordered_json::parse(
        R"({"scores": [{"rank": 1, "name": "  ", "score": 5}, {"rank": 2, "name": "Ann", "score": 4}], "players": 2})"));
    ASSERT_TRUE(table && table->l_rows.size() == 2);
    EXPECT_EQ(table->l_rows[0].s_name, "Player");
    EXPECT_EQ(table->l_rows[1].s_name, "Ann");
}

}  // namespace
