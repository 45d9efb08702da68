#pragma once

#include <map>

#include "view/lessons/guide_level.h"

// Hints for newcomers on an ordinary map. Each hint is a chain of steps, linked by their keys. Finished steps are
// stored with the run, some also with the player's account.
class WeakGuideLevel : public Component {
public:
    bool IsGuideStepFinished(int key) const;
    void SetGuideFinishStatus(const GuideStepBase& step, bool finished);

    // In the first moments after the headquarters' repair was ordered, everything is built in half the time.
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

    // These tell whether a hint is due.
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
    bool _wasPaused = false;  // By the player.
    bool _speedsUp = false;
    std::map<int, double> _nextTries;  // When to retry steps that broke: unscaled time, by key.
};
