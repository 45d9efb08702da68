#include "view/hud/placing/wall_place_holder.h"

#include <gmock/gmock.h>

#include "engine/ui/text/label.h"
#include "sim/building/placement_rules.h"
#include "view/hud/building/building_resource_item.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/placing_fixture.h"
#include "view/ui/widgets/hints/hint_text.h"

namespace wall_place_holder_test {

struct WallByTouch : PlacingFixture {};

TEST_F(WallByTouch, AWallIsLaidAroundACorner) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
    Choose("battle", "wall_0");
    TapTile(Hall() + TileIndex{6, -6});
    const TileIndex start = PlannedTile();
    Tap("btn_Confirm");
    Wait(0.5);
    Tap("wall_confirm_view/right");
    Wait(0.5);
    const auto drag = [this](TileIndex from, TileIndex way) {
        Drag(MiddleOf("wall_confirm_view/handle"), PixelOf(from + way) - PixelOf(from), 8, 1);
        Wait(0.5);
    };
    const TileIndex corner = start + TileIndex{1, 0};
    drag(corner, {0, -4});
    drag(corner + TileIndex{0, -4}, {0, 1});
    Tap("btn_square_rollback");
    Wait(0.5);
    Tap("btn_Confirm");
    Wait(0.5);
    for (const TileIndex piece : {TileIndex{0, 0}, {1, 0}, {1, -1}, {1, -2}})
        EXPECT_TRUE(buildings.GetBuildingDaoByIndex(start + piece)) << piece.x << " " << piece.y;
    EXPECT_FALSE(buildings.GetBuildingDaoByIndex(start + (TileIndex{1, -3}))) << "taken back";
    ExpectNothingLeft();
}

TEST_F(WallByTouch, AWallAnswersATapThatLaysNothing) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
    Choose("battle", "wall_0");
    Tap("btn_Confirm");
    Wait(1);
    const auto answerTo = [&](Vector2 pixel) {
        TapAt(pixel);
        Frame();
        const Ref<Object> hint = app.Need<Scenes>().Find("hint_text");
        const std::string answer = hint ? hint->GetWithin<Label>()->ParsedText() : "";
        Wait(3);
        return answer;
    };
    const auto& texts = app.Need<Localization>();
    EXPECT_EQ(answerTo(MiddleOf("wall_confirm_view/handle")), texts.GetLocalizedStr("wall_drag_too_short"));
    EXPECT_EQ(answerTo({900, 300}), texts.GetLocalizedStr("wall_drag_too_short"));
    EXPECT_EQ(answerTo(MiddleOf("operations/roll_back")), texts.GetLocalizedStr("wall_first_piece"));
    EXPECT_EQ(answerTo(MiddleOf("btn_square_rollback")), texts.GetLocalizedStr("wall_first_piece"));
    Tap("ResourcePanel/stock/population");
    EXPECT_TRUE(app.Need<Scenes>().Find("resource_intro"));
}

TEST_F(WallByTouch, AWallTellsWhatAllOfItTakes) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 2);
    Choose("battle", "wall_0");
    TapTile(Hall() + TileIndex{6, -6});
    Tap("btn_Confirm");
    Wait(0.5);
    EXPECT_TRUE(Named("wall_price/free").IsActive());
    const Ref<WallPlaceHolder> wall = app.Need<Scenes>().Find<WallPlaceHolder>();
    wall->OnDrag(1, MapAlgorithms::GetTilePositionByTileIndex(wall->Head() + TileIndex{4, 0}));
    Frame();
    const auto& price = *Named("wall_price/cost").GetWithin<BuildingResourceItem>();
    EXPECT_EQ(price.text->ParsedText(), "6") << "for three, before the finger lifts";
    wall->OnDragEnd();
    Wait(0.5);
    EXPECT_EQ(price.text->ParsedText(), "6");
    EXPECT_THAT(Named<Label>("wall_price/title").ParsedText(), testing::EndsWith("×5"));
    const Color payable = price.text->GetColor();
    match.Need<ResourceModel>().OnMakeResourceModification(
        {{"wood", 5 - match.Need<ResourceModel>().GetResourceLeftByKey("wood")}});
    Frame();
    EXPECT_NE(price.text->GetColor(), payable);
    Tap("btn_square_cancle");
    Wait(0.3);
    EXPECT_FALSE(app.Need<Scenes>().Find("wall_price"));
}

// Tests the wall without its buttons and its price.
struct WallTest : PlacingFixture {
    WallTest() {
        match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
        wall = Scene().Need<BuildingPlacement>().GetObject().AddChild("wall")->Add<WallPlaceHolder>();
        wall->InitTileAt(start, Config("wall_0"));
    }
    void DragTo(float x, float y) {
        wall->OnDrag(1, MapAlgorithms::GetTilePositionByTileIndex(start) + Vector3{x, 0, y});
    }

    const TileIndex start = Hall() + TileIndex{6, -6};
    Ref<WallPlaceHolder> wall;
};

TEST_F(WallTest, ADragRoundsItsLengthAndRunsBackToTheLastCorner) {
    for (const auto& [length, pieces] : {std::pair(2.5f, 2), {3.5f, 4}, {3.4f, 3}}) {
        DragTo(length, 0.4f);
        wall->OnDragEnd();
        EXPECT_EQ(wall->Head(), start + (TileIndex{pieces, 0})) << length;
        while (wall->CanRollBack()) wall->RollBack();
    }
    wall->OnMoveByIndex(1);
    wall->OnMoveByIndex(0);
    wall->OnMoveByIndex(2);
    EXPECT_EQ(wall->Head(), start + (TileIndex{1, 0})) << "a step back takes the piece away";
    wall->OnMoveByIndex(0);
    wall->OnDrag(2, MapAlgorithms::GetTilePositionByTileIndex(start + TileIndex{1, -5}));
    wall->OnDragEnd();
    EXPECT_EQ(wall->Head(), start + (TileIndex{1, 0})) << "not around the corner";
}

TEST_F(WallTest, ADragThatLaysNothingSaysWhy) {
    const auto& texts = app.Need<Localization>();
    const auto hints = [this] {
        std::vector<std::string> told;
        for (const auto& hint : app.Need<Scenes>().Root().GetAllWithin<HintText>())
            told.push_back(hint->GetObject().GetWithin<Label>()->ParsedText());
        return told;
    };
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex next = start + TileIndex{1, 0};
    const auto tellsOnce = [&](float length, double seconds, const std::string& reason) {
        DragTo(length, 0);
        Wait(seconds);
        DragTo(length, 0);
        wall->OnDragEnd();
        EXPECT_EQ(wall->Head(), start);
        Frame();
        EXPECT_THAT(hints(), testing::ElementsAre(reason)) << length << " " << seconds;
        Wait(4);
        EXPECT_THAT(hints(), testing::IsEmpty());
    };
    tellsOnce(0.4f, 0, texts.GetLocalizedStr("wall_drag_too_short"));
    for (const float length : {0.4f, 3.0f, 0.4f}) DragTo(length, 0);
    wall->OnDragEnd();
    Frame();
    EXPECT_THAT(hints(), testing::IsEmpty()) << "the player has taken it back";
    land.terrain[next] = TileType::TREE_RES;
    for (const double seconds : {0.1, 1.5, 3.0})
        tellsOnce(2, seconds, texts.GetBuildingFailedError(BuildingFailedError::TILE_CONFLICT));
}

}  // namespace wall_place_holder_test
