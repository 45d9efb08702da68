/*
 * Checks how Localization finds sentences, fills their placeholders and lays a second file over
 * the first. Each sentence is a key with an English and a Chinese text, and Chinese is used until
 * SetLanguage changes it. The helpers write sentences into a config file and load that, so the
 * tests take the same path as real data.
 */
#include "sim/data/localization.h"

#include <gtest/gtest.h>

#include "engine/base/absent_error.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/record/json.h"
#include "engine/task/workers.h"
#include "sim/data/tables/config_file.h"

namespace localization_test {

void Write(const std::filesystem::path& path, std::vector<LocalizationSentence> sentences) {
    WriteConfigFile(path, {{{"localization", "", WriteJson(ConfigJsonType<LocalizationSentence>{sentences})}}});
}

void Load(Localization& texts, std::vector<LocalizationSentence> sentences) {
    const TemporaryFolder folder;
    Write(folder / "texts.json", std::move(sentences));
    texts.Load(folder / "texts.json");
}

TEST(Localization, FillsPlaceholdersInOnePass) {
    Localization texts;
    Load(texts, {{"gift", "{PH} gives {PH}", "{PH}送来{PH}"}});
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"阿桤", "木材"}), "阿桤送来木材");
    texts.SetLanguage("english");
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"{PH}", "wood", "too much"}), "{PH} gives wood")
        << "a player whose name looks like a placeholder takes nothing from the next argument";
    // A placeholder without an argument stays as it is, while surplus arguments, as above, are
    // dropped.
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"Alder"}), "Alder gives {PH}");
    EXPECT_EQ(texts.GetLocalizedStr("theft"), "{theft}");
}

TEST(Localization, AChineseSentenceIsItsOwnKey) {
    Localization texts;
    Load(texts, {{"{0}送来{1}", "{1} from {0}", "{0}送来{1}"}});
    EXPECT_EQ(texts.Translate("{0}送来{1}", {"{1}", "木材"}), "{1}送来木材");
    texts.SetLanguage("english");
    // Numbers choose the argument, so the English text may turn the order round. The inserted
    // "{0}" is not filled again.
    EXPECT_EQ(texts.Translate("{0}送来{1}", {"Alder", "{0}"}), "{0} from Alder");
    // No sentence has this key, so the key itself serves as the text; {1} has no argument and the
    // lone brace is kept.
    EXPECT_EQ(texts.Translate("{0}拿走{1}{", {"Alder"}), "Alder拿走{1}{");
}

TEST(Localization, TheDownloadedFileReplacesSentencesAndKeepsTheOthers) {
    const TemporaryFolder folder;
    const Folders folders = {folder / "app", folder / "kept"};
    const ManualTime time;
    MainThread mainThread(time);
    Workers workers(mainThread);
    // Loading needs the main thread's queue to finish, so it is run here until the task is done.
    // Answer then throws the error of a failed load.
    const auto wait = [&](const Task<>& loading) {
        while (!loading.Done()) mainThread.RunQueued();
        loading.Answer();
    };
    Localization texts;
    EXPECT_THROW(wait(texts.StartAsyncLoadingStatic(workers, folders)), AbsentError);
    EXPECT_FALSE(texts.IsLoaded());

    Write(folder / "app/Config/StaticLocalization.json", {{"yes", "Yes", "是"}, {"no", "No", "否"}});
    // The key "yes" stands twice, and the later row wins.
    Write(folder / "kept/GameConfig/Localization.json", {{"yes", "Yea", "对"}, {"yes", "Aye", "好"}});
    wait(texts.StartAsyncLoadingStatic(workers, folders));
    // The static file must be loaded first, for the dynamic one replaces its "yes" and leaves "no"
    // alone.
    wait(texts.StartASyncLoadingDynamic(workers, folders));
    EXPECT_EQ(texts.GetLocalizedStr("yes"), "好");
    EXPECT_EQ(texts.GetLocalizedStr("no"), "否");
}

TEST(Localization, ATasksCountsTurnGreenWhenItIsDone) {
    Localization texts;
    Load(texts, {{"task_desc_fish", "", "{PH}/{PH}"}});
    // The colour depends on both counts together: 1 of 2 paints both numbers red, 2 of 2 both
    // green.
    EXPECT_EQ(texts.GetTaskDescByTaskKey("fish", 1, 2), "<color=#C83233FF>1</color>/<color=#C83233FF>2</color>");
    EXPECT_EQ(texts.GetTaskDescByTaskKey("fish", 2, 2), "<color=#2C8F00FF>2</color>/<color=#2C8F00FF>2</color>");
}

}  // namespace localization_test
