#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "meta/game_at_the_menu.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "sim/building/building_model.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/building/resource_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/exploration.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/hud/map/mini_map.h"
#include "view/panels/choices/level_up_tab_base.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

// A player who plays the match only by touches.
class Newcomer : public testing::Test, public GameAtTheMenu {
protected:
    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    template <typename T>
    const T& Read() {
        return GetMatch().Read<T>();
    }

    // Taps, and gives the touched element time to move or to disappear.
    void TapAndWait(std::string_view path) {
        if (IsThere("boss_event_panel")) AnswerTheBoss();
        ReadHints();
        Tap(path);
        Wait(0.6);
    }
    void TapTile(TileIndex tile) {
        ReadHints();
        TapAt(PixelOf(tile));
        Wait(0.6);
    }
    Vector2 PixelOf(TileIndex tile) {
        const Vector3 pixel =
            Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {pixel.x, pixel.y};
    }

    // Runs the match in large steps until the condition holds, for at most five minutes of its time.
    template <typename Condition>
    bool Await(Condition condition) {
        const Fix start = Read<GameTimer>().CurrentTime();
        for (int frame = 0; !condition(); ++frame) {
            if (frame == 3000 || Read<GameTimer>().CurrentTime() > start + 300) return false;
            Frame({}, 1);
            if (IsThere("boss_event_panel")) AnswerTheBoss();
            ReadHints();
        }
        return true;
    }
    // Closes the hints that wait for a tap.
    void ReadHints() {
        const auto isHinted = [this] {
            const auto tip = app.Need<Scenes>().Find<ToolTipsView>();
            return IsThere("guide_dialog_panel") || (tip && tip->ClickBack->IsActive());
        };
        for (int tap = 0; tap < 20 && isHinted(); ++tap) {
            TapAt({float(screen.Width()) / 2, float(screen.Height()) / 2});
            Wait(0.5);
        }
    }

    void StartTown() {
        KnowAllHints();
        app.Need<LoadingManager>().SetFreeMapSeed(0, 0, 9);
        BeginTown();
        Wait(1);
        TapAndWait("buttons/start");
        ASSERT_TRUE(Await([&] { return IsStanding(Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index); }));
    }

    void LookAt(TileIndex tile) {
        const auto& map = Named<MiniMap>("minMapContainer");
        const RectTransform& picture = map.renderImage->GetRectTransform();
        TapAt(picture.ToScreen(picture.GetRect().Min() + map.ToPicture({float(tile.x), float(tile.y)})));
        Wait(0.6);
    }

    bool IsStanding(TileIndex place) {
        const BuildingDao* building = Read<BuildingModel>().GetBuildingDaoByIndex(place);
        return building && !building->damaged && building->building_state == BuildingStateType::BUILD_FINISHED;
    }

    // Returns a suitable tile near the hall. Waits if there is none yet.
    template <typename Condition>
    TileIndex FindTile(Condition willDo) {
        std::optional<TileIndex> found;
        Await([&] {
            found = LookForTile(willDo);
            return found.has_value();
        });
        return found.value();
    }
    template <typename Condition>
    std::optional<TileIndex> LookForTile(Condition willDo) {
        const TileIndex hall = Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
        for (int ring = 4; ring < 20; ++ring) {
            for (int step = -ring; step <= ring; ++step) {
                for (const TileIndex way : {TileIndex{ring, step}, {-ring, step}, {step, ring}, {step, -ring}})
                    if (willDo(hall + way)) return hall + way;
            }
        }
        return std::nullopt;
    }
    // Finds a place for a row of this many buildings. Waits until the player can pay for one of them.
    TileIndex FindPlace(const std::string& key, int length = 1) {
        const auto& config = *Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
        const std::vector<ResourceKeyPair> price = Read<BuildingWorth>().GetBuildingCost(config);
        return FindTile([&](TileIndex tile) {
            bool fits = Read<ResourceModel>().CheckResourceListSatisfied(price);
            for (int piece = 0; piece < length; ++piece)
                fits = fits && Read<PlacementRules>().Examine(tile + TileIndex{piece, 0}, config).CanBuild();
            return fits;
        });
    }

    void ChooseToBuild(const std::string& category, const std::string& key, TileIndex place) {
        LookAt(place);
        TapAndWait("BuildBtn");
        TapAndWait("tabs/" + category);
        TapAndWait(key);
        if (IsThere("chosen/start")) TapAndWait("chosen/start");  // Missing if the first tap has begun the placement.
        ConfirmAt(place);
    }
    // Scrolls to `place` and builds there.
    void ConfirmAt(TileIndex place) {
        const Vector2 middle = MiddleOf("OverLayCanvas");
        Drag({middle.x, middle.y * 1.4f}, middle - PixelOf(place), 5, 5);
        Wait(0.6);
        TapTile(place);
        ASSERT_TRUE(Named<Button>("btn_Confirm").interactable);
        TapAndWait("btn_Confirm");
    }
    void Build(const std::string& category, const std::string& key) {
        SCOPED_TRACE(key);
        const TileIndex place = FindPlace(key);
        ChooseToBuild(category, key, place);
        EndBuilding(place);
    }
    // The game offers to place a second building at once. Cancels it and waits until the first one is finished.
    void EndBuilding(TileIndex place) {
        if (IsThere("btn_square_cancle")) TapAndWait("btn_square_cancle");
        ASSERT_TRUE(Await([&] { return IsStanding(place); }));
    }

    // Takes an available card. Prefers the cards whose template or title is in `wanted`.
    void TakeCard(const std::vector<std::string>& wanted) {
        Wait(1);
        const auto isWanted = [&](const Object& card) {
            const std::string& title = card.Get<LevelUpTabBase>()->TitleText->Text();
            return std::ranges::count(wanted, card.name) + std::ranges::count(wanted, title) > 0;
        };
        Ref<Object> taken;
        const Object& panel = Named(IsThere("lab_level_up_panel") ? "lab_level_up_panel" : "soldier_level_up_panel");
        for (const Ref<Object>& card : panel.Child("hand")->Children()) {
            const bool isFree = card->Get<LevelUpTabBase>()->CheckUnlockable().empty();
            if (isFree && (!taken || (isWanted(*card) && !isWanted(*taken)))) taken = card;
        }
        ASSERT_TRUE(taken);
        TapAt(RectTransform::Of(*taken).WorldRect().Center());
        Wait(1);
        TapAndWait("buttons/take");
        Wait(1);
    }

    // Takes a card at each new level until the army's bar has this button. Prefers `card`.
    void Recruit(const std::string& card, std::string_view button) {
        SCOPED_TRACE(card);
        for (int level = 0; level < 9 && !IsThere(button); ++level) {
            ASSERT_TRUE(Await([&] { return GetMatch().LevelUps().IsAbleToTrain(); }));
            TapAndWait("MillitaryBtn");
            if (IsThere("buttons/pay")) TapAndWait("buttons/pay");
            TakeCard({card});
        }
        ASSERT_TRUE(IsThere(button));
    }

    // Gains experience and does research until one of these buildings is unlocked.
    void Discover(const std::vector<std::string>& buildings) {
        SCOPED_TRACE(buildings.front());
        std::vector<std::string> titles;
        for (const std::string& key : buildings) titles.push_back(app.Need<Localization>().GetBuildingNameByKey(key));
        const auto isDone = [&] {
            return std::ranges::any_of(
                buildings, [&](const std::string& key) { return Read<LabModel>().IsBuildingUnlocked(key); });
        };
        const auto hasLearned = [&] { return Read<LevelUpModel>().IsAbleToUpgradeLevel(); };
        for (int level = 0; level < 9 && !isDone(); ++level) {
            for (int site = 0; site < 6 && !hasLearned(); ++site)
                site % 2 == 0 ? Build("res", "logging_camp_0") : Build("pop", "house_0");
            ASSERT_TRUE(Await(hasLearned));
            TapAndWait("ResearchBtn");
            TakeCard(titles);
        }
        ASSERT_TRUE(isDone());
    }
};
