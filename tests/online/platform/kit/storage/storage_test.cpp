#include <gmock/gmock.h>

#include "online/platform/bridge/purchase_recorder.h"
#include "online/platform/kit/config/vantor_sdk.h"
#include "online/platform/kit/frequent_check_util.h"
#include "online/platform/kit/kit_app.h"
#include "online/platform/kit/storage/sdk_cache.h"
#include "online/platform/kit/storage/serialized_data.h"
#include "support/expected_log.h"

namespace storage_test {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

struct Note {
    int a = 1;
    std::optional<std::string> b;
    RECORD(Note, a, b)
};

struct KitStorage : testing::Test, KitMachine {
    std::optional<KitApp> app{std::in_place, *this};
    DataHelper& Data() { return app->Get<DataHelper>(); }
};

TEST_F(KitStorage, GuardsCompareWholeComponents) {
    const ExpectedLog refused("无法在非编辑器平台中向");
    Data().WriteFile(folder / "kept/../data/a", "x");
    Data().WriteByte(folder / "kept/../a", "x");
    Data().WriteByte(folder / "kept2/a", "x");
    EXPECT_EQ(refused.Lines().size(), 3u);
    EXPECT_TRUE(fs::is_empty(folder.Path()));

    Data().WriteFile(folder / "data2/a", "\xEF\xBB\xBFtext");
    Data().WriteByte(Data().PersistentPath("/deep/a"), "bytes");
    EXPECT_EQ(Data().ReadFile(folder / "data2/a"), "text");
    EXPECT_EQ(Data().ReadByte(folder / "kept/deep/a"), "bytes");
    EXPECT_EQ(Data().ReadFile(folder / "data/missing"), "");
    EXPECT_THROW(Data().ReadFile(folder / "kept/missing"), fs::filesystem_error);
}

TEST_F(KitStorage, AByteOrderMarkNamesTheEncoding) {
    using namespace std::string_view_literals;
    for (const std::string_view bytes :
         {"\xFF\xFE\xA9\x73\x3D\xD8\x00\xDE"sv, "\xFE\xFF\x73\xA9\xD8\x3D\xDE\x00"sv,
          "\xFF\xFE\0\0\xA9\x73\0\0\0\xF6\x01\0"sv, "\0\0\xFE\xFF\0\0\x73\xA9\0\x01\xF6\0"sv}) {
        WriteFile(folder / "text", bytes);
        EXPECT_EQ(Data().ReadFile(folder / "text"), "玩\U0001F600");
    }
}

TEST_F(KitStorage, ObjectsAreIndentedJson) {
    Data().SetObject("note", Note());
    EXPECT_EQ(Data().GetString("note"), "{\n  \"a\": 1,\n  \"b\": null\n}");
    EXPECT_EQ(Data().GetObject<Note>("note")->a, 1);
    EXPECT_FALSE(Data().GetObject<Note>("other"));
    EXPECT_FALSE(JsonHelper::ParseJson<Note>("null"));
    const ExpectedLog damage("Not the expected JSON");
    EXPECT_EQ(JsonHelper::ToJsonOrDefault("{", Note{5, {}}).a, 5);
}

TEST_F(KitStorage, TheCacheIsItsOwnersAloneAndHoldsNoPassword) {
    const fs::path file = folder / "kept/server/cache.json";
    WriteFile(file.native() + ".unfinished", "left by a crash, for all to read");
    SdkCache& cache = app->Make<SdkCache>(*app, "g1", file);
    cache.SetString("GUEST_ID#d7", "proof");
    cache.SetLastLoginSuccessPassword("secret");
    cache.SetString("UsedAccounts", "[damaged");
    EXPECT_THAT(cache.UsedAccounts(), ElementsAre());
    cache.UsedAccounts().push_back("ann");
    cache.SaveUsedAccounts();
    app.emplace(*this);

    EXPECT_EQ(fs::status(file).permissions(), fs::perms(0600));
    EXPECT_EQ(fs::status(file.parent_path()).permissions(), fs::perms(0700));
    EXPECT_THAT(*ReadFile(file), testing::AllOf(HasSubstr("GUEST_ID#d7#g1"), testing::Not(HasSubstr("secret"))));
    SdkCache& again = app->Make<SdkCache>(*app, "g1", file);
    EXPECT_THAT(again.UsedAccounts(), ElementsAre("ann"));
    Data().DeleteData();
    EXPECT_THAT(*ReadFile(file), testing::Not(HasSubstr("proof")));
}

TEST_F(KitStorage, WhatCannotBeReadIsKeptBeside) {
    VantorStates states = VantorStates::GetStates(Data());
    states.States["a"] = "b";
    states.SaveStates(Data());
    EXPECT_EQ(VantorStates::GetStates(Data()).States.At("a"), "b");

    const ExpectedLog damage("kept/files/"), anew("Load Data Note Fail, Create New. ");
    WriteFile(folder / "kept/files/vantor_state", "rubbish");
    EXPECT_TRUE(VantorStates::GetStates(Data()).States.Empty());
    EXPECT_EQ(ReadFile(folder / "kept/files/vantor_state.damaged"), "rubbish");

    WriteFile(folder / "kept/files/storage_test.note2.data", "{");
    SerializedData<Note> note(*app);
    note.Load(2);
    note.data().a = 9;
    note.Save();
    note.Load(2);
    EXPECT_EQ(note.data().a, 9);
    EXPECT_EQ(ReadFile(folder / "kept/files/storage_test.note2.data.damaged"), "{");
}

TEST_F(KitStorage, WhatCannotBeOpenedJustNowIsLeftAsItIs) {
    VantorStates states;
    states.States["a"] = "b";
    states.SaveStates(Data());
    SerializedData<Note> note(*app);
    {
        const ExpectedLog anew("Load Data Note Fail, Create New. ");
        note.data().a = 9;
    }
    note.Save();
    PurchaseRecorder purchases(*app);
    purchases.RecordPurchase("chest", "");

    const fs::path files[] = {folder / "kept/files/vantor_state", note.Path(), purchases.FilePath()};
    for (const fs::path& file : files) {
        fs::rename(file, file.native() + ".aside");
        fs::create_symlink(file.filename(), file);  // A loop of links stops even the superuser, unlike missing rights.
    }
    PurchaseRecorder laterPurchases(*app);
    for (int time = 0; time < 2; ++time) {
        EXPECT_THROW(VantorStates::GetStates(Data()), fs::filesystem_error);
        EXPECT_THROW(note.Load(), fs::filesystem_error);
        EXPECT_THROW(note.Save(), fs::filesystem_error);
        EXPECT_THROW(laterPurchases.RecordPurchase("box", ""), fs::filesystem_error);
    }
    for (const fs::path& file : files) fs::rename(file.native() + ".aside", file);
    EXPECT_EQ(VantorStates::GetStates(Data()).States.At("a"), "b");
    EXPECT_EQ(note.data().a, 9);
    laterPurchases.RecordPurchase("box", "");
    EXPECT_EQ(laterPurchases.records().size(), 2u);
}

TEST_F(KitStorage, TheCacheOfPackagesSurvivesItsRebuilding) {
    WriteFile(folder / "kept/Build/vantor_sdk_configs.json", R"({"UMP":{"sdkType":"UMP","gradleDependencies":["x"]}})");
    app->Get<VantorSdkConfigs>().CacheConfigBeforeBuild();
    EXPECT_THAT(VantorSdkConfigs(*app).GetConfig(VantorSdkType::UMP)->gradleDependencies, ElementsAre("x"));
    EXPECT_FALSE(VantorSdkConfigs(*app).GetConfig(VantorSdkType::PDNS));
}

struct Throttles : KitStorage {
    // Makes an attempt at each of `seconds`. Returns each attempt's `freezeSeconds`, which is 0 if it was allowed.
    std::vector<float> Attempts(const std::string& tag, FrequentCheckConfig rule, std::vector<int> seconds) {
        auto& guard = app->Get<FrequentCheckUtil>();
        guard.FreshFreezeTime(tag, rule);
        std::vector<float> freezes;
        for (const int second : seconds) {
            clock.Set(start + 1s * second);
            freezes.push_back(guard.CheckFrequent(tag).freezeSeconds);
        }
        return freezes;
    }

    const DateTimeOffset start = clock.Now();
    const FrequentCheckConfig login{5, 0.1f, 5000, 2, 6}, code{60, 0, 60'000, 1, 6};
};

TEST_F(Throttles, TripAndGrow) {
    EXPECT_THAT(Attempts("login", login, {0, 1, 2, 3, 8}), ElementsAre(0, 0, 5, testing::FloatEq(5.1f), 0));
    EXPECT_THAT(Attempts("early", code, {0, 30, 61}), ElementsAre(0, 60, 60));
    EXPECT_THAT(Attempts("late", code, {0, 30, 95}), ElementsAre(0, 60, 0));
    EXPECT_EQ(app->Get<FrequentCheckUtil>().GetUnFreezeTime("late"), start + 155s);
    EXPECT_THROW(app->Get<FrequentCheckUtil>().CheckFrequent("no rule"), AbsentError);
    EXPECT_THAT(FrequentCheckUtil::Throttle(std::vector<int64_t>{10, 15, 3, 16}, 5000),
                ElementsAre(ElementsAre(10, 15, 3), ElementsAre(16)));
}

TEST_F(Throttles, OutlastARestartAndDamage) {
    Attempts("login", login, {0, 1});
    EXPECT_EQ(Data().GetString("FrequentCheckCache_login"),
              R"(["2024-05-01T12:00:00+08:00","2024-05-01T12:00:01+08:00"])");
    app.emplace(*this);
    EXPECT_THAT(Attempts("login", login, {2}), ElementsAre(5));

    Data().SetString("FrequentCheckCache_code", "[1");
    EXPECT_THAT(Attempts("code", {60, 0, 1000, 1, 2}, {0, 10, 20, 30, 40}), testing::Each(0));
    EXPECT_EQ(app->Get<FrequentCheckUtil>().LoadCache("code").size(), 2u);
}

}  // namespace storage_test
