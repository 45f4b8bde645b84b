#include "engine/data/Csv.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"

#include <gtest/gtest.h>

#include <set>

TEST(TextTable, IsCompleteInEachLanguage) {
    const auto file = Resources::FindFile("texts/texts.csv");
    ASSERT_TRUE(file);
    const std::vector<Csv::Row> rows = Csv::Rows(Files::Read(*file).value_or(""));
    const Csv::Row header = {"key",      "english", "t.chinese", "s.chinese",
                             "japanese", "korean",  "thai",      "brazilian portuguese",
                             "russian",  "french",  "german"};
    ASSERT_FALSE(rows.empty());
    EXPECT_EQ(rows[0], header);

    std::set<std::string> keys;
    for (const Csv::Row& row : rows) {
        SCOPED_TRACE(row[0]);
        EXPECT_TRUE(keys.insert(row[0]).second) << "twice";
        ASSERT_EQ(row.size(), header.size());                          // a comma without quotes would add a cell
        const bool isBuilding = row[0].starts_with("building_name_");  // falls back to English
        for (size_t i = 1; i < (isBuilding ? 2 : row.size()); ++i) EXPECT_FALSE(row[i].empty()) << header[i];
    }
    for (const char* country : {"us", "ru", "uk", "hk", "fr", "cn"}) {
        for (int level = 1; level <= 16; ++level) {
            EXPECT_TRUE(keys.contains(fmt::format("building_name_{}_{}", level, country)));
        }
    }
}
