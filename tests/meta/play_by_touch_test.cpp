/*
 * Plays the first match of a new player through taps and drags, from the start of the town to the
 * first enemy wave, with a departure and a return in the middle. FirstMatch adds its steps to
 * those of Newcomer, and Play runs them in order. The steps read the models of the simulation to
 * choose a target or to see the result. Later steps depend on earlier ones: the house removed near
 * the end is the one built at the beginning.
 */
#include <gmock/gmock.h>

#include "meta/newcomer.h"
#include "meta/replay.h"
#include "sim/building/resource_model.h"
#include "sim/map/map_grid.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/soldiers/soldier_model.h"

namespace play_by_touch_test {

struct FirstMatch : Newcomer {
    SoldierCell PostOfFirstGroup() {
        const auto& army = Read<SoldierModel>();
        return army.GetSoldierListByGroupId(army.GetPlayerSoldierGroupList()[0]->groupId)[0]->target;
    }
    void PostSoldiers() {
        TapAndWait("HeadquarterBtn");
        // The group counts as moved when the target of its first soldier differs from the one
        // noted before the drag.
        const SoldierCell before = PostOfFirstGroup();
        Drag(MiddleOf("soldier_group_btn"), MiddleOf("OverLayCanvas") - MiddleOf("soldier_group_btn"), 30, 10);
        EXPECT_TRUE(Await([&] { return PostOfFirstGroup() != before; }));
    }

    void PlaceTower() {
        const TileIndex place = FindPlace(Read<SoldierModel>().GetPlayerDefenceTowerDaoList()[0]->key);
        LookAt(place);
        const Vector2 from = MiddleOf("building_group_btn");
        Drag(from, PixelOf(place) - from, 10, 3);
        Wait(1);
        ConfirmAt(place);
        EndBuilding(place);
    }

    void DragWall() {
        constexpr TileIndex Way = {3, 0};
        // The wall reaches from its start to 3 tiles further along x, both ends included, so it
        // covers 4 tiles, and FindPlace is asked for Way.x + 1.
        const TileIndex start = FindPlace("wall_0", Way.x + 1);
        ChooseToBuild("battle", "wall_0", start);
        Drag(MiddleOf("wall_confirm_view/handle"), PixelOf(start + Way) - PixelOf(start), 8, 1);
        Wait(0.6);
        TapAndWait("btn_Confirm");
        EXPECT_TRUE(Await([&] { return IsStanding(start) && IsStanding(start + Way); }));
    }

    void Explore() {
        const TileIndex hidden = FindTile([&](TileIndex tile) {
            const auto offer = Read<Exploration>().GetOffer(tile);
            // The cost is added to the ink left, so it is a negative number: with 5 ink, a cost of
            // -3 passes and one of -6 does not.
            return !Read<MapGrid>().IsTileUnlocked(tile) && offer &&
                   Read<ResourceModel>().GetResourceLeftByKey("ink") + offer->cost >= 0;
        });
        // Noted before the tap, because the tile may have no offer any more once its land is
        // unlocked.
        const TileIndex entry = Read<Exploration>().GetOffer(hidden)->points.front();
        LookAt(hidden);
        TapTile(hidden);
        TapAndWait("buttons/confirm");
        EXPECT_TRUE(Await([&] { return Read<MapGrid>().IsTileUnlocked(entry); }));
    }

    void BeatFirstWave() {
        // Sends no input, so the town has to get through both waits with the defences it already
        // has.
        const auto& waves = Read<EnemyModel>();
        ASSERT_TRUE(Await([&] { return waves.GetCurrentEnemyGenerateId() >= 0; }));
        ASSERT_TRUE(Await([&] { return waves.GetCurrentActiveEnemyWave() != 0; }));
    }

    // Waits for the icon of a building that the player can afford to upgrade. Taps it and upgrades the building.
    void Upgrade() {
        const auto isRising = [](const BuildingDao* building) {
            // A building that is merely finished does not pass, only one in a state beyond that.
            return building->building_state > BuildingStateType::BUILD_FINISHED;
        };
        ASSERT_TRUE(Await([&] { return IsThere("building_issue_icon"); }));
        TapAndWait("building_issue_icon");
        TapAndWait("buttons/confirm");
        EXPECT_TRUE(std::ranges::any_of(Read<BuildingModel>().GetBuildingList(), isRising));
    }

    // Taps the house and removes it. If another building hides the house, removes that building instead.
    void RemoveHouseAt(TileIndex house) {
        const auto& town = Read<BuildingModel>().GetBuildingList();
        const size_t before = town.size();
        LookAt(house);
        TapTile(house);
        TapAndWait("building_operation_view/holder/remove");
        TapAndWait("buttons/confirm");
        EXPECT_TRUE(Await([&] { return town.size() == before - 1; }));
    }

    void Leave() {
        TapAndWait("settings_btn");
        TapAndWait("buttons/leave");
        TapAndWait("buttons/confirm");
        ASSERT_TRUE(WaitFor([&] { return SceneName() == MenuSceneName; }));
        Wait(1);
    }

    void Play() {
        StartTown();
        Build("food", "farmland_0");
        Build("pop", "house_0");
        // The house was built last, so it is at the back of the list. Its tile is kept instead of
        // a pointer, because the match is loaded anew before the house is removed.
        const TileIndex house = Read<BuildingModel>().GetBuildingList().back()->index;
        Recruit("level_up_tab_add_soldier_group", "soldier_group_btn");
        PostSoldiers();
        Discover({"wall_0"});
        DragWall();
        Explore();
        Recruit("level_up_tab_defence_tower", "building_group_btn");
        PlaceTower();
        // Checked here and again at the end, since the record begins anew when the match is
        // loaded: this one covers the beginning, the later one the continued match.
        ExpectRecordToReplay(app, Played());

        const size_t buildings = Read<BuildingModel>().GetBuildingList().size();
        Leave();
        GoOn();
        EXPECT_EQ(Read<BuildingModel>().GetBuildingList().size(), buildings);
        Build("pop", "house_0");
        Discover({"house_1", "farmland_1", "logging_camp_1", "wall_1"});
        BeatFirstWave();
        RemoveHouseAt(house);
        Upgrade();
        ExpectRecordToReplay(app, Played());
    }
};

TEST_F(FirstMatch, IsBegunBeforeItsLandIsExplored) {
    KnowAllHints();
    // A fixed seed gives the same land at each run, so the pixel chosen below keeps pointing at
    // fog.
    app.Need<LoadingManager>().SetFreeMapSeed(0, 0, 9);
    BeginTown();
    Wait(1);
    const Vector2 fog = {0.15f * float(screen.Width()), 0.8f * float(screen.Height())};
    // The same point is tapped before and after the start. The second tap proves that the point
    // was right, so the first failed only because the match had not begun.
    TapAt(fog);
    Wait(1);
    EXPECT_FALSE(IsThere("fog_searcher_confirm_view"));
    TapAndWait("buttons/start");
    TapAt(fog);
    EXPECT_TRUE(WaitFor([this] { return IsThere("fog_searcher_confirm_view"); }));
}

TEST_F(FirstMatch, IsPlayedByTouchesAlone) { Play(); }

TEST_F(FirstMatch, IsPlayedOnASmallScreenInChineseToo) {
    screen.Resize(1024, 768);
    Wait(0.5);
    // One tap on the language button has to lead to Chinese. The assertion below stops the test if
    // it led elsewhere.
    if (app.Need<Localization>().GetLanguage() != Localization::Chinese) {
        TapAndWait("signs/settings");
        TapAndWait("buttons/language");
        TapAndWait("signs/home");  // Leaves the settings.
    }
    ASSERT_EQ(app.Need<Localization>().GetLanguage(), Localization::Chinese);
    Play();
}

}  // namespace play_by_touch_test
