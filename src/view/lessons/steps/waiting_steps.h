#pragma once

#include <memory>

#include "view/lessons/guide_tasks.h"
#include "view/lessons/steps/finger_steps.h"

// Steps that give and count resources, wait, and tell what the player is to do.

using GuideTask = std::shared_ptr<const GuideStepTaskBase>;

template <typename Task>
class GuideStepBaseWithTask : public GuideStepBase {
public:
    explicit GuideStepBaseWithTask(std::shared_ptr<const Task> task) : task(std::move(task)) {}

protected:
    void OnEnter() override {}

    const std::shared_ptr<const Task> task;
};

// Begins a goal of the lesson. If a later step breaks, the lesson never goes back beyond this step.
class GuideStepTaskStarted : public GuideStepBaseWithTask<GuideStepTaskBase> {
public:
    using GuideStepBaseWithTask::GuideStepBaseWithTask;
    bool CheckFinish() override { return true; }

private:
    void OnFinish() override { Stage().events.Dispatch<ON_GUIDE_TASK_STARTED>(*task); }
};
class GuideStepTaskFinished : public GuideStepBaseWithTask<GuideStepTaskBase> {
public:
    using GuideStepBaseWithTask::GuideStepBaseWithTask;
    bool CheckFinish() override { return true; }

private:
    void OnFinish() override { Stage().events.Dispatch<ON_GUIDE_TASK_FINISHED>(*task); }
};

class GuideStepModifyResource : public GuideStepActionOnce {
public:
    explicit GuideStepModifyResource(std::vector<ResourceKeyPair> resources) : _resourceList(std::move(resources)) {}

private:
    void Act() override { Stage().Grant(_resourceList); }

    const std::vector<ResourceKeyPair> _resourceList;
};

class GuideStepWaitForMark : public GuideStepBase {
public:
    explicit GuideStepWaitForMark(GuideMarkType markType) : _markType(markType) {}
    void OnUpdate() override { finished = bool(FindMark(_markType)); }

private:
    void OnEnter() override { OnUpdate(); }

    const GuideMarkType _markType;
};

// Waits until a card is on offer. A finger leads back to the cards if they are closed.
class GuideStepWaitForArmyCard : public GuideStepWaitForMark {
public:
    using GuideStepWaitForMark::GuideStepWaitForMark;
    void OnUpdate() override;

private:
    bool _showsWay = false;
};

// Waits for some seconds of scaled time, which runs slowly during a pause.
class GuideStepWaitForSeconds : public GuideStepBase {
public:
    explicit GuideStepWaitForSeconds(float waitTime) : _waitTime(waitTime) {}

private:
    void OnEnter() override {
        After(_waitTime, [this] { finished = true; });
    }

    const float _waitTime;
};

class GuideStepWaitForRealSeconds : public GuideStepBase {
public:
    explicit GuideStepWaitForRealSeconds(float waitTime) : _waitTime(waitTime) {}

private:
    void OnEnter() override {
        AfterRealSeconds(_waitTime, [this] { finished = true; });
    }

    const float _waitTime;
};

// Not used by the game yet. Waits until the player can pay these resources.
class GuideStepWaitForResource : public GuideStepBase {
public:
    explicit GuideStepWaitForResource(std::vector<ResourceKeyPair> list) : _neededResourceList(std::move(list)) {}
    void OnUpdate() override;

private:
    void OnEnter() override {}

    const std::vector<ResourceKeyPair> _neededResourceList;
};

// Not used by the game yet. Waits until the stock has exactly these amounts.
class GuideStepWaitForResourceSame : public GuideStepBase {
public:
    explicit GuideStepWaitForResourceSame(std::vector<ResourceKeyPair> list) : _neededResourceList(std::move(list)) {}
    void OnUpdate() override;

private:
    void OnEnter() override {}
    void OnBackEnter() override { breaked = true; }

    const std::vector<ResourceKeyPair> _neededResourceList;
};

// Not used by the game yet.
class GuideStepWaitProductionSatisfied : public GuideStepBaseWithTask<GuideResourceProductionTask> {
public:
    using GuideStepBaseWithTask::GuideStepBaseWithTask;
    bool CheckFinish() override;
};

// Not used by the game yet.
class GuideStepWaitProductionSatisfiedWithBreakWhenBackEnter : public GuideStepWaitProductionSatisfied {
public:
    using GuideStepWaitProductionSatisfied::GuideStepWaitProductionSatisfied;

private:
    void OnBackEnter() override { breaked = true; }
};

// Waits until the player has set the match to the speed `targetTimeScale` with the marked button. 0.1 means a pause.
class GuideStepControlTime : public GuideStepFingerClickButtonWithTooltip {
public:
    GuideStepControlTime(float targetTimeScale, std::string dialogKey, GuideMarkType markType)
        : GuideStepFingerClickButtonWithTooltip(markType, std::move(dialogKey), TipDirection::Null),
          _targetTimeScale(targetTimeScale) {}
    void OnUpdate() override;

private:
    void OnEnter() override;

    const float _targetTimeScale;
};

// Not used by the game yet.
// Waits until no enemy is left, or the headquarters is hit.
class GuideLevel4AutoFinish : public GuideStepBase {
public:
    void OnUpdate() override;

private:
    void OnEnter() override;
};
