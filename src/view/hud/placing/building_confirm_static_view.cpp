#include "view/hud/placing/building_confirm_static_view.h"

#include "engine/base/scope.h"
#include "engine/ui/text/label.h"
#include "sim/data/localization.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/screens/panel_system.h"

void BuildingConfirmStaticView::Created() {
    Object& buttons = *GetObject().Child("btn_holder");
    Object& confirm = *buttons.Child("btn_Confirm");
    Object& cancel = *buttons.Child("btn_square_cancle");
    buttons.Child("btn_square_rollback")->SetActive(false);
    Bind(confirm.Get<Button>(), cancel.Get<Button>());
    confirm.Add<GuideMark>()->markType = GuideMarkType::BuildingPlaceholderConfirmButton;
    cancel.Add<GuideMark>()->markType = GuideMarkType::BuildingPlaceHolderCancelButton;

    // After the player has ordered a building, the cancel button only ends the placement, so it says "Done".
    GetScope().Need<EventBus>().Listen<ON_CONFIRM_BUILD_BUILDING>(
        *this, [label = cancel.GetWithin<Label>()] { label->SetKey("building_confirm_done"); });

    auto& panels = GetScope().Need<PanelSystem>();
    panels.HideGameUI(panels.groupBtnHolder);
    const auto& guide = GetScope().Get<GuideSystem>();
    const std::string& hint = guide.BuildingConfirmViewHints;
    const bool hasHint = guide.IsInGuideScene() && !hint.empty() && hint != "empty";
    const Ref<Object> label = GetObject().Child("guide_hint_text");
    label->SetActive(hasHint);
    if (hasHint) label->GetWithin<Label>()->SetText(GetScope().Need<Localization>().Translate(hint));
}

void BuildingConfirmStaticView::Destroyed() {
    auto& panels = GetScope().Need<PanelSystem>();
    panels.ReleaseGameUI(panels.groupBtnHolder);
}
