#include "view/hud/placing/building_confirm_buttons.h"

#include "engine/base/scope.h"
#include "sim/data/localization.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/shortage_text.h"
#include "view/ui/framework/screens/double_tap_shield.h"

namespace {

constexpr const char* NotYet = "guide_not_yet";  // Shown when the player taps a button that a lesson has disabled.

}  // namespace

void BuildingConfirmButtons::Bind(const Ref<Button>& confirm, const Ref<Button>& cancel) {
    _confirm = confirm;
    _cancel = cancel;
    auto& events = GetScope().Need<EventBus>();
    const auto& guide = GetScope().Get<GuideSystem>();
    confirm->onClick.Listen(*this, [this] { OnConfirm(); });
    cancel->onClick.Listen(*this, [this, &events] {
        DoubleTapShield::Raise(GetScope());  // A second tap must not hit the buttons that reappear.
        events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
    });
    confirm->SetInteractable(guide.EnableConfirmBhp(), NotYet);
    cancel->SetInteractable(guide.EnableCancelBhp(), NotYet);

    events.Listen<ON_DISABLE_BPH_CONFIRM_BTN>(*this, [this](const auto& refusal) { Refuse(refusal); });
    events.Listen<ON_ENABLE_BPH_CONFIRM_BTN>(
        *this, [this, &guide] { _confirm->SetInteractable(guide.EnableConfirmBhp(), NotYet); });
    events.Listen<ON_DISABLE_BPH_CANCEL_BTN>(*this, [this] { _cancel->SetInteractable(false, NotYet); });
    events.Listen<ON_ENABLE_BHP_CANCEL_BTN>(*this, [this] { _cancel->SetInteractable(true); });
}

// Confirms the place. Some lessons end the placement here, without offering a place for the next building.
void BuildingConfirmButtons::OnConfirm() {
    auto& events = GetScope().Need<EventBus>();
    events.Dispatch<ON_CONFIRM_BUILD_BUILDING>();
    const auto& guide = GetScope().Get<GuideSystem>();
    if (guide.IsGuideSystemWorking() && guide.AutoCloseBphAfterConfirm) events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
}

// Disables the confirm button. A tap on it tells the first reason.
void BuildingConfirmButtons::Refuse(const OnDisableConfirmBtnArg& refusal) {
    std::string reason = refusal.otherReason.empty() ? NotYet : refusal.otherReason;
    if (!refusal.ReasonDic.Empty()) {
        reason = GetScope().Need<Localization>().GetBuildingFailedError(*refusal.ReasonDic.begin());
    } else if (!refusal.LackingResList.resources.empty()) {
        reason = ShortageText(GetScope(), refusal.LackingResList);
    }
    _confirm->SetInteractable(false, reason);
}
