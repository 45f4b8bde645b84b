#include "engine/data/Csv.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/Utils.h"
#include "game/records/Countries.h"
#include "tests/support/ScopedLocale.h"

#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace {

std::vector<Csv::Row> Read(const char* name) { return Csv::Rows(Files::Read(*Resources::FindFile(name)).value_or("")); }

// Returns the comment of the desktop's menu for each language: the last one that a player with this language can see.
std::map<std::string, std::string> MenuComments() {
    const auto assets = Resources::FindFile("texts/texts.csv")->parent_path().parent_path();
    std::istringstream entry(Files::Read(assets.parent_path() / "cmake" / "veldaria.desktop").value_or(""));
    std::map<std::string, std::string> comments;
    for (std::string line; std::getline(entry, line);) {
        std::smatch parts;
        if (!std::regex_match(line, parts, std::regex("Comment(\\[(.*)\\])?=(.*)"))) continue;
        const ScopedLocale locale(parts[2].matched ? parts[2].str() : "C");
        comments[LocalizationController::GetCurrentDeviceLanguage()] = parts[3];
    }
    return comments;
}

// The table of texts, and the comment of the desktop's menu as its last row.
std::vector<Csv::Row> AllTexts() {
    std::vector<Csv::Row> texts = Read("texts/texts.csv");
    std::map<std::string, std::string> comments = MenuComments();
    Csv::Row row{"veldaria.desktop"};
    for (size_t i = 1; i < texts[0].size(); ++i) row.push_back(comments[texts[0][i]]);
    texts.push_back(row);
    return texts;
}

}  // namespace

TEST(TextTable, IsCompleteInEachLanguage) {
    ASSERT_TRUE(Resources::FindFile("texts/texts.csv"));
    const std::vector<Csv::Row> rows = AllTexts();
    const Csv::Row& header = rows[0];
    ASSERT_GE(header.size(), 11u);
    for (size_t i = 2; i < header.size(); ++i) {
        EXPECT_NE(Tarvik::Utils::LangToLabel(header[i]), "English")
            << header[i] << " has no label in LANGUAGES (game/model/shell/Utils.cpp)";
    }

    std::set<std::string> keys;
    for (const Csv::Row& row : rows) {
        SCOPED_TRACE(row[0]);
        EXPECT_TRUE(keys.insert(row[0]).second) << "duplicate key";
        ASSERT_EQ(row.size(), header.size()) << "texts with a comma need quotes";
        const bool isBuilding = row[0].starts_with("building_name_");  // untranslated ones fall back to English
        for (size_t i = 1; i < (isBuilding ? 2 : row.size()); ++i) EXPECT_FALSE(row[i].empty()) << header[i];
    }
    for (const Country& country : COUNTRIES) {
        const std::string code = Country::KeyOf(country.code), theme = "theme_" + (code == "hk" ? "qx" : code);
        for (const std::string& key : {theme, theme + "_desc", "postcard_" + code})
            EXPECT_TRUE(keys.contains(key)) << key;
        for (int level = 1; level <= 16; ++level) {
            for (const char* kind : {"name", "region", "desc"}) {
                const std::string key = fmt::format("building_{}_{}_{}", kind, level, code);
                EXPECT_TRUE(keys.contains(key)) << key;
            }
        }
    }
}

// Numbers and names replace {0}, {1} and, in some texts, a separate X or x. Without it, players wouldn't see them.
TEST(TextTable, KeepsEachPlaceholder) {
    const auto count = [](std::string_view text, std::string_view part) {
        int found = 0;
        for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
        return found;
    };
    int checked = 0;
    for (const Csv::Row& row : Read("texts/texts.csv")) {
        for (const char* placeholder : {"{0}", "{1}", "X", "x"}) {
            const bool isLetter = *placeholder != '{';
            const int expected = isLetter ? std::regex_search(row[1], std::regex(fmt::format("\\b{}\\b", placeholder)))
                                          : count(row[1], placeholder);
            if (expected == 0) continue;
            for (size_t i = 1; i < row.size(); ++i, ++checked)
                EXPECT_EQ(count(row[i], placeholder), expected) << row[0] << ": " << row[i];
        }
    }
    EXPECT_GT(checked, 100);
}

// Each term is translated consistently. texts/terms.csv lists the translations, as word stems that match all inflected
// forms. In addition, a stage must never be called a level, and texts about ending a game must not use the word for
// continuing it.
TEST(TextTable, UsesConsistentTerms) {
    const std::vector<Csv::Row> terms = Read("texts/terms.csv"), texts = AllTexts();
    ASSERT_GT(terms.size(), 4u);
    ASSERT_EQ(Csv::Row(terms[0].begin() + 1, terms[0].end()), Csv::Row(texts[0].begin() + 1, texts[0].end()))
        << "texts.csv and terms.csv need the same languages";
    const std::set<std::string> others{"mp_level_up"};  // a verb
    const auto holds = [](const std::string& text, const std::string& forms) {
        for (size_t at = 0; at <= forms.size();) {
            const size_t end = std::min(forms.find('|', at), forms.size());
            if (text.find(forms.substr(at, end - at)) != std::string::npos) return true;
            at = end + 1;
        }
        return false;
    };
    const auto speaksOf = [](const Csv::Row& text, const Csv::Row& term) {
        return std::regex_search(text[1], std::regex("\\b" + term[1] + "s?\\b", std::regex::icase));
    };
    const auto find = [&terms](std::string_view name) {
        return *std::ranges::find_if(terms, [name](const Csv::Row& term) { return term[0] == name; });
    };
    const Csv::Row stage = find("stage"), level = find("level"), end = find("end"), goOn = find("continue");
    for (const Csv::Row& text : texts) {
        const bool isTale = text[0].starts_with("building_desc_") || text[0].starts_with("building_info_");
        if (isTale || text[0].starts_with("building_name_") || others.contains(text[0])) continue;
        SCOPED_TRACE(text[0]);
        for (size_t language = 2; language < text.size(); ++language) {
            for (const Csv::Row& term : terms) {
                EXPECT_TRUE(!speaksOf(text, term) || holds(text[language], term[language]))
                    << texts[0][language] << ": \"" << text[language] << "\" doesn't contain \"" << term[language]
                    << "\", the word for " << term[0] << " in texts/terms.csv";
            }
            const bool isStage = speaksOf(text, stage) && !speaksOf(text, level);
            EXPECT_FALSE(isStage && holds(text[language], level[language])) << text[language];
            EXPECT_FALSE(speaksOf(text, end) && holds(text[language], goOn[language])) << text[language];
        }
    }
}

// The form of address is defined in assets/README.md. These words belong to other forms.
TEST(TextTable, AddressesPlayersInOneWay) {
    const std::vector<Csv::Row> rows = AllTexts();
    const std::pair<const char*, std::vector<const char*>> others[] = {
        {"t.chinese", {"您"}},
        {"s.chinese", {"您"}},
        {"korean", {"당신", "니다", "십시오"}},
        {"thai", {"ครับ", "ค่ะ", "?"}},
        {"brazilian portuguese", {" tu ", " teu ", " tua ", " vós "}},
        {"russian", {" ты ", " Ты ", " твой", " Твой", " твоя", " твоё", " твои", " Твои", " тебя ", " тебе "}},
        {"french", {" vous ", " Vous ", " votre ", " Votre ", "Veuillez"}},
        {"german", {" Ihnen "}},
    };
    for (const auto& [language, words] : others) {
        const auto column = std::ranges::find(rows[0], language) - rows[0].begin();
        for (const Csv::Row& row : rows) {
            const std::string text = " " + row[size_t(column)] + " ";
            for (const char* word : words) EXPECT_EQ(text.find(word), text.npos) << language << ", " << row[0] << text;
        }
    }
}

// The table of terms in the README must match terms.csv.
TEST(TextTable, HasTheNamesOfTheReadme) {
    const auto terms = *Resources::FindFile("texts/terms.csv");
    const std::string readme = Files::Read(terms.parent_path().parent_path() / "README.md").value_or("");
    size_t found = 0;
    for (const Csv::Row& term : Csv::Rows(Files::Read(terms).value_or(""))) {
        const size_t begin = readme.find("\n| " + term[0] + " ");
        if (begin == readme.npos) continue;
        ++found;
        std::string row = readme.substr(begin + 1, readme.find('\n', begin + 1) - begin - 1);
        std::ranges::replace(row, '|', '\n');
        std::istringstream cells(row);
        std::string cell;
        std::getline(cells, cell);
        std::getline(cells, cell);
        for (size_t language = 2; language < term.size() && std::getline(cells, cell); ++language) {
            const std::string part = term[language].substr(0, term[language].find('|'));
            EXPECT_NE(cell.find(part), cell.npos) << term[0] << ":" << cell << " lacks " << part;
        }
    }
    EXPECT_GT(found, 10u);
}
