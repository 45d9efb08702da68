#include "server/rooms/match_journal.h"

#include <gtest/gtest.h>

#include "engine/files/temporary_folder.h"

namespace match_journal_test {

TEST(MatchJournal, DoesNotFillTheDisk) {
    const TemporaryFolder folder;
    MatchJournal journal(folder / "match");
    const MatchEvent large = {.frame = std::vector<uint8_t>(10 << 20)};
    for (int i = 0; i < 3; ++i) journal.Add(large);
    EXPECT_TRUE(exists(folder / "match"));
    for (int i = 0; i < 3; ++i) journal.Add(large);
    EXPECT_FALSE(exists(folder / "match"));
}

}  // namespace match_journal_test
