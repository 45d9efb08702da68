#include "engine/files/files.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <random>
#include <thread>

#include "engine/files/folder_lock.h"
#include "engine/files/temporary_folder.h"

namespace files_test {

namespace fs = std::filesystem;

struct FilesTest : testing::Test {
    template <typename Work>
    static pid_t Fork(Work work) {
        const pid_t child = fork();
        if (child) return child;
        work();
        _exit(0);
    }

    TemporaryFolder folder;
};

TEST_F(FilesTest, AKilledWriteLeavesTheOldOrTheNewContent) {
    const fs::path file = folder / "save.json";
    const std::string contents[] = {std::string(3'000'000, 'a'), std::string(5'000'000, 'b')};
    WriteFile(file, contents[0]);
    std::mt19937 random(1);
    int halfWritten = 0;
    for (int round = 0; round < 100; ++round) {
        const pid_t writer = Fork([&] {
            for (int i = 0;; ++i) WriteFile(file, contents[i % 2]);
        });
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 20000));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        const std::string content = ReadFile(file).value();
        ASSERT_TRUE(content == contents[0] || content == contents[1]) << "round " << round;
        halfWritten += fs::exists(folder / "save.json.unfinished");
    }
    EXPECT_GT(halfWritten, 0);
}

TEST_F(FilesTest, AFileThatIsBeingRenamedIsThereOrNot) {
    const fs::path file = folder / "events", renamed = folder / "old events";
    WriteFile(file, "all");
    const pid_t renamer = Fork([&] {
        for (;;) {
            fs::rename(file, renamed);
            fs::rename(renamed, file);
        }
    });
    for (int i = 0; i < 50'000; ++i) EXPECT_EQ(ReadFile(file).value_or("all"), "all");
    kill(renamer, SIGKILL);
    waitpid(renamer, nullptr, 0);
}

TEST_F(FilesTest, ADiskThatIsFullKeepsWhatWasThere) {
    const fs::path save = folder / "save.json", history = folder / "history";
    WriteFile(save, "old");
    AppendLine(history, "first");
    const pid_t writer = Fork([&] {
        signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        const std::string tooLong(2000, 'x');
        int failures = 0;
        for (const auto write : {WriteFile, AppendLine}) {
            try {
                write(write == WriteFile ? save : history, tooLong, FileAccess::Usual);
            } catch (const fs::filesystem_error& error) {
                failures += error.code() == std::errc::file_too_large;
            }
        }
        _exit(failures);
    });
    int status = 0;
    waitpid(writer, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 2);
    AppendLine(history, "second");
    EXPECT_EQ(ReadFile(save), "old");
    EXPECT_EQ(ReadFile(history), "first\nsecond\n");
    EXPECT_EQ(std::distance(fs::directory_iterator(folder.Path()), {}), 2);
}

TEST_F(FilesTest, WritersOfOneFileTakeTurns) {
    const fs::path file = folder / "new folder" / "save.json";
    std::vector<std::thread> writers;
    for (char letter = 'a'; letter < 'e'; ++letter) {
        writers.emplace_back([=] {
            for (int i = 0; i < 50; ++i) WriteFile(file, std::string(size_t(100000 * (letter - 'a' + 1)), letter));
        });
    }
    for (std::thread& writer : writers) writer.join();
    const std::string content = ReadFile(file).value();
    EXPECT_EQ(content, std::string(size_t(100000 * (content[0] - 'a' + 1)), content[0]));
}

TEST_F(FilesTest, CopiesFoldersOverWhatIsThere) {
    WriteFile(folder / "save" / "town.json", "new town");
    WriteFile(folder / "save" / "maps" / "1.json", "map");
    WriteFile(folder / "save" / "town.json.unfinished", "new t");  // A file that a killed write has left.
    WriteFile(folder / "backup" / "town.json", "old town");
    WriteFile(folder / "backup" / "summary.json", "summary");
    CopyFolder(folder / "save", folder / "backup");
    EXPECT_EQ(ReadFile(folder / "backup" / "town.json"), "new town");
    EXPECT_EQ(ReadFile(folder / "backup" / "maps" / "1.json"), "map");
    EXPECT_EQ(ReadFile(folder / "backup" / "summary.json"), "summary");
    EXPECT_EQ(ReadFile(folder / "backup" / "town.json.unfinished"), std::nullopt);

    EXPECT_EQ(ReadFile(folder / "nothing"), std::nullopt);
    EXPECT_THROW(CopyFolder(folder / "nothing", folder / "copy"), fs::filesystem_error);
    EXPECT_FALSE(fs::exists(folder / "copy"));
}

// On a network drive, other machines see the locks of files, but not those of folders.
TEST_F(FilesTest, ALockedFolderHasALockedFile) {
    const FolderLock lock(folder.Path());
    int lockedFiles = 0;
    for (const fs::path& file : fs::directory_iterator(folder.Path())) {
        const int descriptor = open(file.c_str(), O_RDWR);
        lockedFiles += flock(descriptor, LOCK_EX | LOCK_NB) != 0;
        close(descriptor);
    }
    EXPECT_EQ(lockedFiles, 1);
}

}  // namespace files_test
