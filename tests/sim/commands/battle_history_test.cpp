#include "sim/commands/battle_history.h"

#include <gtest/gtest.h>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "support/expected_log.h"

namespace battle_history_test {

TEST(BattleHistory, WritesLaterWhatTheDiskDidNotTake) {
    const TemporaryFolder folder;
    const auto file = folder / "BattleSave/localFrameData";
    WriteFile(folder / "BattleSave", "in the way");
    BattleHistory history;
    history.Open(file);
    {
        const ExpectedLog log("not on the disk yet");
        history.Add(5, {SyncMessage::AddBuilding, {8, 1}});
    }
    std::filesystem::remove(folder / "BattleSave");
    history.Add(17, {SyncMessage::AddBuilding, {}});
    EXPECT_EQ(ReadFile(file), R"({"FrameIndex":5,"Message":0,"Bytes":[8,1]})"
                              "\n"
                              R"({"FrameIndex":17,"Message":0,"Bytes":[]})"
                              "\n");
}

}  // namespace battle_history_test
