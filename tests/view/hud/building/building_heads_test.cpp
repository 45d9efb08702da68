#include "view/hud/building/building_heads.h"

#include <gmock/gmock.h>

#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "view/test_town_scene.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

namespace building_heads_test {

constexpr std::string_view Sprite = "\uFFFC";

struct Heads : testing::Test {
    Heads() { town.app.Need<Localization>().SetLanguage(Localization::Chinese); }

    // The visible lines, without their icons.
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        for (const auto& line : {head.productionIcon, head.buffIcon, head.weatherIcon, head.expIcon, head.resIcon}) {
            if (!line->IsActive()) continue;
            std::string text = line->GetWithin<Label>()->ParsedText();
            while (text.find(Sprite) != std::string::npos) text.erase(text.find(Sprite), Sprite.size());
            lines.push_back(text);
        }
        return lines;
    }

    TestTownScene town;
    Object& object = *town.Scene().Need<Templates>().Instantiate("building_head", town.app.Need<Scenes>().Root());
    BuildingHeadHolder& head = *object.Get<BuildingHeadHolder>();
};

TEST_F(Heads, TellWhatAPlannedBuildingWouldBring) {
    using testing::ElementsAre, testing::IsEmpty;
    EXPECT_THAT(Lines(), IsEmpty());
    const std::string peopleAndFood[] = {"population", "food"};
    head.ShowProductionBuffIcon(Fix(1.25), peopleAndFood, true);
    EXPECT_THAT(Lines(), ElementsAre("人手/食物日产量提升25%"));
    head.ShowProductionBuffIcon(Fix(0.8), peopleAndFood, false);
    EXPECT_THAT(Lines(), ElementsAre("人手/食物日产量"));
    head.ResetAll();

    head.ShowBuffIcon({"wood", 0}, true);
    EXPECT_THAT(Lines(), IsEmpty());
    head.ShowBuffIcon({"wood", 3}, true);
    head.ShowHeroBuffIcon({"wood", -2}, true);
    head.ShowExpIcon(0);
    head.ShowResIcon({"food", 5}, true);
    EXPECT_THAT(Lines(),
                ElementsAre("木材 +3 (来自相邻建筑)", "木材 -2/天 (来自增益效果)", "城镇经验 0", "食物 +5/天"));
}

TEST_F(Heads, StandOnlyOverWhatTheLastPlaceWouldChange) {
    const BuildingDao& near = town.Add("house_0", {6, 0});
    const BuildingDao& far = town.Add("house_0", {-6, 0});
    town.Frame();
    BuildingHeads heads(town.Scene());
    Object& holder = FlyingIconHolder::In(town.Scene())->GetObject();
    const auto lookAt = [&](const std::vector<const BuildingDao*>& changed) {
        heads.ResetAllBuildingHead();
        for (const BuildingDao* building : changed) heads.ShowBuffIconOnBuilding(*building, {"wood", 1});
        heads.ClearExpiredBuildingHead();
        town.Frame();
        return holder.GetAllWithin<BuildingHeadHolder>().size();
    };
    EXPECT_EQ(lookAt({&near, &far}), 2u);
    EXPECT_EQ(lookAt({&far}), 1u);
    town.life.FinishUpgrade(*town.buildings.GetBuildingDaoByIndex(far.index));  // Removes the icons over the building.
    town.Frames(2);
    EXPECT_EQ(lookAt({&far}), 1u);
    heads.ClearAllBuildingHead();
    EXPECT_EQ(lookAt({}), 0u);
}

TEST_F(Heads, CoverNoneOfEachOthersLines) {
    std::vector<const BuildingDao*> houses;
    for (const TileIndex place : {TileIndex{6, 0}, {6, 2}, {8, 0}}) houses.push_back(&town.Add("house_0", place));
    town.Frame();
    BuildingHeads heads(town.Scene());
    for (const BuildingDao* house : houses) heads.ShowBuffIconOnBuilding(*house, {"exp", 1});
    town.Frames(3);
    std::vector<Rect> lines;
    for (const auto& shown : FlyingIconHolder::In(town.Scene())->GetObject().GetAllWithin<BuildingHeadHolder>())
        lines.push_back(RectTransform::Of(*shown->buffIcon).WorldRect());
    ASSERT_EQ(lines.size(), houses.size());
    for (size_t i = 0; i < lines.size(); ++i) {
        EXPECT_FALSE(lines[i].IsEmpty());
        for (size_t j = 0; j < i; ++j) EXPECT_TRUE(Intersection(lines[i], lines[j]).IsEmpty()) << i << " " << j;
    }
}

}  // namespace building_heads_test
