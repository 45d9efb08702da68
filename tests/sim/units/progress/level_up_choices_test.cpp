#include "sim/units/progress/level_up_choices.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/random/seeded_random.h"
#include "engine/record/json.h"
#include "sim/match/test_room.h"
#include "sim/units/progress/lab_offer.h"
#include "sim/units/progress/learning_town.h"

namespace level_up_choices_test {

using Tables = LearningTables;
using enum SelectionType;
using testing::ElementsAre;

const MatchSetup WithHouseCard = {.players = {{.CardList = {{.ItemId = 0}}}}};

std::vector<SelectionType> TypesOf(const std::vector<LevelUpSelection>& selections) {
    std::vector<SelectionType> types;
    for (const LevelUpSelection& selection : selections)
        types.push_back(std::visit([](const auto& choice) { return choice.selection_type; }, selection));
    return types;
}

const std::vector<LevelUpSelection>& Open(LearningTown& town) {
    EXPECT_TRUE(town.requests.OpenLabLevelUpPanel());
    town.Run(1);
    EXPECT_EQ(town.Told<SHOW_LAB_LEVEL_UP_CONTENT>(), 1);
    return town.levels.Data().lab_level_up_content.value().selections;
}

TEST(LevelUpChoices, AChoiceRaisesTheLevelOnceAndTakesItsNeed) {
    LearningTown town;
    town.Earn(99);
    EXPECT_FALSE(town.requests.OpenLabLevelUpPanel());
    town.Earn(301);
    EXPECT_THAT(TypesOf(Open(town)), ElementsAre(UNLOCK_BUILDING, UNLOCK_BUILDING, ADD_RESOURCES));
    EXPECT_FALSE(town.requests.ChooseLabSelection(1)) << "it needs a higher headquarters";
    EXPECT_FALSE(town.requests.ChooseLabSelection(3));
    EXPECT_TRUE(town.requests.ChooseLabSelection(2));
    EXPECT_FALSE(town.requests.ChooseLabSelection(0)) << "he has chosen";
    town.Need<Commands>().Send(TakeResourcesCard());
    town.Order(UseLabLevelUpContent());

    EXPECT_EQ(town.levels.CurrentLevel(), 1);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(300));
    EXPECT_EQ(town.stock.GetBuffPoint(), 2);
    EXPECT_EQ(town.Left("wood"), 130);
    EXPECT_EQ(town.Left("food"), 0) << "not discovered yet";

    EXPECT_THAT(TypesOf(Open(town)), ElementsAre(UNLOCK_BUILDING, UNLOCK_BUILDING));
    EXPECT_TRUE(town.requests.ChooseLabSelection(0));
    town.Run(1);
    EXPECT_TRUE(town.lab.IsLabItemUnlocked(Tables::Farming));
    EXPECT_EQ(town.levels.CurrentLevel(), 2);
}

TEST(LevelUpChoices, BuffsLowerTheNeedAndLostExperienceEndsIt) {
    Tables tables;
    GameBuffConfig study = {.buff_key = "level_up_exp_rate", .param = "-0.2"};
    study.OnAfterDeserialize();
    tables.Set<GameBuffConfig>({study});
    LearningTown town(tables);
    town.Need<GameBuffController>().AddBuff(0);
    town.Earn(80);
    Open(town);
    EXPECT_TRUE(town.requests.ChooseLabSelection(2));
    town.Earn(-1);
    town.Run(1);
    EXPECT_EQ(town.levels.CurrentLevel(), 0);
    EXPECT_EQ(town.Left("wood"), 100);

    town.Earn(6);
    EXPECT_TRUE(town.requests.ChooseLabSelection(2));
    town.Run(1);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(5));
}

TEST(LevelUpChoices, AnOfferSurvivesALoadAndGrantsBuildingsOfOwnedCards) {
    LearningTown town(Tables(), WithHouseCard);
    town.Research("farming");
    town.Earn(100);
    Open(town);
    town.Research("joinery");

    LearningTown resumed(Tables(), WithHouseCard, town.Save());
    EXPECT_THAT(TypesOf(Open(resumed)), ElementsAre(UNLOCK_BUILDING, ADD_BUILDING_COUNT, ADD_RESOURCES));
    EXPECT_EQ(WriteJson(resumed.levels.Data()), WriteJson(town.levels.Data()));
    EXPECT_TRUE(resumed.requests.ChooseLabSelection(1));
    resumed.Run(1);
    EXPECT_EQ(resumed.buildings.GetBuildingLeftCount(resumed.Config(Tables::House)), 2);
}

TEST(LevelUpChoices, ADiscoveryThatHasLeftTheTableLeavesTheOffer) {
    Tables tables;
    LearningTown town(tables);
    town.Earn(100);
    ASSERT_THAT(TypesOf(Open(town)), ElementsAre(UNLOCK_BUILDING, UNLOCK_BUILDING, ADD_RESOURCES));

    std::vector<LabItemConfig> items = tables.Get<LabItemConfig>().Rows();
    items.resize(1);
    tables.Set(items);
    LearningTown resumed(tables, {}, town.Save());
    EXPECT_THAT(TypesOf(Open(resumed)), ElementsAre(UNLOCK_BUILDING, ADD_RESOURCES));
}

TEST(LevelUpChoices, TheDrawKeepsItsBounds) {
    Tables tables;
    std::vector<LabItemConfig> items;
    std::vector<ItemConfig> cards;
    std::vector<DuplicateItemConfig> duplicates;
    for (int id = 0; id < 6; ++id) {
        const std::string key = std::to_string(id);
        items.push_back({.id = id, .key = key, .weight = id == 5 ? 0 : 1});
        cards.push_back({.id = id, .detailed_key = key, .type = ItemType::BuildingCard});
        duplicates.push_back({.id = id, .building_key = key, .prerequisite_lab_item = 0});
    }
    tables.Set(items);
    tables.Set(cards);
    tables.Set(duplicates);
    LearningTown town(tables, WithHouseCard);
    town.Research("0");

    int withTwo = 0;
    SeededRandom random(1);
    for (int draw = 0; draw < 400; ++draw) {
        const int headquarterLevel = draw % 2;
        std::set<int> discoveries;
        int owned = 0, lacking = 0;
        for (const LevelUpSelection& selection : DrawLabSelections(town.lab, {}, headquarterLevel, random)) {
            if (const auto* item = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&selection))
                discoveries.insert(item->lab_item_id);
            else
                ++(std::get<LevelUpSelectionInfoAddBuildingCountDao>(selection).active ? owned : lacking);
        }
        ASSERT_THAT(discoveries, testing::AllOf(testing::SizeIs(3), testing::IsSubsetOf({1, 2, 3, 4})));
        ASSERT_EQ(owned, 1);
        ASSERT_LE(lacking, headquarterLevel == 1 ? 0 : 1);
        withTwo += lacking;
    }
    EXPECT_NEAR(withTwo, 200 * 0.4 * 5 / 6, 20);
}

TEST(LevelUpChoices, CommandsOfAnotherPlayerChangeNothingHere) {
    TestRoom room(GameMode::Cooperation, 2, Tables().Finish());
    for (const int player : {1, 2}) {
        room.Of(player).Start();
        room.Of(player).Need<LevelUpController>().AddExp(100);
        room.Of(player).Need<LevelUpRequests>().OpenLabLevelUpPanel();
    }
    room.Run();
    const std::string before = WriteJson(room.Of(1).Need<LevelUpModel>().Data());
    const int wood = room.Of(1).Need<ResourceModel>().GetResourceLeftByKey("wood");
    room.Of(2).Need<Commands>().Send(TakeBuildingCountCard{.key = "nothing"});
    EXPECT_TRUE(room.Of(2).Need<LevelUpRequests>().ChooseLabSelection(2));
    room.Run();
    EXPECT_EQ(room.Of(2).Need<LevelUpModel>().CurrentLevel(), 1);
    EXPECT_EQ(WriteJson(room.Of(1).Need<LevelUpModel>().Data()), before);
    EXPECT_EQ(room.Of(1).Need<ResourceModel>().GetResourceLeftByKey("wood"), wood);
    EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
}

TEST(LevelUpContentDao, EachChoiceIsSavedAsItsOwnRecord) {
    LevelUpContentDao content = {.selections = {LevelUpSelectionInfoUpgradeMilitaryDao{{.weight = 9}, 4}}};
    EXPECT_EQ(WriteJson(content), R"({"selection_data_list":[{"selection_type":2,"selection_data":)"
                                  R"("{\"selection_type\":2,\"soldier_group_id\":4}"}],"paid":false})");

    content.selections.emplace_back(LevelUpSelectionInfoAddInGameBuffDao{{}, 5, "archer", "flame"});
    LevelUpContentDao read;
    ReadJson(WriteJson(content), read);
    EXPECT_THAT(TypesOf(read.selections), ElementsAre(UPGRADE_MILITARY, ADD_HERO_BUFF));
    EXPECT_EQ(WriteJson(read), WriteJson(content));
    EXPECT_ANY_THROW(ReadJson(R"({"selection_data_list":[{"selection_type":8,"selection_data":"{}"}]})", read));
}

}  // namespace level_up_choices_test
