#pragma once

#include "view/lessons/levels/lesson_level.h"
#include "view/lessons/steps/building_steps.h"
#include "view/lessons/steps/town_steps.h"

// The menu's lessons about what buildings yield.

// Teaches that houses make ink, and that ink pays for soldiers.
class GuideLevelInk : public LessonLevel {
public:
    int GetGuideLevel() const override { return 3; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_level_ink_finished"); }
    void OnGuideFailed() override {}
};

// The player must find places where buildings have a given yield.
class YieldLesson : public LessonLevel {
protected:
    void OpenYieldLesson();

    // The player moves the building to a place, and reads a tip there.
    static void ShowYieldAt(GuideSteps& steps, const std::string& key, TileIndex tile, GuideMarkType mark,
                            std::string tip, TipDirection side = TipDirection::BottomRight);
    static void BeginShowing(GuideSteps& steps) { steps.Add<GuideStepSetBphConfirmInteractable>(false, false); }
    static void EndShowing(GuideSteps& steps);

    void OnGuideFailed() override {}
};

class GuideLevelFarmland : public YieldLesson {
public:
    int GetGuideLevel() const override { return 4; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void AddExercise(GuideSteps& steps, const GuideTask& task, const std::string& goal, std::string words,
                     const BuildingSnapshot& town, int farms, int food);
    void OnFinishGuide() override { Finish("guide_dialog_level_farmland_finished"); }
};

class GuideLevelLoggingCamp : public YieldLesson {
public:
    int GetGuideLevel() const override { return 5; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_level_logging_camp_finished"); }
};
