#include "sim/save/save_folder.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <climits>
#include <csignal>

#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"

namespace save_folder_test {

namespace fs = std::filesystem;
using testing::HasSubstr;

struct SaveFolderTest : testing::Test {
    static RunSave SaveOf(std::string town, std::string land) {
        RunSave save;
        save.SaveByKey("save.json", "town", SavedText(std::move(town)));
        save.SaveByKey("land_tiles.json", "land", SavedText(std::move(land)));
        return save;
    }
    // The saved town that a restarted app would find, or "none".
    std::string ReadTown() const {
        const std::optional<RunSave> save = SaveFolder(folder).Read();
        return save ? *save->GetDocumentByKey("save.json", "town") : "none";
    }

    TemporaryFolder root;
    const fs::path folder = root / "NormalGameSave";
};

TEST_F(SaveFolderTest, WritesDocumentsWithTheirKey) {
    RunSave save = SaveOf(R"({"name":"one"})", "{}");
    save.SaveByKey("save.json", "clock", SavedText("5"));
    SaveFolder(folder).Write(save);

    using namespace EncryptHelper;
    const std::string key = CustomHash(MD5Encrypt(R"({"name":"one"})") + MD5Encrypt("5"));
    EXPECT_EQ(ReadFile(folder / "save.json"),
              R"({"key":")" + key +
                  R"(","saveList":[{"key":"town","content":"{\"name\":\"one\"}"},{"key":"clock","content":"5"}]})");
    EXPECT_EQ(ReadFile(folder / "nav.json"), R"({"key":")" + CustomHash("") + R"(","saveList":[]})");
    EXPECT_EQ(SaveFolder(folder).Read()->files, save.files);
}

TEST_F(SaveFolderTest, WritesOnlyWhatHasChanged) {
    SaveFolder saves(folder);
    const auto landsFile = [&] {
        struct stat file {};
        stat((folder / "land_tiles.json").c_str(), &file);
        return file.st_ino;
    };
    saves.Write(SaveOf("1", "wide"));
    const auto before = landsFile();
    saves.Write(SaveOf("2", "wide"));
    EXPECT_EQ(landsFile(), before);
    saves.Write(SaveOf("3", "wider"));
    EXPECT_NE(landsFile(), before);
    EXPECT_EQ(SaveFolder(folder).Read()->files, SaveOf("3", "wider").files);
}

TEST_F(SaveFolderTest, KeepsEveryDamagedSaveBesideTheNext) {
    SaveFolder saves(folder);
    saves.Write(SaveOf("whole", "wide"));
    int damaged = 0;
    const auto damage = [&](const char* name, auto change) {
        change(folder / name);
        const std::optional<std::string> left = ReadFile(folder / name);
        EXPECT_THAT([&] { saves.Read(); }, testing::ThrowsMessage<DamagedSave>(HasSubstr(name)));
        EXPECT_TRUE(fs::exists(folder)) << "reading moves nothing: the folder may be read-only";
        saves.Write(SaveOf("whole", "wide"));
        EXPECT_EQ(ReadTown(), "whole");
        const fs::path kept = folder.native() + ".damaged" + std::to_string(++damaged);
        EXPECT_TRUE(fs::exists(kept));
        EXPECT_EQ(ReadFile(kept / name), left);
    };
    damage("nav.json", [](const fs::path& file) { fs::remove(file); });
    damage("entities.json", [](const fs::path& file) { fs::resize_file(file, 20); });
    damage("land_tiles.json", [](const fs::path& file) {
        std::string text = ReadFile(file).value();
        text[text.find("wide")] = 'h';
        WriteFile(file, text);
    });
}

// The folder's name is so long that the write fails when it renames the damaged save.
TEST_F(SaveFolderTest, HasAWholeSaveAlsoWhileADamagedOneIsReplaced) {
    const fs::path longest = root / std::string(NAME_MAX - std::string_view(".next").size(), 'x');
    SaveFolder saves(longest);
    saves.Write(SaveOf("old", ""));
    fs::remove(longest / "nav.json");
    EXPECT_THROW(saves.Read(), DamagedSave);
    EXPECT_THROW(saves.Write(SaveOf("new", "")), fs::filesystem_error);
    EXPECT_EQ(SaveFolder(longest).Read()->files, SaveOf("new", "").files);
}

TEST_F(SaveFolderTest, KeepsADamagedSaveThoughTheAppEndsWhileItIsReplaced) {
    SaveFolder saves(folder);
    saves.Write(SaveOf("old", ""));
    fs::remove(folder / "nav.json");
    EXPECT_THROW(saves.Read(), DamagedSave);
    saves.Write(SaveOf("new", ""));
    const fs::path kept = folder.native() + ".damaged1";
    fs::rename(folder, folder.native() + ".next");  // As if the app had ended before the last two renames.
    fs::rename(kept, folder);

    EXPECT_EQ(ReadTown(), "new");
    for (const char* town : {"newer", "newest"}) {
        SaveFolder(folder).Write(SaveOf(town, ""));
        EXPECT_EQ(ReadTown(), town);
    }
    EXPECT_THAT(ReadFile(kept / "save.json").value_or(""), HasSubstr("old"));
    EXPECT_FALSE(fs::exists(folder.native() + ".damaged2"));
}

TEST_F(SaveFolderTest, FinishesAWriteThatWasWhole) {
    SaveFolder(folder).Write(SaveOf("old", ""));
    SaveFolder(root / "other").Write(SaveOf("new", ""));
    fs::rename(root / "other", folder.native() + ".next");
    fs::remove(folder / "save.json");  // As if the app had ended while it removed the old save.
    EXPECT_EQ(ReadTown(), "new");
    fs::create_directories(folder.native() + ".new");  // As if the app had ended during a write.
    EXPECT_EQ(ReadTown(), "new");
    SaveFolder(folder).Delete();
    EXPECT_TRUE(fs::is_empty(root.Path()));
}

TEST_F(SaveFolderTest, AFullDiskKeepsTheOldSave) {
    SaveFolder(folder).Write(SaveOf("old", "wide"));
    const pid_t writer = fork();
    if (writer == 0) {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        SaveFolder saves(folder);
        try {
            saves.Write(SaveOf("new", std::string(2000, 'x')));
        } catch (const fs::filesystem_error&) {
            if (fs::exists(folder.native() + ".new")) _exit(2);
            saves.Write(SaveOf("newer", "wide"));
            _exit(0);
        }
        _exit(1);
    }
    int status = 0;
    waitpid(writer, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(ReadTown(), "newer");
}

}  // namespace save_folder_test
