#include <gmock/gmock.h>

#include "engine/files/folders.h"
#include "sim/building/building_payments.h"
#include "sim/core/cues.h"
#include "sim/match/exploration.h"
#include "sim/match/test_match.h"

namespace hints_test {

using testing::Contains;

// A match with buffs that add luck.
struct LuckyMatch : TestMatch {
    static Configurator Tables() {
        Configurator tables;
        tables.Load(PackedDataFolder() / "Common.json");
        std::vector<GameBuffConfig> buffs = tables.Get<GameBuffConfig>().Rows();
        LeaderBuffConfig luck;
        for (const char* kind : {"building_return_res_rate", "explore_return_res_rate", "res_crit_rate"}) {
            luck.buffs.push_back(int(buffs.size()));
            buffs.push_back({.id = luck.buffs.back(), .buff_key = kind, .param = "1"});
            buffs.back().OnAfterDeserialize();
        }
        tables.Set(std::move(buffs));
        tables.Set<LeaderBuffConfig>({luck});
        return tables;
    }

    explicit LuckyMatch(std::string_view language)
        : TestMatch({.players = {{.PlayerId = 1, .Name = "<size=900>{1}"}}, .localPlayerId = 1, .randomBuffs = {0}}, {},
                    Tables()) {
        auto& texts = app.Need<Localization>();
        texts.LoadPacked(PackedDataFolder());
        texts.SetLanguage(language);
        const auto read = [&](const HintArg& hint) { told.push_back(texts.Translate(hint.text, hint.arguments)); };
        EventBus screen;
        screen.Listen<SHOW_HINT>(*this, read);
        screen.Listen<SHOW_MESSAGE>(*this, read);

        Start();
        Need<GameTimer>().SetTimeFreeze(false);
        BuildingDao house;
        house.config = Need<Configurator>().Get<BuildingConfig>().Find("house_0");
        Need<BuildingPayments>().PayForBuilding(house);
        Need<ResourceController>().OnReceiveGiveResource(1, "wood", 5);
        for (int cost = -1; cost > -9; --cost) Need<EventBus>().Ask<ON_EXPLORATION>({.cost = cost});
        for (int tick = 0; tick < 210; ++tick) {
            Run(1);
            Need<Cues>().RaiseOn(screen);
        }
    }

    std::vector<std::string> told;
};

TEST(Hints, SpeakThePlayersLanguageAndLeaveNoTraceInTheState) {
    LuckyMatch chinese(Localization::Chinese), english(Localization::English);
    EXPECT_THAT(chinese.told, Contains("建造民宅时触发了效果：<color=#F5B95AFF>本次建造返还全部资源</color>"));
    EXPECT_THAT(chinese.told, Contains("触发了效果：<color=#F5B95AFF>本次探索返还全部所需资源</color>"));
    EXPECT_THAT(english.told, Contains("A stroke of luck: <color=#F5B95AFF>this exploration cost nothing</color>"));
    EXPECT_THAT(english.told, Contains(testing::HasSubstr("<lt>size=900>{1}</color> gave you 5 Wood")));
    EXPECT_EQ(chinese.Hash().FullValue(), english.Hash().FullValue());
}

}  // namespace hints_test
