/*
 * Acts as a player who learns the game from its guide: it enters a lesson or a guide map, looks at
 * what the guide shows and answers with taps, drags or turns of the wheel. FollowTheGuide answers
 * the visible texts and pointers, while PursueHisGoal places a building when a hint demands a
 * certain yield. Both take one step per call and return whether there was something to do, so a
 * caller can repeat them until the lesson is over. The renderer is on only while KeepPicture saves
 * a picture.
 */
#pragma once

#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <utility>

#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "engine/ui/controls/button.h"
#include "meta/game_at_the_menu.h"
#include "meta/lessons/lesson_roads.h"
#include "sim/building/building_model.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/map/map_model.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_mark.h"
#include "view/guide/guide_moving_finger.h"
#include "view/guide/guide_spotlight.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/building_placement.h"
#include "view/panels/dialogs/guide_dialog_panel.h"
#include "view/settings/settings_util.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

// A player who does only what the guide shows or asks for.
struct Pupil : GameAtTheMenu {
    // LESSON_PICTURES=FOLDER saves a picture of each step.
    static const char* Pictures() { return std::getenv("LESSON_PICTURES"); }
    // LESSON_SIZE=2400x1080 sets the size of the screen.
    static std::pair<int, int> Size() {
        // These values stand for whatever the variable leaves out, as sscanf changes only the
        // numbers it can read: 2400x1080 sets both, 2400 alone gives 2400 by 720.
        std::pair<int, int> size = {1280, 720};
        if (const char* wanted = std::getenv("LESSON_SIZE")) std::sscanf(wanted, "%dx%d", &size.first, &size.second);
        return size;
    }
    explicit Pupil(const std::filesystem::path& before = {})
        : GameAtTheMenu(before, Pictures() ? OpenOffScreen(Size().first, Size().second) : nullptr) {
        screen.Resize(Size().first, Size().second);
        app.Need<Renderer>().isOn = false;
        if (const char* wanted = std::getenv("LESSON_LANGUAGE")) app.Need<LanguageSetting>().Choose(wanted);
    }
    void KeepPicture(int step) {
        if (!Pictures()) return;
        constexpr int FramesToBuildTheLand = 6;
        Wait(1.5);  // Gives the guide time to finish its text.
        app.Need<Renderer>().isOn = true;
        Frames(FramesToBuildTheLand);
        SavePng(app.Need<Renderer>().Picture(), std::filesystem::path(Pictures()) / fmt::format("{:02}.png", step));
        app.Need<Renderer>().isOn = false;
    }

    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    // Gives an empty Ref for an inactive view as well as for a missing one, so callers need only
    // one test.
    template <typename T>
    Ref<T> Shown() {
        const Ref<T> found = app.Need<Scenes>().Find<T>();
        return found && found->GetObject().IsActive() ? found : Ref<T>();
    }
    Vector2 Middle() { return {float(screen.Width()) / 2, float(screen.Height()) / 2}; }

    void EnterGuideMap(int map) {
        app.Need<LessonRoads>().GoToGuideMap(map);
        GoThroughLoading();
    }
    void EnterLesson(int storyMap) {
        app.Need<LessonRoads>().GoToLesson(storyMap);
        GoThroughLoading();
    }
    void GoThroughLoading() {
        PassLoadingScene();
        WaitFor([this] { return SceneName() == MatchSceneName && !app.Need<Scenes>().Find("game_scene_born_anim"); });
    }

    bool PointsAtSomething() {
        return Shown<GuideFinger>() || Shown<GuideMovingFinger>() || Shown<GuideFingerZoom>() ||
               Shown<GuideSpotlight>();
    }

    // Does one thing that the guide shows. Returns whether the player did anything.
    bool FollowTheGuide() {
        // The order matters: panels and texts that wait for a tap come before the pointers, and a
        // moving finger before a still one. The comma makes the result true whatever the tap
        // itself returns.
        if (app.Need<Scenes>().Find("operation_select_panel")) return Tap("confirm"), true;
        if (const auto words = Shown<GuideDialogPanel>(); words && words->GlobalClickImage->IsActiveItself())
            return TapAt(Middle()), true;
        if (const auto tip = Shown<ToolTipsView>(); tip && tip->ClickBack->IsActive()) return TapAt(Middle()), true;
        if (const auto finger = Shown<GuideMovingFinger>()) {
            const Vector3 from = finger->startTarget.GetUIPosition(Scene()),
                          to = finger->endTarget.GetUIPosition(Scene());
            return Drag({from.x, from.y}, Vector2{to.x - from.x, to.y - from.y}, 20, 5), true;
        }
        // The guide's sign is not asked for the direction, so `zoomsIn` must be set to fit the
        // lesson.
        if (const auto zoom = Shown<GuideFingerZoom>()) {
            for (int notch = 0; notch < 4; ++notch) MoveMouse(Middle(), zoomsIn ? 1.0f : -1.0f);
            return true;
        }
        if (const auto finger = Shown<GuideFinger>()) {
            const Vector3 tip = finger->GetObject().Position();
            const Ref<BuildingPlaceHolder> building = Scene().Need<BuildingPlacement>().PlaceHolder();
            // A finger that follows a part of the UI, which has a RectTransform, is tapped. If it
            // follows something on the land while a building is being placed, it marks where the
            // building belongs, so the building is dragged there.
            if (!building || finger->followTarget->Get<RectTransform>()) return TapAt({tip.x, tip.y}), true;
            return BringTo(*building, {tip.x, tip.y}), true;
        }
        return false;
    }

    // Some lessons demand a building with a certain yield. Takes one step towards building it. Returns false if there
    // is nothing to do now.
    bool PursueHisGoal() {
        const std::string& goal = Scene().Get<GuideSystem>().BuildingConfirmViewHints;
        const auto town = GetMatch().Read<BuildingModel>().GetBuildingList();
        // As long as one building is not working yet, no further one is begun.
        if (goal.empty() || !std::ranges::all_of(town, &BuildingDao::working)) return false;
        const Ref<BuildingPlaceHolder> building = Scene().Need<BuildingPlacement>().PlaceHolder();
        // If the camera has strayed, the building in hand is given up first. The next call then
        // finds none and taps the headquarters button, and a building is chosen again once the
        // view is back.
        if (IsLost() && building) return Tap("btn_square_cancle"), true;
        if (IsLost() && !Scene().Need<PanelSystem>().CurrentHasPanelShow()) return Tap("HeadquarterBtn"), true;
        if (!building) return ChooseBuildingFor(goal), true;
        // The first number in the goal is the yield: "12 food, 3 men" would give 12, since stoi
        // stops at the first character that is no digit. The goal must contain a digit, or substr
        // throws.
        const std::optional<TileIndex> place =
            FindPlace(*building, std::stoi(goal.substr(goal.find_first_of("0123456789"))));
        if (!place) throw std::runtime_error("no place for: " + goal);
        // FindPlace measures from where the building is now. Once it stands on a fitting tile,
        // that tile is at distance 0 and is chosen again, which ends the dragging.
        if (*place == building->Index()) return TapMark(GuideMarkType::BuildingPlaceholderConfirmButton);
        const Vector3 wanted = Scene().Get<CameraUtil>().WorldToScreenPoint({float(place->x), 1, float(place->y)});
        return BringTo(*building, {wanted.x, wanted.y}), true;
    }

    // Drags the building towards `pixel`. Drags the land instead if `pixel` is far from the middle of the screen, or in
    // the mode MoveWithCamera.
    void BringTo(const BuildingPlaceHolder& building, Vector2 pixel) {
        const Vector3 point = Scene().Get<CameraUtil>().WorldToScreenPoint(building.GetObject().Position());
        const Vector2 now = {point.x, point.y};
        using enum SettingsUtil::BuildingOperationMode;
        // In this mode the land is dragged instead of the building, and so the opposite way: a
        // target 100 pixels to the right of the building takes a drag of 100 to the left.
        if (app.Need<SettingsUtil>().GetUserSettings().BuildingMode == MoveWithCamera)
            return Drag({300, 400}, now - pixel, 30, 10);
        const Vector2 away = pixel - Middle();
        const bool isSeen = std::abs(away.x) < 250 && std::abs(away.y) < 150;
        // A drag of the land starts on the other side of the screen from the building, at x 900 if
        // the building is left of 640 and otherwise at 300, so that it doesn't grab the building.
        // A target 400 pixels right of the middle gives a drag of 360 to the left. The building
        // itself is moved by a later call, when the target is near enough.
        isSeen ? Drag(now, pixel - now, 10, 5) : Drag({now.x < 640 ? 900.0f : 300.0f, 400}, away * -0.9f, 30, 10);
    }
    void UseMouse() {
        // Press and release take a frame each, so that the game sees the button held down before
        // it is let go.
        Frame([this](Input& input) { input.FeedMouse(true, Middle()); });
        Frame([this](Input& input) { input.FeedMouse(false, Middle()); });
    }

    // Whether the camera is so far from the hall that it may see nothing but fog.
    bool IsLost() {
        // The land extends along x and z, so the y of a tile is compared with the z of the camera.
        const Vector3 view = Scene().Need<CameraHolder>().GetObject().Position();
        const TileIndex hall = GetMatch().Read<MapModel>().GetHeadquarterIndices().front();
        return Distance(Vector2{view.x, view.z}, Vector2{float(hall.x), float(hall.y)}) > Reach;
    }

    // Returns false for a missing mark and for a button that can't be pressed, which lets
    // ChooseBuildingFor go on to the next mark.
    bool TapMark(GuideMarkType type) {
        const Ref<GuideMark> mark = Scene().Get<GuideSystem>().GetGuideUIMark(type);
        if (!mark || !mark->GetObject().GetWithin<Button>()->interactable) return false;
        TapAt(mark->GetObject().Get<RectTransform>()->WorldRect().Center());
        return true;
    }

    void ChooseBuildingFor(const std::string& goal) {
        using enum GuideMarkType;
        const bool isFarm = goal.find("农田") != std::string::npos;
        // The marks are listed from the last step of the choice back to the first. Each call taps
        // the furthest one that is ready, so repeated calls advance from the build button through
        // category and tab to the confirmation.
        for (const GuideMarkType next : {ConfirmBuildButton, isFarm ? BuildingTabFarm : BuildingTabLog,
                                         isFarm ? BuildingCategoryFood : BuildingCategoryResource, BuildingButton})
            if (TapMark(next)) return;
    }

    std::optional<TileIndex> FindPlace(const BuildingPlaceHolder& building, int yield) {
        const auto& worth = GetMatch().Read<BuildingWorth>();
        const auto& rules = GetMatch().Read<PlacementRules>();
        const int64_t player = GetMatch().Read<MatchSetup>().localPlayerId;
        const TileIndex hall = GetMatch().Read<BuildingModel>().GetHeadquarter(player)->index;
        std::optional<TileIndex> nearest;
        // Searches the 61 by 61 tiles around the hall, but prefers the tile nearest to the
        // building in hand. If two are equally near, the one found first stays.
        for (int x = -Reach; x <= Reach; ++x) {
            for (int y = -Reach; y <= Reach; ++y) {
                const TileIndex tile = hall + TileIndex{x, y};
                const auto distance = [&](TileIndex other) {
                    // Squares are enough for comparing distances: a way of 3 and 4 tiles counts as
                    // 25.
                    const TileIndex way = other - building.Index();
                    return way.x * way.x + way.y * way.y;
                };
                if (nearest && distance(*nearest) <= distance(tile)) continue;
                if (!rules.CanBuildingBuildAt(tile, *building.config, player)) continue;
                const auto found = worth.GetYieldOfPlace(*building.config, tile);
                // The yield must be exactly the one demanded, so a richer place is passed over
                // too.
                if (found && found->count == yield) nearest = tile;
            }
        }
        return nearest;
    }

    static constexpr int Reach = 30;  // In tiles from the hall.
    // The direction in which FollowTheGuide turns the wheel. Nothing in this struct changes it, so
    // a test that needs to zoom out sets it to false.
    bool zoomsIn = true;
};
