#pragma once

#include "view/lessons/levels/lesson_level.h"

// The three maps that a new player sees before the menu.

// The player watches a great town fall.
class GuideLevelIntro : public LessonLevel {
public:
    int GetGuideLevel() const override { return 3; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override;
    void OnGuideFailed() override;

    GuideSteps _lastView;
};

// The player looks around, has the hall rebuilt, builds, and learns to steer the time.
class GuideLevel1 : public LessonLevel {
public:
    int GetGuideLevel() const override { return 1; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override;
    void OnGuideFailed() override { OfferAgain(1); }
};

// The player explores, builds a wall, gets his first soldiers, and wins a fight.
class GuideLevel2 : public LessonLevel {
public:
    int GetGuideLevel() const override { return 2; }

private:
    void InitFuncOpen() override;
    void AddSteps(GuideSteps& steps) override;
    void OnFinishGuide() override;
    void OnGuideFailed() override { OfferAgain(2); }
};
