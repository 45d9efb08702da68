/*
 * Checks which links a device agrees to open, how the desktop finds its language, id and data
 * folder, and how it starts a browser. The browser tests put small scripts in a temporary folder
 * and point PATH at it, so no real browser is needed. Several tests change environment variables,
 * which belong to the whole process, so these tests must not run at the same time in one process.
 */
#include <gmock/gmock.h>

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "engine/device/desktop_device.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "support/expected_log.h"

namespace device_test {

namespace fs = std::filesystem;

TEST(Device, OpensWebPagesOnly) {
    // Takes the place of the platform and records the links that OpenLink lets through to
    // OpenPage.
    struct Recorder : Device {
        bool OpenPage(const std::string& link) override { return opened.push_back(link), true; }
        std::vector<std::string> opened;
    } device;
    const ExpectedLog log("Refused to open a link");
    for (const char* link : {"file:///etc/passwd", "--help", "http:", "", "javascript:alert(1)", " https://space.org",
                             "/pay?key=secret"}) {
        EXPECT_FALSE(device.OpenLink(link)) << link;
    }
    EXPECT_TRUE(device.OpenLink("https://example.org") && device.OpenLink("HTTP://EXAMPLE.ORG"));
    // The refused link with a key in its query must not leave that key in the log.
    EXPECT_THAT(log.Lines(), Each(Not(testing::HasSubstr("secret"))));
    EXPECT_THAT(device.opened, testing::ElementsAre("https://example.org", "HTTP://EXAMPLE.ORG"));
}

TEST(DesktopDevice, SpeaksTheLanguageOfTheLocale) {
    const DesktopDevice device("");
    for (const char* variable : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) setenv(variable, "", true);
    EXPECT_EQ(device.Language(), "en");
    // The variables set by earlier rows stay set, so each row also shows that its variable
    // outranks those before it. LANGUAGE may hold a list, of which the first entry counts.
    const std::tuple<const char*, const char*, const char*> eachOverTheLast[] = {{"LANG", "zh_CN.UTF-8", "zh"},
                                                                                 {"LC_MESSAGES", "C.UTF-8", "en"},
                                                                                 {"LC_ALL", "de", "de"},
                                                                                 {"LANGUAGE", "zh:en", "zh"}};
    for (const auto& [variable, locale, language] : eachOverTheLast) {
        setenv(variable, locale, true);
        EXPECT_EQ(device.Language(), language) << variable;
    }
}

TEST(DesktopDevice, KeepsItsId) {
    TemporaryFolder folder;
    const std::string id = DesktopDevice(folder / "one" / "id").Id();
    EXPECT_EQ(id.size(), 32u);
    // A second object with the same path must find the stored id and not make a new one.
    EXPECT_EQ(DesktopDevice(folder / "one" / "id").Id(), id);
    EXPECT_NE(DesktopDevice(folder / "other" / "id").Id(), id);
}

TEST(DesktopDevice, HandsTheBrowserALinkAsItIsAndNoOpenFile) {
    // Some machines run no programs from the folder for temporary files.
    const TemporaryFolder folder(PackedDataFolder().parent_path());
    const std::string link = "https://example.org/?a=$(touch x)&b='`touch y`'; touch z";
    // The script lists its open descriptors and then prints a bar after each argument, so a link
    // split in two would show an extra bar. Renaming part to opened comes last. Once opened
    // exists, both results are complete.
    WriteFile(folder / "xdg-open",
              "#!/bin/sh\ncd \"${0%/*}\" && ls -l /proc/self/fd >inherited\n"
              "printf '%s|' \"$@\" >part && mv part opened\n");
    // Stays open while the browser starts, so that an inherited descriptor would appear in the
    // script's list.
    const std::ofstream ours(folder / "ours.txt");
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", (folder.Path().string() + ":" + path).c_str(), 1);
    DesktopDevice(folder / "id").OpenLink(link);
    setenv("PATH", path.c_str(), 1);
    // OpenLink does not wait for the program, so the test does, for at most 3000 times 10 ms, or
    // 30 seconds.
    for (int i = 0; i < 3000 && !fs::exists(folder / "opened"); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_EQ(ReadFile(folder / "opened"), link + "|");
    EXPECT_THAT(ReadFile(folder / "inherited").value(), Not(testing::HasSubstr("ours.txt")));
}

TEST(DesktopDevice, SaysWhenThereIsNoBrowser) {
    const ExpectedLog log("There is no program to open web pages");
    const TemporaryFolder folder(PackedDataFolder().parent_path());
    // This setsid starts and succeeds without doing anything, and PATH holds no xdg-open. The
    // success of setsid alone must therefore not pass for an opened page.
    WriteFile(folder / "setsid", "#!/bin/sh\n");
    fs::permissions(folder / "setsid", fs::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", folder.Path().c_str(), 1);
    EXPECT_FALSE(DesktopDevice(folder / "id").OpenLink("https://example.org"));
    setenv("PATH", path.c_str(), 1);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST(Folders, FollowTheDesktopsConvention) {
    const struct {
        const char* dataHome;
        // An empty or relative XDG_DATA_HOME is ignored, and the folder under HOME is used.
        const char* persistent;
    } cases[] = {
        {"/data", "/data/game"}, {"", "/people/me/.local/share/game"}, {"data", "/people/me/.local/share/game"}};
    // Copied into a string because setenv may invalidate the pointer that getenv returned.
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", "/people/me", 1);
    for (const auto& [dataHome, persistent] : cases) {
        setenv("XDG_DATA_HOME", dataHome, 1);
        EXPECT_EQ(DesktopFolders("game").persistent, persistent);
    }
    unsetenv("XDG_DATA_HOME");
    setenv("HOME", home.c_str(), 1);
}

}  // namespace device_test
