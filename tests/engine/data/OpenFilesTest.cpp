#include "engine/data/OpenFiles.h"

#include "engine/data/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <fstream>

namespace {

void Write(const std::filesystem::path& file, const char* text) { std::ofstream(file) << text; }

TEST(OpenFiles, KeptFilesSurviveAnUpdate) {
    const TemporaryFolder folder;
    std::filesystem::create_directory(folder / "below");
    Write(folder / "replaced", "old");
    Write(folder / "below" / "removed", "old");
    OpenFiles::Keep(folder);

    Write(folder / "new", "new");
    std::filesystem::rename(folder / "new", folder / "replaced");
    std::filesystem::remove_all(folder / "below");
    Write(folder / "added", "new");
    EXPECT_FALSE(OpenFiles::Exists(folder / "added"));
    EXPECT_TRUE(OpenFiles::Exists(folder / "below" / "removed"));
    EXPECT_EQ(Files::Read(folder / "replaced"), "old");
    EXPECT_EQ(Files::Read(folder / "replaced"), "old");  // from its beginning again
    EXPECT_EQ(Files::Read(folder / "below" / "removed"), "old");
}

TEST(OpenFiles, KeepsMoreFilesThanTheUsualLimit) {
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit low{64, before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &low);
    const TemporaryFolder folder;
    for (int i = 0; i < 100; ++i) Write(folder / std::to_string(i), "old");
    OpenFiles::Keep(folder);
    rlimit after{};
    getrlimit(RLIMIT_NOFILE, &after);
    setrlimit(RLIMIT_NOFILE, &before);

    EXPECT_EQ(after.rlim_cur, low.rlim_cur);
    std::filesystem::remove_all(folder);
    for (int i = 0; i < 100; ++i) EXPECT_EQ(Files::Read(folder / std::to_string(i)), "old") << i;
}

}  // namespace
