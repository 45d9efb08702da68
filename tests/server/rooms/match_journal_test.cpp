#include "server/rooms/match_journal.h"

#include <gmock/gmock.h>

#include "engine/files/temporary_folder.h"
#include "server/rooms/full_disk.h"

namespace match_journal_test {

TEST(MatchJournal, GoesOnBehindWhatAKillHasCutOff) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder / "match";
    MatchJournal journal(file);
    std::vector<int64_t> entered;
    const auto read = [&] { MatchJournal::Read(file, [&](const auto& event) { entered.push_back(*event.entered); }); };
    for (const int64_t player : {1, 2}) journal.Add({.entered = player});
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - 3);
    read();
    journal.Add({.entered = 3});
    read();
    EXPECT_THAT(entered, testing::ElementsAre(1, 1, 3));
}

TEST(MatchJournal, DoesNotFillTheDisk) {
    const TemporaryFolder folder;
    MatchJournal journal(folder / "match");
    const MatchEvent large = {.frame = std::vector<uint8_t>(10 << 20)};
    for (int i = 0; i < 3; ++i) journal.Add(large);
    EXPECT_TRUE(exists(folder / "match"));
    for (int i = 0; i < 3; ++i) journal.Add(large);
    EXPECT_FALSE(exists(folder / "match"));
}

TEST(MatchJournal, WritesWhatAFullDiskHasRefusedOnceThereIsRoom) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder / "match";
    MatchJournal journal(file);
    journal.Add({.entered = 1});
    {
        const FullDisk full;
        for (const int64_t player : {2, 3}) journal.Add({.entered = player});
    }
    const std::filesystem::path left = *std::filesystem::directory_iterator(folder.Path());
    EXPECT_THROW(MatchJournal::Read(left, [](const auto&) {}), std::runtime_error) << "players have seen more";
    journal.Add({.entered = 4});
    std::vector<int64_t> entered;
    MatchJournal::Read(file, [&](const MatchEvent& event) { entered.push_back(*event.entered); });
    EXPECT_THAT(entered, testing::ElementsAre(1, 2, 3, 4));
}

}  // namespace match_journal_test
