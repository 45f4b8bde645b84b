#include "engine/data/Csv.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace {

TEST(Format, WritesNumbersInTheFormsOfTheGame) {
    struct Case {
        double d_value;
        const char* s_format;
        const char* s_text;
    };
    for (const Case& c : std::initializer_list<Case>{
             {5, "D2", "05"},
             {-1, "D2", "-01"},
             {125, "D2", "125"},
             {5.9, "D2", "05"},
             {0, "N0", "0"},
             {1234567, "N0", "1,234,567"},
             {999.5, "N0", "1,000"},
             {0.5, "N0", "1"},
             {2.5, "N0", "3"},
             {-2.5, "N0", "-3"},
             {-0.4, "N0", "0"},
             {0.04, "N0", "0"},
             {0.05, "N1", "0.1"},
             {0.96, "N1", "1.0"},
             {1.005, "N2", "1.01"},
             {-1234.5, "N2", "-1,234.50"},
             {1234.5, "F1", "1234.5"},
             {1e21, "F0", "1000000000000000000000"},
             {3, "0.##", "3"},
             {0.126, "0.##", "0.13"},
             {0.1, "0.##", "0.1"},
             {0, "0.##", "0"},
             {0, "#,#", ""},
             {0.3, "#,#", ""},
             {999, "#,#", "999"},
             {1234567, "#,#", "1,234,567"},
             {7, "00.0", "07.0"},
             {1234.5, "#,##0.00", "1,234.50"},
             {12, "x0 pieces", "x12 pieces"},
             {3.25, "", "3.25"},
             {-0.0, "", "0"},
         }) {
        EXPECT_EQ(Format::Number(c.d_value, c.s_format), c.s_text) << c.d_value << " as " << c.s_format;
    }
    EXPECT_EQ(Format::Number(0.1f), "0.1");
    EXPECT_EQ(Format::Number(16777216.0f, "N0"), "16,777,216");
    EXPECT_EQ(Format::Number(INT64_MIN, "N0"), "-9,223,372,036,854,775,808");
}

TEST(Format, FillsPlaceholdersAndSurvivesBadPatterns) {
    EXPECT_EQ(Format::Text("{0:D2}:{1:D2}", 2, 5), "02:05");
    EXPECT_EQ(Format::Text("{1} {0} {1}", "a", std::string("é")), "é a é");
    EXPECT_EQ(Format::Text("[{0,4}|{1,-4}]", 12, "é"), "[  12|é   ]");
    EXPECT_EQ(Format::Text("{{0}} {0:N1}", 2.25f), "{0} 2.3");
    EXPECT_EQ(Format::Text("{3} {x} {0 {", 1), "{3} {x} {0 {");
    EXPECT_EQ(Format::Text("{0}", "{1}"), "{1}") << "inserted values aren't parsed again";
}

TEST(Parse, AcceptsOnlyCompleteNumbers) {
    EXPECT_EQ(Parse::Int(" 12 "), 12);
    EXPECT_EQ(Parse::Int("-2147483648"), INT32_MIN);
    EXPECT_EQ(Parse::Int("+7"), 7);
    EXPECT_EQ(Parse::Float("1.5"), 1.5f);
    EXPECT_EQ(Parse::Double("-1e3"), -1000);
    for (const char* text : {"", " ", "12a", "1 2", "1.5", "2147483648", "0x10", "+-1"}) {
        EXPECT_FALSE(Parse::Int(text)) << text;
    }
    for (const char* text : {"", "1,5", "nan", "inf", "1e999", "1.5f"}) {
        EXPECT_FALSE(Parse::Double(text)) << text;
    }
}

TEST(Utf8, CountsNamesIn16BitUnits) {
    EXPECT_EQ(Utf8::Utf16Length("a\u00e9\u4e2d\U0001F3E0"), 5);
    EXPECT_EQ(Utf8::TruncateUtf16("ab\U0001F3E0c", 3), "ab") << "never splits a character";
    EXPECT_EQ(Utf8::TruncateUtf16("ab\U0001F3E0c", 4), "ab\U0001F3E0");
    EXPECT_EQ(Utf8::Utf16Length("\xff\xc3"), 2);
    EXPECT_EQ(Utf8::ReplaceInvalid("a\xff\xe4\xb8z"), "a\uFFFD\uFFFD\uFFFDz");
    EXPECT_FALSE(Utf8::IsValid("\xc0\xaf")) << "overlong encoding";
    EXPECT_FALSE(Utf8::IsValid("\xed\xa0\x80")) << "half of a surrogate pair";
    for (const char32_t code : {U'a', U'é', U'中', char32_t(0x1F3E0)}) {
        size_t position = 0;
        const std::string text = Utf8::FromCode(code);
        EXPECT_EQ(Utf8::Next(text, position), code);
        EXPECT_EQ(position, text.size());
    }
}

TEST(Csv, ReadsQuotesAndSkipsRowsWithoutFields) {
    const Csv csv("key,english,german\r\na,\"x, \"\"y\"\"\",\n\n\r\nb,\"two\nlines\"\nc,1,2");
    ASSERT_EQ(csv.RowCount(), 3);
    EXPECT_EQ(csv.Cell(0, "english"), "x, \"y\"");
    EXPECT_EQ(csv.Cell(0, "german"), "");
    EXPECT_EQ(csv.Cell(1, "english"), "two\nlines");
    EXPECT_EQ(csv.Cell(1, "german"), "") << "the row has fewer cells";
    EXPECT_EQ(csv.Cell(2, "german"), "2");
    EXPECT_EQ(csv.Cell(2, "french"), "");
    EXPECT_EQ(Csv::Rows("a,").front().size(), 2u);
    EXPECT_EQ(Csv::Rows("\"never closed").size(), 1u);
    EXPECT_TRUE(Csv::Rows("").empty());
}

class InTimeZone : public testing::Test {
protected:
    void Use(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
    void TearDown() override {
        unsetenv("TZ");
        tzset();
    }
};

TEST_F(InTimeZone, MomentsGoToLocalTimeAndBack) {
    Use("CET-1CEST,M3.5.0,M10.5.0/3");
    const DateTime winter = DateTime::Local(1704067200.25);  // 2024-01-01 00:00 UTC
    EXPECT_EQ(winter.i_hour, 1);
    EXPECT_EQ(winter.i_weekDay, 1);
    EXPECT_EQ(winter.LocalToUnix(), 1704067200.25);
    EXPECT_EQ(DateTime::Local(1719792000).i_hour, 2) << "summer time";
    EXPECT_EQ(DateTime::Utc(-0.5).i_year, 1969);
    EXPECT_EQ(DateTime::Utc(-0.5).UtcToUnix(), -0.5);

    DateTime nextMonth = winter.Date();
    nextMonth.i_day += 31;
    EXPECT_EQ(DateTime::Local(nextMonth.LocalToUnix()).i_month, 2);
    EXPECT_LT(DateTime::Utc(1e300).i_year, 10000) << "an invalid time is clamped";
}

}  // namespace
