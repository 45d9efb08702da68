/*
 * Decides when the waiting steps of a lesson are over, by comparing the match with a target.
 * Stock, speed and enemy count are polled in OnUpdate, while production is asked for in
 * CheckFinish. Two steps also act on the screen: the card step shows and hides a finger, and the
 * speed step closes panels before it points.
 */
#include "view/lessons/steps/waiting_steps.h"

#include "engine/time/frame_clock.h"
#include "sim/building/building_events.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_finger.h"
#include "view/panels/choices/soldier_level_up_panel.h"

void GuideStepWaitForArmyCard::OnUpdate() {
    GuideStepWaitForMark::OnUpdate();
    const Ref<GuideMark> button = FindMark(GuideMarkType::MilitaryButton);
    const bool isAway = button && !finished && !Stage().panels.IsPanelVisible(typeid(SoldierLevelUpPanel));
    // Acts only when the state changes, so the finger is not shown anew at each update. It also
    // goes when the card arrives, because finished then makes isAway false.
    if (std::exchange(_showsWay, isAway) == isAway) return;
    if (isAway) {
        Stage().Uncover(*button);
        Show("guide_finger", Stage().hud.PanelHolder).Get<GuideFinger>()->followTarget = button->GetObject();
    } else {
        HideShown();
    }
}

void GuideStepWaitForResource::OnUpdate() {
    const auto& stock = Stage().match.Read<ResourceModel>();
    if (std::ranges::all_of(_neededResourceList, [&](const ResourceKeyPair& needed) {
            // Takes the amount without its sign: a price of -30 needs a stock of 30.
            return stock.GetResourceLeftByKey(needed.key) >= std::abs(needed.count);
        }))
        finished = true;
}

void GuideStepWaitForResourceSame::OnUpdate() {
    const auto& stock = Stage().match.Read<ResourceModel>();
    if (std::ranges::all_of(_neededResourceList, [&](const ResourceKeyPair& needed) {
            return stock.GetResourceLeftByKey(needed.key, false) == needed.count;
        }))
        finished = true;
}

bool GuideStepWaitProductionSatisfied::CheckFinish() {
    const ResourceKeyPair& wanted = task->GetResourcePair();
    return Stage().match.Read<ResourceController>().GetResProductionSpeed(wanted.key) >= wanted.count;
}

// Closes open panels, because they can slow the match. The player cannot close them while taps are blocked.
void GuideStepControlTime::OnEnter() {
    Stage().CloseWhatIsOpen();
    PointWithTip();
}

void GuideStepControlTime::OnUpdate() {
    if (Stage().scene.Need<FrameClock>().Scale() == _targetTimeScale) finished = true;
}

void GuideLevel4AutoFinish::OnEnter() {
    On<ON_BUILDING_HURT>([this](const OnBuildingHurtArg& hurt) {
        if (hurt.index == Stage().CenterTile()) finished = true;
    });
}

void GuideLevel4AutoFinish::OnUpdate() {
    // The enemies have to be there before this step starts, or its first update ends it.
    if (Stage().EnemyCount() < 1) finished = true;
}
