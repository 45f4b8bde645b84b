#include "engine/base/Log.h"

#include "engine/base/LogFormat.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>

namespace {

TEST(Log, TellsTheJournalThePriorityOfEachLine) {
    std::FILE* journal = std::tmpfile();
    const int before = dup(STDERR_FILENO);
    dup2(fileno(journal), STDERR_FILENO);
    struct stat file{};
    fstat(STDERR_FILENO, &file);
    const auto write = [](const std::string& stream) {
        setenv("JOURNAL_STREAM", stream.c_str(), 1);
        Log::SetTimestamps(true);
        Log::Warning("late");
        Log::Error("lost");
    };
    write(std::to_string(file.st_dev) + ":" + std::to_string(file.st_ino));
    write("8:12345");  // standard error was redirected to a file
    unsetenv("JOURNAL_STREAM");
    Log::SetTimestamps(false);
    dup2(before, STDERR_FILENO);
    close(before);

    std::string text(1000, '\0');
    std::rewind(journal);
    text.resize(std::fread(text.data(), 1, text.size(), journal));
    std::fclose(journal);
    EXPECT_TRUE(text.starts_with("<4>late\n<3>lost\n2")) << text;
    EXPECT_TRUE(text.ends_with(" error lost\n")) << text;
}

}  // namespace
