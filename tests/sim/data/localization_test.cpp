#include "sim/data/localization.h"

#include <gtest/gtest.h>

#include "engine/files/temporary_folder.h"
#include "engine/record/json.h"
#include "sim/data/config_file.h"

namespace localization_test {

void Load(Localization& texts, std::vector<LocalizationSentence> sentences) {
    const TemporaryFolder folder;
    const auto path = folder / "texts.json";
    WriteConfigFile(path, {{{"localization", "", WriteJson(ConfigJsonType<LocalizationSentence>{sentences})}}});
    texts.Load(path);
}

TEST(Localization, FillsPlaceholdersInOnePass) {
    Localization texts;
    Load(texts, {{"gift", "{PH} gives {PH}", "{PH}送来{PH}"}});
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"阿桤", "木材"}), "阿桤送来木材");
    texts.SetLanguage("english");
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"{PH}", "wood", "too much"}), "{PH} gives wood")
        << "a player whose name looks like a placeholder takes nothing from the next argument";
    EXPECT_EQ(texts.GetLocalizedStr("gift", {"Alder"}), "Alder gives {PH}");
    EXPECT_EQ(texts.GetLocalizedStr("theft"), "{theft}");
}

TEST(Localization, LaterFilesReplaceSentencesAndKeepTheOthers) {
    Localization texts;
    Load(texts, {{"yes", "Yes", "是"}, {"no", "No", "否"}});
    Load(texts, {{"yes", "Aye", "好"}});
    EXPECT_EQ(texts.GetLocalizedStr("yes"), "好");
    EXPECT_EQ(texts.GetLocalizedStr("no"), "否");
}

}  // namespace localization_test
