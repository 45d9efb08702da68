#include "sim/units/progress/soldier_offers.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <set>

#include "engine/random/seeded_random.h"
#include "sim/building/sent_orders.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/match/building_requests.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/fight_unit_constraints.h"
#include "sim/units/soldiers/test_army.h"

namespace soldier_offers_test {

using testing::ElementsAre;
using testing::IsEmpty;

enum Card { GuardCard, ArcherCard, TowerCard };

// The first level-up costs 10 wood, and 1 food per day. Each later one costs 40 wood.
struct Tables : ArmyTables {
    explicit Tables(int mostUnits = 3)
        : ArmyTables({{"atk_rate", "all,0.5"}, {"add_soldier_selection_count", ""}, {"crit_burn", "unit"}}) {
        Set<ItemConfig>({{.id = GuardCard, .detailed_key = "guard", .type = ItemType::SoldierCard},
                         {.id = ArcherCard, .detailed_key = "archer", .type = ItemType::SoldierCard},
                         {.id = TowerCard, .detailed_key = "tower", .type = ItemType::TowerCard}});
        Set<HeroConfig>(
            {{.card_list = {TowerCard, GuardCard, ArcherCard}}, {.id = 1, .key = "b", .card_list = {GuardCard}}});
        Set<SoldierUpgradeLevelConfig>(
            {{.res_keys = {"wood"}, .res_counts = {-10}, .pro_keys = {"food"}, .pro_counts = {-1}, .exp = 2},
             {.id = 1, .res_keys = {"wood"}, .res_counts = {-40}, .exp = 5}});
        Set<BondTagBuffConfig>({{.tag = "blade", .count = 9}, {.id = 1, .tag = "bow", .count = 9}});
        Set<InGameBuffConfig>({{.buff_list = {0}}});
        Change<Parameters>([=](Parameters& parameters) { parameters.MAX_FIGHT_UNIT_COUNT = mostUnits; });
    }
};

MatchSetup Owning(std::vector<int> cards = {GuardCard, ArcherCard, TowerCard}) {
    MatchSetup setup = BattleField();
    for (const int card : cards) setup.players[0].CardList.push_back({card});
    return setup;
}

struct Describe {
    std::string operator()(const LevelUpSelectionInfoAddNewSoldierGroupDao& group) const {
        return fmt::format("group {}{}", group.configId, group.active ? "" : "?");
    }
    std::string operator()(const LevelUpSelectionInfoAddDefenceTowerDao& tower) const {
        return tower.buildingKey + (tower.active ? "" : "?");
    }
    std::string operator()(const LevelUpSelectionInfoUpgradeMilitaryDao& group) const {
        return fmt::format("raise {}", group.soldier_group_id);
    }
    std::string operator()(const LevelUpSelectionInfoUpgradeDefenceTowerDao& tower) const {
        return "raise " + tower.buildingKey;
    }
    std::string operator()(const LevelUpSelectionInfoAddInGameBuffDao& card) const {
        return fmt::format("buff {} {} {}", card.id, card.target, card.extraTag);
    }
    std::string operator()(const auto&) const { return "of the town"; }
};

std::vector<std::string> Described(const std::vector<LevelUpSelection>& selections) {
    std::vector<std::string> texts;
    for (const LevelUpSelection& selection : selections) texts.push_back(std::visit(Describe(), selection));
    return texts;
}

struct Barracks : TestArmy {
    explicit Barracks(const Tables& tables = Tables(), MatchSetup setup = Owning(), RunSave save = {})
        : TestArmy(tables, std::move(setup), std::move(save)) {}

    std::vector<std::string> Draw() { return Described(Need<SoldierOffers>().GenerateUpgradeContent(random)); }
    std::vector<std::string> DrawAt(int sequence) {
        model.Change().sequence = sequence;
        return Draw();
    }

    std::vector<std::string> Open() {
        EXPECT_TRUE(requests.OpenSoldierLevelUpPanel());
        Run(1);
        return Described(levels.Data().soldier_level_up_content.value().selections);
    }
    void Pay() {
        EXPECT_TRUE(requests.PayForTrainSoldier());
        Run(1);
    }
    void Choose(size_t place) {
        EXPECT_TRUE(requests.ChooseSoldierSelection(place));
        Run(1);
    }

    SeededRandom random{1};
    LevelUpModel& levels = Need<LevelUpModel>();
    LevelUpRequests& requests = Need<LevelUpRequests>();
};

TEST(SoldierLevelUps, HeAsksPaysAndChoosesEachOnce) {
    Barracks town;
    EXPECT_FALSE(town.requests.PayForTrainSoldier()) << "nothing is on offer";
    EXPECT_THAT(town.Open(), ElementsAre("group 0", "group 1", "tower"));
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(0));
    town.Order(UseSoldierLevelUpContent());
    EXPECT_EQ(town.model.Data().currentLevel, 0) << "he has not paid";

    EXPECT_TRUE(town.requests.PayForTrainSoldier());
    EXPECT_FALSE(town.requests.PayForTrainSoldier()) << "the fee is on its way";
    town.Order(PayForTrainSoldier());
    EXPECT_EQ(town.Left("wood"), 90);
    EXPECT_EQ(town.Need<ResourceController>().GetResProductionSpeed("food"), 19);

    EXPECT_TRUE(town.requests.ChooseSoldierSelection(1));
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(0)) << "he has chosen";
    town.Order(UseSoldierLevelUpContent());
    EXPECT_EQ(town.model.Data().currentLevel, 1);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(2));
    EXPECT_EQ(town.Living(), 2);

    EXPECT_THAT(town.Open(), ElementsAre("buff 0 archer blade"));
    town.Pay();
    town.Choose(0);
    EXPECT_THAT(town.BuffRows(), ElementsAre(0));

    EXPECT_THAT(town.Open(), ElementsAre("raise 0", "group 0", "tower"));
    town.Pay();
    town.Choose(2);
    EXPECT_TRUE(town.model.HasUnit("tower"));
    EXPECT_EQ(town.levels.CurrentExp(), Fix(12)) << "the last row serves again";
    EXPECT_EQ(town.Left("wood"), 10);
    EXPECT_FALSE(town.requests.OpenSoldierLevelUpPanel());
}

TEST(SoldierLevelUps, WhatHeHasSpentMeanwhileIsNotSpentOnTraining) {
    Barracks town;
    town.Open();
    EXPECT_TRUE(town.requests.PayForTrainSoldier());
    town.stock.DebugAddResource("wood", -95);
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 5);
    EXPECT_FALSE(town.levels.GetSoldierLevelUpContent()->paid);
}

TEST(SoldierLevelUps, TheFeeIsPromisedLikeAHouse) {
    for (const bool trainsFirst : {true, false}) {
        Barracks town;
        town.Open();
        town.stock.DebugAddResource("wood", -85);
        const auto train = [&] { return town.requests.PayForTrainSoldier(); };
        const auto build = [&] {
            return town.Need<BuildingRequests>().AddBuilding(town.Config(Tables::House), town.Tile({6, 0}));
        };
        EXPECT_TRUE(trainsFirst ? train() : build());
        EXPECT_FALSE(trainsFirst ? build() : train()) << "of 15 wood 10 are promised";
        town.Run(1);
        EXPECT_EQ(town.Left("wood"), 5);
        EXPECT_EQ(town.levels.GetSoldierLevelUpContent()->paid, trainsFirst);
    }
}

TEST(SoldierLevelUps, ACardThatHeLacksAndALastLevelThatHeCannotPayAreLocked) {
    Barracks town(Tables(), Owning({GuardCard, TowerCard}));
    town.Train(Tables::Guards);
    town.stock.DebugAddResource("ink", -50);
    EXPECT_THAT(town.Open(), ElementsAre("group 1?", "raise 0", "tower"));
    town.Pay();
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(0));
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(1));
    town.stock.DebugAddResource("ink", 1);
    town.Choose(1);
    EXPECT_TRUE(town.model.GetSoldierGroupById(0)->IsMaxLevel());
    EXPECT_EQ(town.Left("ink"), 0);
}

TEST(SoldierLevelUps, TheRareResourceOfALastLevelIsPromisedAsWell) {
    Barracks town;
    town.Train(Tables::Guards);
    EXPECT_THAT(town.Open(), ElementsAre("raise 0", "group 1", "tower"));
    town.Pay();
    town.stock.DebugAddResource("ink", 1 - town.Left("ink"));
    auto& orders = town.Need<SentOrders>();
    EXPECT_TRUE(orders.Send(RepairBuildingList(), {{{{"ink", -1}}}}));
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(0)) << "the only one is promised";
    town.Run(1);
    EXPECT_TRUE(town.requests.ChooseSoldierSelection(0)) << "that came to nothing";
    EXPECT_EQ(orders.GetLeft("ink"), 0);
    town.Run(1);
    EXPECT_EQ(town.Left("ink"), 0);
}

TEST(SoldierLevelUps, AnOvertakenOfferIsRenewedAndStaysPaidForAlsoAfterALoad) {
    Barracks town(Tables(2));
    town.Train(Tables::Guards);
    EXPECT_THAT(town.Open(), ElementsAre("raise 0", "group 1", "tower"));
    town.Pay();
    town.Order(UnlockDefenceTower{.key = "tower"});
    EXPECT_FALSE(town.requests.ChooseSoldierSelection(1)) << "the army is full";
    EXPECT_THAT(town.Open(), ElementsAre("raise 0"));
    town.Order(UpgradeSoldierGroup{.groupId = 0});
    town.stock.DebugAddResource("wood", -90);

    Barracks resumed(Tables(2), Owning(), town.Save());
    EXPECT_THAT(resumed.Open(), ElementsAre(testing::StartsWith("buff 0")));
    resumed.Choose(0);
    EXPECT_EQ(resumed.model.Data().currentLevel, 1);
}

TEST(SoldierLevelUps, CardsThatHeLacksNeverHoldUpTheArmy) {
    Barracks town(Tables(), Owning({GuardCard}));
    const SoldierGroupDao& guards = town.Train(ArmyTables::Guards);
    EXPECT_THAT(town.Open(), ElementsAre("raise 0", "group 1?", "tower?"));
    town.Pay();
    town.Order(UpgradeSoldierGroup{.groupId = guards.groupId});
    ASSERT_TRUE(guards.IsMaxLevel());
    EXPECT_THAT(town.Open(), ElementsAre("buff 0 guard bow")) << "only those were left of the offer";
    town.Choose(0);
    EXPECT_THAT(town.Open(), ElementsAre("buff 0 guard bow")) << "nor are they drawn alone";
}

TEST(SoldierLevelUps, LastLevelsThatHeCannotPayForNeverHoldUpTheArmy) {
    Barracks town(Tables(1));
    town.Train(Tables::Guards);
    EXPECT_THAT(town.Open(), ElementsAre("raise 0"));
    town.Pay();
    town.stock.DebugAddResource("ink", -50);
    EXPECT_THAT(town.Open(), ElementsAre(testing::StartsWith("buff 0 guard")));
    town.Choose(0);
    EXPECT_THAT(town.Open(), ElementsAre(testing::StartsWith("buff 0 guard"))) << "nor are they drawn alone";
}

TEST(SoldierLevelUps, ALessonDoesNotOfferAPromotionBeyondTheLastLevel) {
    constexpr int Promotion = 2;
    Barracks town;
    town.Need<LessonRules>().soldierChoiceSeries = Promotion;
    town.Train(Tables::Guards);
    EXPECT_THAT(town.Open(), ElementsAre("raise 0"));
    town.Order(UpgradeSoldierGroup{.groupId = 0});
    EXPECT_THAT(town.Open(), IsEmpty());
}

TEST(SoldierOffers, AKindWithNothingToOfferPassesItsTurn) {
    Barracks town(Tables(1));
    EXPECT_THAT(town.DrawAt(1), ElementsAre("group 0", "group 1", "tower")) << "no unit could take a buff";
    EXPECT_EQ(town.model.Data().sequence, 3);
    town.Train(Tables::Guards);
    EXPECT_THAT(town.DrawAt(0), ElementsAre("raise 0")) << "the army is full";
    town.Order(UpgradeSoldierGroup{.groupId = 0});
    EXPECT_THAT(town.DrawAt(0), ElementsAre("buff 0 guard bow"));
    town.groups.DowngradeSoldierGroup(*town.model.GetSoldierGroupById(0));
    EXPECT_THAT(town.DrawAt(0), ElementsAre("buff 0 guard bow"));

    Tables oneTag(1);
    oneTag.Set<BondTagBuffConfig>({{.tag = "blade", .count = 9}});
    Barracks done(oneTag);
    done.Order(UpgradeSoldierGroup{.groupId = done.Train(Tables::Guards).groupId});
    EXPECT_THAT(done.Open(), IsEmpty()) << "no tag is new to the guards";
    EXPECT_EQ(done.model.Data().sequence, 11);
    EXPECT_FALSE(done.requests.PayForTrainSoldier());
}

TEST(SoldierOffers, CardsComeFromTheHeroAndTheDailyPool) {
    MatchSetup setup = Owning({GuardCard, TowerCard});
    setup.players[0].heroId = 1;
    setup.players[0].dailyCardPool = {TowerCard, GuardCard, 99};
    EXPECT_THAT(Barracks(Tables(), setup).Draw(), ElementsAre("group 0", "tower"));
}

TEST(SoldierOffers, AHandHasAtMostOneCardThatHeLacksAndGrowsWithABuff) {
    Barracks town(Tables(9), Owning({}));
    for (int group = 0; group < 4; ++group) town.Train(Tables::Guards);
    for (const size_t size : {3, 4}) {
        std::set<std::string> first;
        for (int draw = 0; draw < 100; ++draw) {
            const std::vector<std::string> hand = town.DrawAt(0);
            ASSERT_EQ(std::set(hand.begin(), hand.end()).size(), size);
            ASSERT_THAT(hand, testing::Contains(testing::EndsWith("?")).Times(testing::Le(1)));
            first.insert(hand.front());
        }
        EXPECT_EQ(first.size(), 6u);
        town.buffs.AddBuff(1);
    }
}

TEST(SoldierOffers, BuffCardsKeepTheirConstraintsAndLimits) {
    using namespace InGameBuffConstraint;
    Tables tables;
    tables.Set<InGameBuffConfig>(
        {{.id = 0, .buff_list = {0}, .global_max_count = 0},
         {.id = 1, .buff_list = {0}, .target_max_count = 0},
         {.id = 2, .buff_list = {0}, .constraint = SOLDIER | REMOTE_UNIT},
         {.id = 3, .buff_list = {0}, .constraint = CLOSE_UNIT | COUNT_MINIMUM_TWO, .target_max_count = 2},
         {.id = 4, .buff_list = {0}, .constraint = SOLDIER, .global_max_count = 1},
         {.id = 5, .buff_list = {0}, .constraint = SOLDIER}});
    Barracks town(tables);
    town.Train(Tables::Guards);
    town.Order(UnlockDefenceTower{.key = "tower"});
    for (const int id : {3, 5, 5}) town.Order(AddHeroBuff{.id = id, .target = "guard"});
    EXPECT_THAT(town.DrawAt(1), ElementsAre("buff 3 guard bow", "buff 4 guard bow", "buff 5 guard bow"));
    for (const int id : {3, 4}) town.Order(AddHeroBuff{.id = id, .target = "guard"});
    EXPECT_THAT(town.DrawAt(1), ElementsAre("buff 5 guard bow"));
}

TEST(SoldierOffers, ABuffCardNamesAUnitThatCanStillTakeIt) {
    Tables tables;
    tables.Set<InGameBuffConfig>({{.buff_list = {0}, .target_max_count = 1}});
    Barracks town(tables);
    town.Train(Tables::Guards);
    town.Train(Tables::Archers);
    town.Order(AddHeroBuff{.target = "guard"});
    for (int draw = 0; draw < 20; ++draw)
        ASSERT_THAT(town.DrawAt(1), ElementsAre(testing::StartsWith("buff 0 archer")));
}

TEST(SoldierOffers, ABuffCardNeverNamesAnAllysUnit) {
    MatchSetup setup = Owning();
    setup.players.push_back({.PlayerId = 2});
    Barracks town(Tables(), setup);
    town.Train(Tables::Guards);
    town.groups.AddSoldierGroup(Tables::Archers, 0, 2);
    for (int draw = 0; draw < 20; ++draw) ASSERT_THAT(town.DrawAt(1), ElementsAre(testing::StartsWith("buff 0 guard")));
}

TEST(SoldierOffers, ABuffCardNamesAUnitThatHasUseForIt) {
    Tables tables;
    tables.Set<InGameBuffConfig>({{.buff_list = {2}}});
    Barracks town(tables);
    town.Train(Tables::Guards);
    town.Order(UnlockDefenceTower{.key = "tower"});
    town.buffs.AddBuff(2, LocalPlayer, "guard");
    for (int draw = 0; draw < 20; ++draw) ASSERT_THAT(town.DrawAt(1), ElementsAre(testing::StartsWith("buff 0 tower")));
    town.buffs.AddBuff(2, LocalPlayer, "tower");
    EXPECT_THAT(town.DrawAt(1), ElementsAre("raise 0", "group 1", "raise tower"));
}

TEST(SoldierOffers, AMapAndALessonFixThem) {
    Tables tables;
    tables.Set<MapConfig>({{.custom_args = "gsf|11,3;7"}});
    Barracks town(tables);
    town.Train(Tables::Guards);
    EXPECT_THAT(town.Draw(), ElementsAre("group 11", "group 3"));
    EXPECT_THAT(town.Draw(), ElementsAre("buff 0 guard bow"));
    EXPECT_THAT(town.Draw(), ElementsAre("group 7"));
    EXPECT_THAT(town.Draw(), ElementsAre("buff 0 guard bow"));
    EXPECT_THAT(town.Draw(), ElementsAre("raise 0", "group 1", "tower"));

    const std::vector<std::string> lessons[] = {
        {"group 11", "trebuchet_0", "group 3"}, {"group 11", "caltrop_0", "group 3"}, {"raise 0"}, {}};
    for (const std::vector<std::string>& offer : lessons) {
        ++town.Need<LessonRules>().soldierChoiceSeries;
        EXPECT_EQ(town.Draw(), offer);
    }
}

}  // namespace soldier_offers_test
