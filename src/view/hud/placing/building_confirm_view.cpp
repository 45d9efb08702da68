#include "view/hud/placing/building_confirm_view.h"

#include "engine/base/scope.h"
#include "sim/building/building_events.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/screens/ui_mutex_hide_handler.h"

void BuildingConfirmView::Created() {
    Bind(ConfirmButton, CancelBtn);
    // A lesson points at those in the corner, and lets no other be pressed.
    const bool isInLesson = GetScope().Get<GuideSystem>().IsInGuideScene();
    for (const Ref<Button>& button : {ConfirmButton, CancelBtn}) button->GetObject().SetActive(!isInLesson);
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_DISABLE_BPH_CONFIRM_BTN>(*failedView,
                                              [this](const auto& refusal) { failedView->SetFailedReason(refusal); });
    events.Listen<ON_ENABLE_BPH_CONFIRM_BTN>(*failedView, [this] { failedView->ClearReasons(); });
    events.Listen<ON_GAME_OVER>(*this, [&events](const GameOverArg&) { events.Dispatch<ON_CANCEL_BUILD_BUILDING>(); });
    for (const MutexUIType inTheWay : {MutexUIType::EnemyHintsView, MutexUIType::BuildingIssueIcon})
        UIMutexHideHandler::MutexHideUI(GetScope(), inTheWay);
}

void BuildingConfirmView::Destroyed() {
    for (const MutexUIType inTheWay : {MutexUIType::EnemyHintsView, MutexUIType::BuildingIssueIcon})
        UIMutexHideHandler::MutexShowUI(GetScope(), inTheWay);
}
