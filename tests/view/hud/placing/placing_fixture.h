/*
 * Gives placement tests a uniform town and short names for what a player does: open the list,
 * choose a building, tap a tile. The constructor levels the land first, so a test changes only
 * what it is about. The actions wait after their taps, so the next call finds the interface
 * settled. A closing check confirms that placement has given back the camera, the clock and the
 * HUD.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/ui/text/label.h"
#include "view/hud/placing/building_placement.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

// A town on a meadow.
struct PlacingFixture : testing::Test, TestTownScene {
    PlacingFixture() {
        MapGrid& land = match.Need<MapGrid>();
        std::ranges::fill(land.terrain.Values(), TileType::LAND);
        // The whole map is known at the start; tests about fog have to hide tiles themselves.
        std::ranges::fill(land.state.Values(), TileState::Unlocked);
        std::ranges::fill(land.productivity.Values(), 3);
        match.Need<ResourceModel>().DebugAddResources(100);
        Wait(0.3);
    }

    TileIndex Hall() { return buildings.GetHeadquarter(Everybody)->index; }
    const BuildingConfig& Config(std::string_view key) {
        // Reads the local player's tables in this match. The key must exist, as the result is not
        // checked.
        return *match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    }
    void OpenList(const std::string& category) {
        Scene().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
        // The tabs can be tapped only once the panel has opened.
        Wait(0.5);
        Tap("tabs/" + category);
        Wait(0.3);
    }
    void Choose(const std::string& category, const std::string& building) {
        OpenList(category);
        Tap(building);
        Tap("chosen/start");
        Wait(0.3);
    }
    Vector2 PixelOf(TileIndex tile) {
        // The third component is dropped, as a tap needs only the pixel.
        const Vector3 point =
            Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {point.x, point.y};
    }
    void TapTile(TileIndex tile) {
        TapAt(PixelOf(tile));
        Wait(0.5);
    }
    // Needs an active placeholder, for example after a successful choice.
    TileIndex PlannedTile() { return Scene().Need<BuildingPlacement>().PlaceHolder()->Index(); }
    std::string Hint() {
        const Ref<Object> hint = app.Need<Scenes>().Find("hint_text");
        // With no hint on the screen the text is empty, so callers can compare it without a check.
        return hint ? hint->GetWithin<Label>()->ParsedText() : "";
    }

    // Checks that no lock, no pause and no hidden HUD remains.
    void ExpectNothingLeft() {
        // Gives closing panels and fading groups time to finish before they are judged.
        Wait(0.5);
        EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder());
        EXPECT_FALSE(match.Need<GameTimer>().IsPause());
        EXPECT_FALSE(Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
        EXPECT_FALSE(Scene().Need<PanelSystem>().CurrentHasPanelShow());
        auto& camera = Scene().Need<CameraHolder>();
        EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
        for (const char* group : {"MainBtnList", "SoldierGroup/bar", "SystemPanel", "minMapContainer"}) {
            const ElementState state = Named<RectTransform>(group).State();
            // The opacity must be exactly 1, so a group that is still half faded fails and is
            // named in the message.
            EXPECT_TRUE(state.interactable && state.opacity == 1) << group;
        }
    }
};
