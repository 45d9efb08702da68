#pragma once

#include <gtest/gtest.h>

#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/screens/screens_fixture.h"

struct BegunMatchFixture : MatchScreensFixture {
    BegunMatchFixture() {
        GetMatch().StartGame();
        RunMatchTo(10);  // The hall is finished.
    }

    Match& TheMatch() { return Scene().Need<HostedMatch>().match; }
    int Stock(std::string_view key) { return TheMatch().Need<ResourceModel>().GetResourceLeftByKey(key); }

    template <typename Panel>
    bool IsOpen() {
        return Panels().IsPanelVisible(typeid(Panel));
    }

    // Runs in large steps, because the picture does not matter.
    void RunMatchTo(int second) {
        while (TheMatch().Need<GameTimer>().CurrentTime() < second) Frame({}, 1);
    }

    void OpenResearch() {
        ASSERT_TRUE(GetMatch().LevelUps().OpenLabLevelUpPanel());
        Wait(2);
        ASSERT_TRUE(IsOpen<LabLevelUpPanel>());
    }

    void ExpectNothingLeftBehind() {
        Wait(1);
        EXPECT_FALSE(Panels().CurrentHasPanelShow());
        EXPECT_FALSE(IsPaused());
        EXPECT_EQ(Named("cover").Scale().x, 0);
        EXPECT_TRUE(Named<CanvasGroup>("MainBtnList").interactable);
    }

    void DoubleTap(std::string_view path) {
        const Vector2 place = MiddleOf(path);
        TapAt(place);
        TapAt(place);
    }
};
