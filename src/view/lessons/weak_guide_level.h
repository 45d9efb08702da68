#pragma once

#include <map>

#include "view/lessons/guide_level.h"

// Hints for newcomers on an ordinary map. Each hint is a chain of steps.
// Saves contain the keys of finished steps, so the keys must not change.
class WeakGuideLevel : public Component {
public:
    bool IsGuideStepFinished(int key) const;
    void SetGuideFinishStatus(const GuideStepBase& step, bool finished);

    // Whether buildings are built faster, because the player has just ordered the hall's repair.
    bool NeedBuildingSpeedUp() const;

private:
    template <std::derived_from<GuideStepBase> Step, typename... Arguments>
    Step& Add(int key, int parentKey, Arguments&&... arguments);

    void Started() override;
    void Updated() override;
    void AddHints();
    void AddEnemyHints();
    void NotePause();
    void SpeedUpBuilding();

    void ChooseStep();
    GuideStepBase* FindStep(int key) const;
    bool CanStart(const GuideStepBase& step) const;
    bool IsMisplaced(const GuideStepBase& step) const;
    void BreakCurrentStep();

    bool IsPausedByPlayer() const;
    bool IsFree() const;
    bool CanRead() const;
    bool IsSince(std::string_view note, float now, float seconds) const;
    bool IsFarmMissing() const;
    bool IsHouseMissing() const;
    bool IsIdlyPaused() const;
    bool HasFoundArmy() const;
    bool IsArmyForgotten() const;
    bool IsInkShort();
    bool HasSeenEnemies() const;
    bool ExploresWhereShown() const;
    bool HasToRead() const;
    float Note(std::string_view key) const;
    float RealTime() const;
    float GameTime() const;

    std::optional<GuideStage> _stage;
    GuideSteps _guideSteps;  // Each step comes after its parent.
    GuideStepBase* _currentGuideStep = nullptr;
    bool _wasPaused = false;  // Whether the player had paused the match in the last frame.
    bool _speedsUp = false;
    std::map<int, double> _nextTries;  // When to retry steps that broke: unscaled time, by key.
};
