#include "engine/platform/Driver.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

namespace fs = std::filesystem;

// Runs the game in a process of its own, because "restart" and "quit" end the program. Returns its answers.
std::vector<std::string> Drive(const std::string& commands, const std::string& options = "") {
    const fs::path folder = fs::temp_directory_path() / fmt::format("driver-test-{}", getpid());
    fs::create_directories(folder);
    std::ofstream(folder / "script") << commands;
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "game";
    const std::string line = fmt::format(R"("{}" --drive {} < "{}" > "{}")", game.string(), options,
                                         (folder / "script").string(), (folder / "answers").string());
    EXPECT_EQ(std::system(line.c_str()), 0) << line;
    std::vector<std::string> answers;
    std::ifstream file(folder / "answers");
    for (std::string answer; std::getline(file, answer);) answers.push_back(answer);
    fs::remove_all(folder);
    return answers;
}

std::string ReadFile(const fs::path& path) {
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

TEST(Driver, AnswersEachCommandWithOneLineEvenAcrossARestart) {
    const std::vector<std::string> expected = {R"({"ok":true,"frame":3})",
                                               R"({"ok":false,"error":"unknown command 'dance': see help"})",
                                               R"({"ok":false,"error":"no command: see help"})",
                                               R"({"ok":false,"error":"'many' isn't a number"})",
                                               R"({"ok":true,"frame":9})",   // 0.1 s are six frames
                                               R"({"ok":true,"frame":10})",  // rounded up to a whole frame
                                               R"({"ok":true})",
                                               R"({"ok":true,"frame":10})",  // while paused, time passes without frames
                                               R"({"ok":true})",
                                               R"({"ok":true})",
                                               R"({"ok":true,"frame":1})",  // counts from 0 again after the restart
                                               R"({"ok":true})"};
    EXPECT_EQ(Drive("frames 3\ndance\n\nframes many\nseconds 0.1\nseconds 0.001\npause\nseconds 5\nresume\n"
                    "restart\nframes 1\nquit\nframes 1\n"),
              expected);
}

TEST(Driver, TheSameScriptGivesTheSameAnswersAndPictures) {
    const fs::path folder = fs::temp_directory_path() / fmt::format("driver-shots-{}", getpid());
    fs::create_directories(folder);
    const fs::path first = folder / "first.png", second = folder / "second.png";
    const auto script = [](const fs::path& shot) {
        return fmt::format("events on\nseconds 1\nshot \"{}\"\ntree\nseconds 2\nquit\n", shot.string());
    };
    const std::vector<std::string> answers = Drive(script(first), "--seed 7 --size 360x640");
    EXPECT_EQ(answers, Drive(script(second), "--seed 7 --size 360x640"));
    EXPECT_GT(ReadFile(first).size(), 100u);
    EXPECT_EQ(ReadFile(first), ReadFile(second));
    fs::remove_all(folder);
}

TEST(Driver, QuotedWordsMayContainSpaces) {
    Driver::Add("test-words", "", [](const Driver::Arguments& given) {
        return Driver::Value{{"words", given.l_words}, {"rest", given.RestFrom(1)}};
    });
    EXPECT_EQ(Driver::Execute(R"(test-words  "a b".c  d "e"  f )"),
              R"({"ok":true,"words":["a b.c","d","e","f"],"rest":"d \"e\"  f "})");
}

}  // namespace
