#include "engine/data/RollingFile.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(RollingFile, KeepsTheNewestLinesAndDropsOnlyOneThatIsTooLong) {
    const TemporaryFolder folder;
    const std::string one(60, '1'), two(60, '2'), three(60, '3');
    RollingFile log(folder / "log", folder / "old", 100);
    for (const std::string& line : {one, two, three, std::string(200, 'x')}) {
        log.Add(line);
        log.Flush();
    }
    EXPECT_EQ(log.Read(), two + "\n" + three + "\n");
}
