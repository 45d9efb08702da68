#pragma once

#include <memory>
#include <vector>

#include "view/lessons/guide_step.h"

// The steps of a guide, in their order. Add one by steps.Add<GuideStepCameraFocus>(tile).
class GuideSteps {
public:
    template <std::derived_from<GuideStepBase> Step, typename... Arguments>
    Step& Add(Arguments&&... arguments) {
        auto step = std::make_unique<Step>(std::forward<Arguments>(arguments)...);
        Step& added = *step;
        _steps.push_back(std::move(step));
        return added;
    }

    int Count() const { return int(_steps.size()); }
    GuideStepBase* At(int index) const { return index < 0 || index >= Count() ? nullptr : _steps[size_t(index)].get(); }

private:
    std::vector<std::unique_ptr<GuideStepBase>> _steps;
};

// A lesson. It goes through its steps, forward when one finishes and back when one breaks.
class GuideLevelBase : public Component, protected GuideStepLimits {
public:
    virtual int GetGuideLevel() const = 0;  // The lesson's number for analytics.
    int CurrentStepIndex() const { return _currentStepIndex; }

protected:
    virtual void InitFuncOpen() = 0;  // Sets at the start what the player may do.
    virtual void AddSteps(GuideSteps& steps) = 0;
    virtual void OnFinishGuide() = 0;
    virtual void OnGuideFailed() = 0;

    GuideStage& Stage() const { return *_stage; }  // Must not be called before Started.
    const GuideSteps& Steps() const { return _guideSteps; }

    static void HideUI(const Ref<Object>& part) {
        if (part) part->SetActive(false);
    }

private:
    void Started() override;
    void Updated() override;
    void Destroyed() override;
    void OnGuideGameOver();

    GuideStepBase* GetCurrentGuideStep() const { return _finished ? nullptr : _guideSteps.At(_currentStepIndex); }

    // What the player may build or explore during the current step.
    bool IsBuildingStep() const override;
    bool CanBuildAt(std::string_view building, TileIndex index) const override;
    bool CanBuildWall(std::span<const TileIndex> pieces) const override;
    TileIndex TileUnlockTarget() const override;

    std::unique_ptr<GuideStage> _stage;
    GuideSteps _guideSteps;
    int _currentStepIndex = 0;
    bool _finished = false;
    bool _stepForward = true;
};
