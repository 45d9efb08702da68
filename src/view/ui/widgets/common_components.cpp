/*
 * Registers the shared dialogs, hints, item displays and tabs under the names by which they can be
 * looked up. Each component's name is the same as its class name, but it is a separate string, so
 * renaming a class does not rename its entry. Handlers go into a registry of their own.
 */
#include "view/ui/widgets/common_components.h"

#include "engine/template/component_types.h"
#include "view/ui/widgets/dialogs/box_reward_change_view.h"
#include "view/ui/widgets/dialogs/confirm_close_view.h"
#include "view/ui/widgets/dialogs/confirm_view.h"
#include "view/ui/widgets/dialogs/ui_recover_canvas.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_text.h"
#include "view/ui/widgets/hints/message_view.h"
#include "view/ui/widgets/items/item_component.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/items/tab_fight_unit.h"
#include "view/ui/widgets/tabs/ui_switcher.h"

void RegisterCommonComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<BoxRewardChangeView>("BoxRewardChangeView");
    components.Register<ConfirmCloseView>("ConfirmCloseView");
    components.Register<ConfirmView>("ConfirmView");
    // Binds the bare name to a method of ConfirmView, so the name itself does not say which class
    // it belongs to.
    handlers.Register("OnConfirm", &ConfirmView::OnConfirm);
    components.Register<UIRecoverCanvas>("UIRecoverCanvas");

    components.Register<BulletText>("BulletText");
    components.Register<HintText>("HintText");
    components.Register<MessageText>("MessageText");
    components.Register<MessageView>("MessageView");

    components.Register<ItemComponent>("ItemComponent");
    components.Register<PresetCardDetailItem>("PresetCardDetailItem");
    components.Register<RewardItemListComponent>("RewardItemListComponent");
    components.Register<TabFightUnit>("TabFightUnit");
    // No header above is named after this type, nor after DockerBtnHelper below. Both come in
    // through the other includes, so check for them before removing one.
    components.Register<TreasureBoxRewardItem>("TreasureBoxRewardItem");

    components.Register<DockerBtnHelper>("DockerBtnHelper");
    components.Register<UISwitcher>("UISwitcher");
}
