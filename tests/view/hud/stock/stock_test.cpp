#include <gmock/gmock.h>

#include "engine/ui/core/canvas_group.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/units/progress/lab_model.h"
#include "view/building/building_selection.h"
#include "view/guide/guide_events.h"
#include "view/hud/stock/resource_gains.h"
#include "view/hud/stock/resource_widgets.h"
#include "view/hud/stock/resources_panel.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/resources/prefab_manager.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

namespace stock_test {

struct Stock : testing::Test {
    Stock() { game.Wait(3); }  // Until the panel shows the people of the headquarters.

    std::string NumberOf(std::string_view key) {
        const Ref<RectTransform> counter = panel.GetTargetTransformByKey(key);
        return counter ? counter->GetObject().FindWithin("count")->Get<Label>()->ParsedText() : "";
    }
    float AlphaOf(std::string_view key) {
        return panel.GetTargetTransformByKey(key)->GetObject().Get<CanvasGroup>()->alpha;
    }
    size_t ChangesShown() { return panel.GetObject().GetAllWithin<UITextCounter>().size(); }
    void Gain(const std::string& key, int count) { stock.OnMakeResourceModification({{key, count}}); }

    TestTownScene game;
    ResourceModel& stock = game.GetMatch().Need<ResourceModel>();
    ResourcesPanel& panel = game.Scene().Need<ResourcesPanel>();
};

TEST_F(Stock, CountsAGainWhenItsIconsHaveArrived) {
    const int wood = stock.GetResourceLeftByKey("wood", false);
    EXPECT_EQ(NumberOf("wood"), std::to_string(wood));
    EXPECT_EQ(ChangesShown(), 0u);

    Gain("wood", 7);
    game.Wait(0.2);
    EXPECT_EQ(NumberOf("wood"), std::to_string(wood));
    EXPECT_EQ(ChangesShown(), 1u);
    Gain("wood", -2);
    Gain("population", 4);
    game.Wait(0.2);
    EXPECT_EQ(ChangesShown(), 2u);
    game.Wait(2);
    EXPECT_EQ(NumberOf("wood"), std::to_string(wood + 5));
    EXPECT_EQ(NumberOf("population"), std::to_string(stock.GetResourceLeftByKey("population", false)));
    EXPECT_EQ(ChangesShown(), 0u);
}

TEST_F(Stock, CountsAboveTheLinesOfWhatTheTownShouldSeeTo) {
    for (const char* key : {"population", "wood"}) Gain(key, -1);
    game.Wait(0.2);
    const float top = game.Named<RectTransform>("Switcher").WorldRect().Max().y;
    const auto changes = panel.GetObject().GetAllWithin<UITextCounter>();
    ASSERT_EQ(changes.size(), 2u);
    for (const auto& change : changes) EXPECT_GE(RectTransform::Of(change->GetObject()).WorldRect().y, top);
}

TEST_F(Stock, ShowsWhatABuildingBringsAboveItsButtons) {
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    game.Scene().Get<BuildingSelection>().SelectAt(hall);
    game.Wait(1);
    game.Scene().Get<ResourceGains>().ShowBuildingResourceModifiedIconByIndex(hall, {{"wood", 12}, {"food", -1}});
    game.Wait(0.1);
    const auto numbers = game.Scene().Get<SceneIconSystem>().IconHolder().GetAllWithin<UIResourceModifiedView>();
    ASSERT_EQ(numbers.size(), 2u);
    for (const auto& number : numbers)
        EXPECT_GE(number->moving_holder->WorldRect().y, game.RectOf("building_operation_view/holder").Max().y);
}

TEST_F(Stock, TheYieldOfAFinishedOrRebuiltFarmFliesToItsCounter) {
    const SpriteRef food = game.app.Need<PrefabManager>().GetResourceIconSprite("food");
    const auto countFood = [&] {
        game.Frame();
        const auto icons = FlyingIconHolder::In(game.Scene())->GetObject().GetAllWithin<UIResourcePair>();
        const auto count =
            std::ranges::count_if(icons, [&](const auto& shown) { return shown->icon->GetSprite() == food; });
        game.Wait(3);
        return count;
    };
    auto& land = game.match.Need<MapGrid>();
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    for (const auto& [offset, fertility, icons] : {std::tuple(TileIndex{0, -8}, 2, 2), {TileIndex{8, 0}, 4, 3}}) {
        for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(hall + offset, 5)) {
            land.terrain[tile] = TileType::LAND;
            land.productivity[tile] = uint8_t(fertility);
        }
        BuildingDao& farm = game.Add("farmland_0", offset, false);
        game.Wait(0.2);
        game.life.Finish(farm);
        EXPECT_EQ(countFood(), icons);
        game.life.Ruin(farm);
        game.Wait(1);
        game.life.Recover(farm);
        EXPECT_EQ(countFood(), icons);
    }
}

TEST_F(Stock, CountsBehindWhatThePlayerReads) {
    game.TapAt(panel.GetTargetTransformByKey("wood")->WorldRect().Center());
    game.Wait(0.2);
    Gain("wood", 7);
    game.Wait(0.2);
    Object& change = panel.GetObject().GetAllWithin<UITextCounter>().front()->GetObject();
    EXPECT_LT(change.SiblingIndex(), panel.intro_holder->SiblingIndex());
    EXPECT_FALSE(Intersection(RectTransform::Of(*panel.intro_holder->Child(0)).WorldRect(),
                              RectTransform::Of(change).WorldRect())
                     .IsEmpty())
        << "they meet";
}

TEST_F(Stock, HasACounterOnlyForWhatIsKnown) {
    EXPECT_FALSE(panel.GetTargetTransformByKey("iron"));
    stock.OnModifyResourceCapacity({{"iron", 50}});
    Gain("iron", 3);
    game.Wait(0.2);
    auto& lab = game.GetMatch().Need<LabModel>();
    for (int id = 0; const LabItemConfig* item = lab.GetLabItemConfigByIndex(id); ++id) lab.UnlockLabItem(*item);
    game.Wait(0.2);
    EXPECT_EQ(NumberOf("iron"), "3");
    EXPECT_EQ(ChangesShown(), 0u);
    const auto placeOf = [&](std::string_view key) {
        return panel.GetTargetTransformByKey(key)->GetObject().SiblingIndex();
    };
    EXPECT_GT(placeOf("iron"), placeOf("ink")) << "a new counter is the last one";

    const auto isLast = [&](std::string_view key) {
        const Object& counter = panel.GetTargetTransformByKey(key)->GetObject();
        return counter.IsActive() && counter.SiblingIndex() == panel.dynamic_res_holder->ChildCount() - 1;
    };
    EXPECT_FALSE(isLast("explore_point"));
    stock.RecordExplorePoint();
    game.Wait(0.2);
    EXPECT_TRUE(isLast("explore_point"));
}

TEST_F(Stock, ShowsNoDebtOfBanners) {
    EXPECT_EQ(NumberOf("banner"), "0");
    Gain("banner", 1);
    Gain("banner", -2);  // One banner was used, and the building that gave it was lost.
    game.Wait(2);
    EXPECT_EQ(NumberOf("banner"), "0");
    Gain("banner", 2);
    game.Wait(2);
    EXPECT_EQ(NumberOf("banner"), "1");
}

TEST_F(Stock, CountsNobodyBelowNoneWhenHomesBurn) {
    Gain("population", -100);
    game.Wait(2);
    EXPECT_EQ(NumberOf("population"), "0");
}

TEST_F(Stock, PulsesWhatThePlacedBuildingCosts) {
    const auto& rows = game.app.Need<Configurator>().Get<BuildingConfig>();
    const auto place = [&](std::string_view key) {
        const PlaceHolderArg placed = {*rows.Find(key), {}};
        game.Scene().Need<EventBus>().Dispatch<ENTER_BUILDING_PLACE_HOLDER>(placed);
        game.Wait(0.17);
    };
    place("farmland_0");  // Costs wood and people.
    EXPECT_LT(AlphaOf("wood"), 1);
    EXPECT_LT(AlphaOf("population"), 1);
    place("house_0");  // Costs wood, and food every day.
    EXPECT_LT(AlphaOf("food"), 1);
    EXPECT_EQ(AlphaOf("population"), 1);
    game.Scene().Need<EventBus>().Dispatch<EXIT_BUILDING_PLACE_HOLDER>();
    game.Wait(0.1);
    EXPECT_EQ(AlphaOf("wood"), 1);
}

TEST_F(Stock, SaysWhatAResourceIsGoodFor) {
    game.TapAt(panel.GetTargetTransformByKey("wood")->WorldRect().Center());
    EXPECT_THAT(game.Named<Label>("resource_intro/text").ParsedText(),
                testing::HasSubstr(std::to_string(stock.GetResourceCapacity("wood"))));
    game.TapAt({640, 300});
    game.Wait(0.5);
    EXPECT_FALSE(game.app.Need<Scenes>().Find("resource_intro"));
}

TEST_F(Stock, SaysWhatItMeansWhenFoodRunsOut) {
    const auto& texts = game.app.Need<Localization>();
    const std::string shrinks = texts.GetLocalizedStr("resource_shrinks", {"4"}),
                      belowZero = texts.GetLocalizedStr("resource_below_zero");
    const auto tip = [&] {
        game.TapAt(panel.GetTargetTransformByKey("food")->WorldRect().Center());
        std::string text = game.Named<Label>("resource_intro/text").Text();
        game.TapAt({640, 300});
        game.Wait(0.5);
        return text;
    };
    using testing::HasSubstr, testing::Not;
    EXPECT_THAT(tip(), AllOf(Not(HasSubstr(shrinks)), Not(HasSubstr(belowZero))));
    const int daily = game.GetMatch().Need<ResourceController>().GetResProductionSpeed("food");
    stock.ModifyProductionDic({{"food", -daily - 4}});
    EXPECT_THAT(tip(), AllOf(HasSubstr(shrinks), HasSubstr(belowZero)));
    stock.ModifyProductionDic({{"food", daily + 4}});
    Gain("food", -1000);
    EXPECT_THAT(tip(), AllOf(Not(HasSubstr(shrinks)), HasSubstr(belowZero)));
}

TEST_F(Stock, ExplainsAResourceUntilTheNextPress) {
    for (const char* button : {"scaleBtn", "BuildBtn"}) {
        game.TapAt(panel.GetTargetTransformByKey("wood")->WorldRect().Center());
        EXPECT_TRUE(game.app.Need<Scenes>().Find("resource_intro"));
        game.Tap(button);
        game.Wait(0.5);
        EXPECT_FALSE(game.app.Need<Scenes>().Find("resource_intro")) << button;
    }
    EXPECT_TRUE(game.app.Need<Scenes>().Find("building_select_panel")) << "the press was for the button";
}

TEST_F(Stock, NamesWhatMakesRoomForWhatIsFull) {
    const auto& texts = game.app.Need<Localization>();
    const std::string hall = texts.GetBuildingNameByKey("headquarter_1"),
                      shed = texts.GetBuildingNameByKey("storehouse_0");
    for (const auto& [key, buildings] : {std::pair("wood", shed + " · " + hall), {"ink", hall}}) {
        Gain(key, 1000);
        game.TapAt(panel.GetTargetTransformByKey(key)->WorldRect().Center());
        EXPECT_THAT(game.Named<Label>("resource_intro/text").ParsedText(),
                    testing::EndsWith(texts.GetLocalizedStr("resource_more_room", {buildings})));
        game.TapAt({640, 300});
        game.Wait(0.5);
    }
}

}  // namespace stock_test
