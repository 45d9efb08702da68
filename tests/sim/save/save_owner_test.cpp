#include "sim/save/save_owner.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <map>
#include <random>
#include <thread>

#include "engine/files/files.h"
#include "engine/files/folder_lock.h"
#include "engine/files/temporary_folder.h"

namespace save_owner_test {

namespace fs = std::filesystem;

struct SaveOwnerTest : testing::Test {
    // The names and contents of the current owner's saves.
    std::map<std::string, std::string> Found() const {
        std::map<std::string, std::string> found;
        for (const char* name : {"NormalGameSave/save.json", "NormalGameSaveBackup/save.json",
                                 "EndlessSave/endless.json", "BattleSave/commands"}) {
            if (const auto text = ReadFile(saves / name)) found[name] = *text;
        }
        return found;
    }

    TemporaryFolder root;
    const fs::path saves = root / "Save";
};

TEST_F(SaveOwnerTest, WhatIsNobodysGoesToTheFirst) {
    WriteFile(saves / "NormalGameSave/save.json", "old");
    GiveSavesTo("Player_1", saves);
    EXPECT_EQ(Found().size(), 1u);
    GiveSavesTo("Player_2", saves);
    EXPECT_TRUE(Found().empty());
    WriteFile(saves / "NormalGameSave/save.json", "his");
    GiveSavesTo("Player_1", saves);
    EXPECT_EQ(ReadFile(saves / "NormalGameSave/save.json"), "old");

    fs::remove(saves / "Owner");  // Somebody may delete this file. The saves must still work.
    GiveSavesTo("Player_2", saves);
    GiveSavesTo("Player_3", saves);
    EXPECT_TRUE(Found().empty());
    GiveSavesTo("Player_2", saves);
    EXPECT_EQ(ReadFile(saves / "NormalGameSave/save.json"), "old");
    EXPECT_EQ(ReadFile(saves / "NormalGameSave.other/save.json"), "his");
}

TEST_F(SaveOwnerTest, TheFoldersLockStaysInPlace) {
    const FolderLock lock(saves);
    GiveSavesTo("Player_1", saves);
    GiveSavesTo("Player_2", saves);
    EXPECT_TRUE(fs::is_empty(saves / "Others/Player_1"));
}

TEST_F(SaveOwnerTest, ADamagedNoteOfTheOwnerHidesNothing) {
    for (const std::string& damaged : {std::string(), std::string(8, '\0')}) {
        GiveSavesTo("Player_1", saves);
        WriteFile(saves / "NormalGameSave/save.json", "hers");
        WriteFile(saves / "Owner", damaged);
        GiveSavesTo("Player_1", saves);
        EXPECT_EQ(ReadFile(saves / "NormalGameSave/save.json"), "hers");
        EXPECT_EQ(OwnerOfSaves(saves), "Player_1");
    }
}

TEST_F(SaveOwnerTest, EachFindsAllOfHisWheneverTheAppIsKilled) {
    const std::string players[] = {"Player_1", "Player_2", "http%3A%2F%2Felsewhere/Player_1"};
    std::map<std::string, std::map<std::string, std::string>> own;
    for (const std::string& player : players) {
        GiveSavesTo(player, saves);
        WriteFile(saves / "NormalGameSave/save.json", player);
        WriteFile(saves / "NormalGameSaveBackup/save.json", player);
        if (player != players[1]) WriteFile(saves / "EndlessSave/endless.json", player);
        if (player != players[2]) WriteFile(saves / "BattleSave/commands", player);
        own[player] = Found();
    }
    const auto start = std::chrono::steady_clock::now();
    GiveSavesTo(players[0], saves);
    const auto aChange = std::chrono::steady_clock::now() - start;
    std::mt19937 random(1);
    int cutOff = 0;
    for (int round = 0; round < 100; ++round) {
        int begun[2];
        ASSERT_EQ(pipe(begun), 0);
        const pid_t app = fork();
        if (app == 0) {
            for (size_t next = size_t(round);; ++next) {
                GiveSavesTo(players[next % 3], saves);
                if (next == size_t(round) && write(begun[1], "!", 1) != 1) _exit(1);
            }
        }
        char mark;
        EXPECT_EQ(read(begun[0], &mark, 1), 1);  // Waits until the child process is at work.
        close(begun[0]);
        close(begun[1]);
        std::this_thread::sleep_for(aChange * int(random() % 300) / 100);
        kill(app, SIGKILL);
        waitpid(app, nullptr, 0);
        cutOff += Found() != own[OwnerOfSaves(saves).value()];
        const std::string& back = players[random() % 3];
        GiveSavesTo(back, saves);
        ASSERT_EQ(Found(), own[back]) << "round " << round;
    }
    EXPECT_GT(cutOff, 0);
}

TEST_F(SaveOwnerTest, AFullDiskCostsNothing) {
    GiveSavesTo("Player_1", saves);
    WriteFile(saves / "NormalGameSave/save.json", "hers");
    const pid_t app = fork();
    if (app == 0) {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit nothing{0, 0};
        setrlimit(RLIMIT_FSIZE, &nothing);
        try {
            GiveSavesTo("Player_2", saves);
        } catch (const fs::filesystem_error&) {
            GiveSavesTo("Player_1", saves);  // Switching back must work without free disk space.
            _exit(0);
        }
        _exit(1);
    }
    int status = 0;
    waitpid(app, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(ReadFile(saves / "NormalGameSave/save.json"), "hers");
}

}  // namespace save_owner_test
