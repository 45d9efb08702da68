#pragma once

#include "view/lessons/levels/lesson_level.h"

// Lessons about the army. The menu offers all of them except GuideLevelTest.

class GuideLevelSoldier : public LessonLevel {
public:
    int GetGuideLevel() const override { return 6; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_level_soldier_finished"); }
    void OnGuideFailed() override {}
};

class GuideLevelDefenseTower : public LessonLevel {
public:
    int GetGuideLevel() const override { return 7; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_defense_tower_finished"); }
    void OnGuideFailed() override {}
};

class GuideLevelTrap : public LessonLevel {
public:
    int GetGuideLevel() const override { return 8; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_trap_finished"); }
    void OnGuideFailed() override {}
};

class GuideLevelProductionLine : public LessonLevel {
public:
    int GetGuideLevel() const override { return 9; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override { Finish("guide_dialog_production_line_finished"); }
    void OnGuideFailed() override {}
};

// For developers. The match has the rules of a lesson, but no steps.
class GuideLevelTest : public LessonLevel {
public:
    int GetGuideLevel() const override { return 1; }

private:
    void InitFuncOpen() override {}
    void AddSteps(GuideSteps&) override {}
    void OnFinishGuide() override {}
    void OnGuideFailed() override {}
};
