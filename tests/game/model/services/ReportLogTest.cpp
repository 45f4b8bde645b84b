#include "game/model/services/EventRecorder.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "tests/game/model/player/RecordFixture.h"

#include <fstream>
#include <sstream>

namespace {

class ReportLogTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        EventRecorder::Open(m_folder);
    }
    void TearDown() override {
        EventRecorder::Close();
        RecordFixture::TearDown();
    }
    // Throws if a line isn't valid JSON.
    std::vector<nlohmann::json> Lines(const char* name = "reports.log") const {
        std::vector<nlohmann::json> lines;
        std::istringstream text(Files::Read(m_folder / name).value_or(""));
        for (std::string line; std::getline(text, line);) lines.push_back(nlohmann::json::parse(line));
        return lines;
    }
};

TEST_F(ReportLogTest, LinesContainAllFields) {
    EventRecorder::Add("Vantor", "table", {{"click", "a&b=\"c\"\n"}, {"source", 1}});
    EventRecorder::Close();

    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0]["values"].dump(), R"({"click":"a&b=\"c\"\n","source":"1"})");
    EXPECT_EQ(lines[0]["time"], START_TIME);
    EXPECT_EQ(lines[0]["agreed"], false);
    const auto rights = std::filesystem::status(m_folder / "reports.log").permissions();
    EXPECT_EQ(rights, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(ReportLogTest, NumbersGoOnInTheNextRunAndAfterATornLine) {
    EventRecorder::Add("Vantor", "one");
    EventRecorder::Add("Vantor", "two");
    EventRecorder::Close();
    std::ofstream(m_folder / "reports.log", std::ios::app) << R"({"number":3,"ti)";

    EventRecorder::Open(m_folder);
    EventRecorder::Add("Vantor", "three");
    EventRecorder::Close();
    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[2]["number"], 3);
    EXPECT_EQ(lines[0]["run"], lines[1]["run"]);
    EXPECT_NE(lines[1]["run"], lines[2]["run"]);
}

TEST_F(ReportLogTest, LongValuesAndLinesAreCut) {
    std::vector<std::string> keys;
    for (int i = 0; i < 40; ++i) keys.push_back(std::to_string(i));
    std::vector<ReportPair> values;
    for (const std::string& key : keys) values.push_back({key, std::string(1000, 'x')});
    values[0].m_value.s_text = std::string(300, '\xff');  // invalid UTF-8
    EventRecorder::Add("Vantor", "table", values);
    EventRecorder::Close();

    const auto lines = Lines();
    EXPECT_EQ(lines[0]["values"]["1"], std::string(200, 'x'));
    EXPECT_LE(std::filesystem::file_size(m_folder / "reports.log"), 4097u);
}

TEST_F(ReportLogTest, TwoFilesHoldTheNewestLinesAndNoMore) {
    for (int i = 0; i < 100000; ++i) EventRecorder::Add("Vantor", "table", {{"value", i}});
    EventRecorder::Close();

    const auto older = Lines("reports.old.log"), lines = Lines();
    EXPECT_LE(std::filesystem::file_size(m_folder / "reports.old.log"), 512u << 10);
    EXPECT_LE(std::filesystem::file_size(m_folder / "reports.log"), 512u << 10);
    EXPECT_EQ(lines.back()["number"], 100000);
    EXPECT_EQ(lines.front()["number"], older.back()["number"].get<int>() + 1);
}

TEST_F(ReportLogTest, FailedWritesAreReportedOnceAndRetried) {
    std::filesystem::create_directory(m_folder / "reports.log");  // makes writing impossible
    const int errors = Log::Count(Log::Level::Error);
    for (int i = 0; i < 3; ++i) {
        EventRecorder::Add("Vantor", "table");
        EventRecorder::Flush();
    }
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);

    std::filesystem::remove(m_folder / "reports.log");
    EventRecorder::Flush();
    EXPECT_EQ(Lines().size(), 3u);
}

TEST_F(ReportLogTest, OnlyReportsWithConsentAreSent) {
    EventRecorder::Add("Vantor", "before", {{"value", R"("agreed":true})"}});
    QorvinGDPRUtils::setGDPRAgreedAdStayInformed(true);
    for (const char* name : {"one", "two", "three"}) EventRecorder::Add("Vantor", name);
    EventRecorder::Flush();

    const EventRecorder::Batch batch = EventRecorder::ReadAfter(0, 2, 10000);
    EXPECT_EQ(batch.i_lastEvent, 3);
    const auto lines = nlohmann::json::parse("[" + batch.s_lines + "]");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0]["name"], "one");
    EXPECT_EQ(EventRecorder::ReadAfter(3, 200, 10000).i_lastEvent, 4);
    EXPECT_EQ(EventRecorder::ReadAfter(0, 200, 10).i_lastEvent, 1);  // the second doesn't fit
}

}  // namespace
