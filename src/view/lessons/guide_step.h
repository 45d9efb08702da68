#pragma once

#include <functional>
#include <list>
#include <string>
#include <vector>

#include "view/lessons/guide_stage.h"

// One thing that a guide shows, does or waits for. If a step of a lesson breaks, the lesson goes back to the previous
// step. The step's listeners, timers and shown objects end with it.
class GuideStepBase : public GuideStepLimits {
public:
    bool entered = false, breaked = false, finished = false;

    // For hints: this step can begin after the step whose key is ParentKey.
    int Key = -1, ParentKey = -1;
    bool AllGameFinish = false;  // Once finished, the step is not shown in later matches either.
    GuideStepBase& SetPrerequisite(std::function<bool()> holds);
    GuideStepBase& SetForceFinished(std::function<bool()> holds);
    bool CheckWeakPrerequisite() const { return !_prerequisiteCallback || _prerequisiteCallback(); }
    bool CheckWeakForceFinished() const { return _forceFinishedCallback && _forceFinishedCallback(); }

    // Called by the level.
    void OnStepEnter(GuideStage& stage) { Enter(stage, &GuideStepBase::OnEnter); }
    void OnStepBackEnter(GuideStage& stage) { Enter(stage, &GuideStepBase::OnBackEnter); }
    void OnStepFinish() { Leave(&GuideStepBase::OnFinish); }
    void OnStepBreak() { Leave(&GuideStepBase::OnBreak); }
    virtual bool CheckBreak() { return breaked; }
    virtual bool CheckFinish() { return finished; }
    virtual void OnUpdate() {}

    // What the player may place or explore during this step.
    bool IsBuildingStep() const override { return false; }
    bool CanBuildAt(std::string_view, TileIndex) const override { return false; }
    bool CanBuildWall(std::span<const TileIndex>) const override { return true; }
    TileIndex TileUnlockTarget() const override { return GuideSystem::NoTile; }

protected:
    virtual void OnEnter() = 0;
    virtual void OnBackEnter() { OnEnter(); }  // Called when the next step breaks.
    virtual void OnFinish() { OnBreak(); }
    virtual void OnBreak() {}

    GuideStage& Stage() const { return *_stage; }

    template <typename Event>
    void On(typename Event::Callback callback) {
        _stage->events.Listen<Event>(_listeners.emplace_back(), std::move(callback));
    }
    void AfterRealSeconds(float seconds, std::function<void()> call) { After(seconds, std::move(call)).Unscaled(); }
    Tween After(float seconds, std::function<void()> call) {
        return _stage->tweens.After(_listeners.emplace_back(), seconds, std::move(call));
    }
    void AnswerTaps(std::string_view hint);  // Shows the hint when the player taps explored land.
    Object& Show(const std::string& key, const Ref<Object>& parent);
    void ShowWayOut();  // Lets the player open the settings while the guide blocks taps.
    void HideShown();

    Ref<GuideMark> FindMark(GuideMarkType type) const { return _stage->guide.GetGuideUIMark(type); }

private:
    using Hook = void (GuideStepBase::*)();
    void Enter(GuideStage& stage, Hook hook);
    void Leave(Hook hook);

    GuideStage* _stage = nullptr;
    std::list<Owner> _listeners;
    std::vector<Ref<Object>> _shown;
    std::function<bool()> _prerequisiteCallback, _forceFinishedCallback;
};

// A step that does something at once, and is done.
class GuideStepAction : public GuideStepBase {
protected:
    virtual void Act() = 0;

private:
    void OnEnter() final {
        Act();
        finished = true;
    }
};

// A step that acts only while the lesson goes forward. A lesson that goes back skips this step.
class GuideStepActionOnce : public GuideStepAction {
private:
    void OnBackEnter() final { breaked = true; }
};
