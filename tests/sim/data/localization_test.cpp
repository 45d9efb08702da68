#include "sim/data/localization.h"

#include <gtest/gtest.h>

#include "engine/record/json.h"
#include "sim/data/config_file.h"
#include "test_folder.h"

namespace {

std::filesystem::path Pack(std::vector<LocalizationSentence> sentences) {
    const auto path = TestFolder() / "texts.json";
    WriteConfigFile(path, {{{"localization", "", WriteJson(ConfigJsonType<LocalizationSentence>{sentences})}}});
    return path;
}

TEST(Localization, FillsPlaceholdersInOnePass) {
    Localization texts;
    texts.Load(Pack({{"gift", "{PH} gives {PH}", "{PH}送来{PH}"}}));
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"阿桤", "木材"}), "阿桤送来木材");
    texts.SetLanguage("english");
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"{PH}", "wood", "too much"}), "{PH} gives wood")
        << "a player whose name looks like a placeholder takes nothing from the next argument";
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"Alder"}), "Alder gives {PH}");
    EXPECT_EQ(texts.GetLocalizedStr("theft"), "{theft}");
}

TEST(Localization, LaterFilesReplaceSentencesAndKeepTheOthers) {
    Localization texts;
    texts.Load(Pack({{"yes", "Yes", "是"}, {"no", "No", "否"}}));
    texts.Load(Pack({{"yes", "Aye", "好"}}));
    EXPECT_EQ(texts.GetLocalizedStr("yes"), "好");
    EXPECT_EQ(texts.GetLocalizedStr("no"), "否");
}

}  // namespace
