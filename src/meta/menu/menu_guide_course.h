#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/object/object.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// The steps of the menu guide. The account stores them by these numbers.
enum class MenuGuideKey {
    ClickStoryMapReturn = 0,
    ClickFreeMap = 5,
    ClickStartGame = 6,
    UnlockNewLayer1 = 8,
    OpenBoxPanel = 9,
    UnlockBox = 10,
    OpenBox = 11,
    PresetBtn = 12,
    SelectCard1 = 13,
    UpgradeCard1 = 14,
    ConfirmUpgradeCard1 = 15,
    FailedGameWords = 16,
    TakeAttendance = 17,
    StartSecondGame = 18,
    ClickConfirmStartGame = 26,
    FunctionUnlockAchievement = 27,
    ClickAchievement1 = 28,
    ClaimAchievement1 = 29,
    ClaimAchievement2 = 30,
    BackToMainPageFromAchievement1 = 31,
    EnterUserLevelPage1 = 32,
    ClaimUserLevelReward1 = 33,
    ClaimUserLevelReward2 = 34,
    BackFromUserLevelPage1 = 35,
    FunctionUnlockPreset = 36,
    SelectCard2 = 37,
    UpgradeCard2 = 38,
    ConfirmUpgradeCard2 = 39,
    BackToMainPageFromPreset = 40,
    ClickAchievement2 = 41,
    ClaimAchievement3 = 43,
    ClaimAchievement4 = 44,
    BackToMainPageFromAchievement2 = 45,
    EnterUserLevelPage2 = 46,
    ClaimUserLevelReward3 = 47,
    ClaimUserLevelReward4 = 48,
    BackFromUserLevelPage2 = 49,
    FunctionUnlockMall = 50,
    ClickMall = 51,
    ClaimMallReward = 52,
    ConfirmClaimMallReward = 53,
    BackFromMall = 54,
    UnlockNewLayer2 = 55,
    LastGuideNewLayer = 56,  // The account stores the last announced layer here, as difficulty * 100 + level.
};

// The state of the menu from which the guide chooses its next step.
struct GuideMoment {
    Scope& scene;
    Scope& player;
    Ref<EUIBaseView> front;  // The newest open screen, or null if none covers the menu.
    bool mayScroll = true;   // Lists may scroll to the wanted item; otherwise only visible items are found.

    bool IsInFront(std::string_view screen) const { return front ? front->GetObject().name == screen : screen.empty(); }

    template <typename Screen>
    Screen& Front() const {
        return dynamic_cast<Screen&>(*front);
    }

    int Count(UserRemoteDataUtils::Key key, int otherwise = 0) const {
        return player.Need<UserRemoteDataUtils>().GetInt(key, otherwise);
    }
    int Marked(MenuGuideKey key, int otherwise = 0) const;
    void Mark(MenuGuideKey key, int value = 1) const;
};

// A control that leads to a goal while `screen` is in front. An empty `screen` means that no screen is open.
struct GuidePointer {
    MenuGuideKey key;               // The account stores this key once the control was tapped.
    std::string_view screen, path;  // A path that begins with / leads to a control of the menu.
    std::function<Ref<Object>(const GuideMoment&)> find = {};  // If set, used instead of `path`.
    bool hasSpotlight = true;

    Ref<Object> Find(const GuideMoment& moment) const;  // Null if the control is not there now.
};

// Later means that the goal cannot be shown now.
enum class GoalState { Open, Reached, Later };

struct GuideGoal {
    MenuGuideKey key;
    std::function<GoalState(const GuideMoment&)> state;
    std::vector<GuidePointer> way;
    std::function<void(const GuideMoment&)> act = {};  // For a goal without a `way`. Called while no screen is open.
    int wins = 0;                                      // The guide waits here until the player has this many wins.
    bool untilReached = false;                         // A tap alone does not complete the goal.
};

// The goals of the menu guide, in their order.
std::vector<GuideGoal> MenuGuideCourse();
