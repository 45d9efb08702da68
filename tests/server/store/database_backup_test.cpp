#include "server/store/database_backup.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "server/store/database.h"
#include "server/store/transaction.h"

namespace database_backup_test {

constexpr const char* Steps[] = {"CREATE TABLE walls (height INTEGER, name TEXT COLLATE NOCASE, state TEXT)",
                                 "CREATE INDEX walls_by_name ON walls (name)"};

struct DatabaseBackup : testing::Test {
    void Start() {
        database.reset();
        RestoreOrBackUp(file, Steps, "SELECT 1 FROM walls WHERE state <> 'sound'");
        database.emplace(file, Steps, Database::Use::Alone);
    }
    // Former versions of the game kept a write-ahead log, as the program `server` does.
    void StartFormerVersion() {
        database.reset();
        database.emplace(file, Steps);
    }
    void Add() {
        Transaction db(*database);
        db.Run("INSERT INTO walls VALUES (1, 'north', 'sound')");
        db.Commit();
    }
    int64_t Count() { return *Transaction(*database).One<int64_t>("SELECT count(*) FROM walls"); }

    const TemporaryFolder folder;
    const std::filesystem::path file = folder / "a.db";
    std::optional<Database> database;
};

TEST_F(DatabaseBackup, BringsBackTheLastStart) {
    Start();
    Add();
    database.reset();
    Start();
    const std::string copied = database->Copy();
    StartFormerVersion();
    Add();
    // A copy of the whole folder: the newest changes are not in the database's file yet, but in its log.
    const TemporaryFolder killed;
    CopyFolder(folder.Path(), killed.Path());
    database.reset();

    const std::string rubbish(5000, 'x');
    std::string torn = copied;
    torn.replace(torn.size() - 4000, 4000, 4000, 'x');
    const auto with = [&](std::string_view text, std::string_view other) {
        std::string changed = copied;
        return changed.replace(changed.find(text), text.size(), other);
    };
    for (const std::string& damaged :
         {std::string(), rubbish, torn, copied.substr(0, copied.size() / 2), with("NOCASE", "NOGASE"),
          with("height", "weight"), with("north", "forth"), with("sound", "found")}) {
        WriteFile(file, damaged);
        Start();
        EXPECT_EQ(Count(), 1);
        database.reset();
        EXPECT_TRUE(std::filesystem::remove(file.native() + ".damaged"));
    }
    CopyFolder(killed.Path(), folder.Path());
    WriteFile(file, rubbish);
    Start();
    EXPECT_EQ(Count(), 1);
}

// The game crashed here. The player went on at another computer, and copies the newer database back.
TEST_F(DatabaseBackup, TheLogOfACrashDoesNotUndoANewerDatabase) {
    for (const bool hasFormerVersionCrashed : {false, true}) {
        Start();
        if (hasFormerVersionCrashed) StartFormerVersion();
        Add();
        const TemporaryFolder crashed;
        CopyFolder(folder.Path(), crashed.Path());
        Start();
        Add();
        const int64_t newest = Count();
        const std::string copied = ReadFile(file).value();
        database.reset();
        CopyFolder(crashed.Path(), folder.Path());
        WriteFile(file, copied);
        Start();
        EXPECT_EQ(Count(), newest);
    }
}

// A rollback journal is left if the game is killed during a commit.
TEST_F(DatabaseBackup, KeepsTheJournalOfALostDatabaseFromTheBackup) {
    Start();
    Add();
    database.reset();
    std::filesystem::remove(file);
    WriteFile(file.native() + "-journal", "of the lost database");
    Start();
    database.reset();
    WriteFile(file, "rubbish");
    Start();
    EXPECT_EQ(ReadFile(file.native() + ".damaged-journal"), "of the lost database");
    EXPECT_EQ(ReadFile(file.native() + ".damaged2"), "rubbish");
}

TEST_F(DatabaseBackup, BeginsAnewWhereTheBackupIsDamagedToo) {
    Start();
    Add();
    database.reset();
    const std::string last(5000, 'x'), before(5000, 'y');
    WriteFile(file, last);
    WriteFile(file.native() + ".backup", before);
    WriteFile(file.native() + ".damaged-wal", "a log whose database was not put aside any more");
    Start();
    EXPECT_EQ(Count(), 0);
    EXPECT_EQ(ReadFile(file.native() + ".damaged2"), last);
    EXPECT_EQ(ReadFile(file.native() + ".damaged3"), before);
}

TEST_F(DatabaseBackup, LeavesTheFileOfANewerServerAlone) {
    Start();
    Add();
    database.reset();
    EXPECT_THROW(RestoreOrBackUp(file, {}, "SELECT 1"), DatabaseError);
    Start();
    EXPECT_EQ(Count(), 1);
}

}  // namespace database_backup_test
