#include "engine/files/preferences.h"

#include <gmock/gmock.h>

#include <chrono>
#include <optional>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "support/expected_log.h"

namespace preferences_test {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

struct PreferencesTest : testing::Test {
    PreferencesTest() { Restart(); }

    void Restart() {
        preferences.reset();
        preferences.emplace(file, mainThread, workers);
    }
    // Returns the value that the next start would find if the app were killed now.
    std::string GetAfterCrash(const char* key) {
        const fs::path copy = folder / "after crash";
        CopyFolder(file.parent_path(), copy);
        return Preferences(copy / file.filename(), mainThread, workers).GetString(key);
    }

    TemporaryFolder folder;
    const fs::path file = folder / "app" / "preferences.json";
    ManualTime time;
    MainThread mainThread{time};
    Workers workers{mainThread};
    std::optional<Preferences> preferences;
};

TEST_F(PreferencesTest, KeepsTypedValuesOverRestarts) {
    preferences->SetInt("games", -2147483647);
    preferences->SetFloat("volume", 0.1f);
    preferences->SetString("name", "塔 \"one\"\n");
    preferences->SetInt("gone", 1);
    preferences->Erase("gone");
    preferences->SetInt("changed", 1);
    preferences->SetString("changed", "text now");
    Restart();
    EXPECT_EQ(preferences->GetInt("games"), -2147483647);
    EXPECT_EQ(preferences->GetFloat("volume"), 0.1f);
    EXPECT_EQ(preferences->GetString("name"), "塔 \"one\"\n");
    EXPECT_EQ(preferences->GetInt("gone", 7), 7);
    EXPECT_EQ(preferences->GetInt("changed", 7), 7);
    EXPECT_EQ(preferences->GetString("changed"), "text now");
    preferences->EraseAll();
    Restart();
    EXPECT_FALSE(preferences->HasKey("games") || preferences->HasKey("volume") || preferences->HasKey("name"));
}

TEST_F(PreferencesTest, KeepWhatAnotherGameHasWrittenWhileThisOneWaited) {
    Preferences other(file, mainThread, workers);
    other.SetInt("paid", 1);
    other.Flush();
    preferences->ReadAgain();
    preferences->SetInt("port", 1);
    Restart();
    EXPECT_TRUE(preferences->HasKey("paid"));
}

TEST_F(PreferencesTest, LeaveTheFileToTheNextGameOnceFlushed) {
    preferences->SetInt("volume", 1);
    mainThread.RunQueued();  // A worker begins to write the file.
    preferences->SetInt("volume", 2);
    preferences->Flush();
    Preferences next(file, mainThread, workers);
    next.SetInt("volume", 3);
    next.Flush();
    preferences.reset();
    Restart();
    EXPECT_EQ(preferences->GetInt("volume"), 3);
}

TEST_F(PreferencesTest, AreOnTheDiskSoonAfterAChange) {
    preferences->SetString("name", "first");
    preferences->Flush();
    EXPECT_EQ(GetAfterCrash("name"), "first");
    for (const char* name : {"second", "third"}) {
        preferences->SetString("name", "not for long");
        preferences->SetString("name", name);
        const auto giveUp = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (GetAfterCrash("name") != name && std::chrono::steady_clock::now() < giveUp) mainThread.RunQueued();
        EXPECT_EQ(GetAfterCrash("name"), name);
    }
}

TEST_F(PreferencesTest, GoOnFromTheirBackupWhenTheFileIsDamaged) {
    preferences->SetString("proof", "of who plays");
    Restart();
    preferences.reset();
    WriteFile(file, "");
    const ExpectedLog log("Preferences are damaged");
    for (int start = 0; start < 2; ++start) {
        Restart();
        EXPECT_EQ(preferences->GetString("proof"), "of who plays");
    }
    EXPECT_TRUE(fs::exists(file)) << "there are two copies again";
    preferences->EraseAll();
    preferences.reset();
    WriteFile(file, "");
    Restart();
    EXPECT_FALSE(preferences->HasKey("proof")) << "what was deleted stays so";
}

TEST_F(PreferencesTest, ASecretIsGoneFromTheirBackupToo) {
    preferences->SetString("guest", "of who plays");
    preferences->SetString("session", "open");
    Restart();
    preferences->EraseForGood("session");
    preferences.reset();
    fs::remove(file);
    Restart();
    EXPECT_FALSE(preferences->HasKey("session"));
    EXPECT_EQ(preferences->GetString("guest"), "of who plays");

    preferences->SetString("session", "open");
    Restart();
    fs::create_directories(file.native() + ".backup.unfinished/in the way");  // No new backup can be written.
    preferences->EraseForGood("session");
    EXPECT_FALSE(fs::exists(file.native() + ".backup"));
    EXPECT_EQ(GetAfterCrash("guest"), "of who plays");
}

TEST_F(PreferencesTest, KeepADamagedFileBeside) {
    preferences.reset();
    WriteFile(file, "{\"ints\":{\"keys\":[\"games\"],\n\"values\":[1,");
    const ExpectedLog log("Preferences are damaged");
    Restart();
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr(file.string() + ":2:13: ")));
    EXPECT_EQ(preferences->GetInt("games", 7), 7);
    preferences->SetInt("games", 2);
    preferences->Flush();
    EXPECT_THAT(ReadFile(file.string() + ".damaged"), testing::Optional(HasSubstr("[1,")));
}

TEST_F(PreferencesTest, LeaveAFileThatCannotBeOpenedJustNow) {
    preferences->SetString("proof", "of who plays");
    preferences.reset();
    const fs::path aside = folder / "aside";
    fs::rename(file, aside);
    fs::create_symlink(file.filename(), file);  // Not even the superuser can read a link to itself.
    EXPECT_THROW(Restart(), fs::filesystem_error);
    EXPECT_TRUE(fs::is_symlink(file));
    fs::rename(aside, file);
    Restart();
    EXPECT_EQ(preferences->GetString("proof"), "of who plays");
}

TEST_F(PreferencesTest, TryAgainAfterAFailedWrite) {
    preferences->SetInt("games", 1);
    fs::create_directories(file);  // A folder in its place makes every write fail.
    const ExpectedLog log("Preferences are not saved");
    while (log.Lines().empty()) mainThread.RunQueued();
    EXPECT_EQ(log.Lines().size(), 1u);
    fs::remove(file);
    Restart();
    EXPECT_EQ(preferences->GetInt("games"), 1);
}

}  // namespace preferences_test
