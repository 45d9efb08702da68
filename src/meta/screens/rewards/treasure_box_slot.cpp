/*
 * Fills a shelf with a fixed number of slots and keeps them in step with the player's boxes.
 * Updated looks for a new account and, twice a second, has the slots redraw their countdowns. A
 * change of the boxes reported by the account refills the slots. The shelf also opens the result
 * view when a message on the menu's bus asks for it.
 */
#include "meta/screens/rewards/treasure_box_slot.h"

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "meta/screens/rewards/treasure_box_open_result_view.h"
#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_news.h"

void TreasureBoxSlot::Created() {
    // The number of slots comes from the parameters and not from the player's boxes, so the shelf
    // is drawn, with empty slots, before an account is known.
    const int count = GetScope().Need<Configurator>().GetParameters().TREASURE_BOX_SLOT_COUNT;
    for (int slot = 0; slot < count; ++slot)
        GetScope()
            .Need<Templates>()
            .Instantiate("tab_treasure_box_slot", *ContentHolder)
            ->Get<TabTreasureBoxSlot>()
            ->Init({});
    MenuBus(GetScope()).Listen<SHOW_OPENED_BOX>(*this, [this](OpenedBoxArg& opened) {
        GetScope().Need<EUIViewManager>().Show<TreasureBoxOpenResultView>("treasure_box_open_result_view", opened.box,
                                                                          opened.showsListOnly);
        // Written into the message itself, so that its sender can tell that the box was shown.
        opened.isShown = true;
    });
    FollowAccount();
}

// Called each frame, because the account may be fetched only after the menu has opened.
void TreasureBoxSlot::FollowAccount() {
    auto* account = PlayerScope(GetScope()).Find<GameClientEvent>();
    // Comparing with the last account makes the shelf listen once for each account, although this
    // runs at every update.
    if (!account || account == _account) return;
    _account = account;
    account->OnTreasureBoxChanged.Listen(*this, [this] { RefreshSlotInfo(); });
    // The event reports later changes, so the boxes the account already has are fetched here.
    RefreshSlotInfo();
}

void TreasureBoxSlot::RefreshSlotInfo() {
    const auto* boxes = PlayerScope(GetScope()).Find<TreasureBoxes>();
    if (!boxes) return;
    const auto inSlots = boxes->GetAllSlotTreasureBoxes();
    // The slots are matched by index, so the result needs an entry for every child, including
    // empty places.
    for (int slot = 0; slot < ContentHolder->ChildCount(); ++slot)
        ContentHolder->Child(slot)->Get<TabTreasureBoxSlot>()->Init(inSlots[size_t(slot)]);
}

Ref<TabTreasureBoxSlot> TreasureBoxSlot::GetSlotByBoxId(const Guid& id) const {
    for (const Ref<Object>& child : ContentHolder->Children()) {
        const Ref<TabTreasureBoxSlot> slot = child->Get<TabTreasureBoxSlot>();
        // An empty slot has no data and is passed over before its id would be read.
        if (slot->GetItemData() && slot->GetItemData()->Id == id) return slot;
    }
    return {};
}

void TreasureBoxSlot::Updated() {
    constexpr double UpdateInterval = 0.5;
    // Stands before the check of the interval, so a new account is noticed without waiting for the
    // next half second.
    FollowAccount();
    if (!_updates.IsDue(GetScope().Need<FrameClock>().Time(), UpdateInterval)) return;
    for (int slot = 0; slot < ContentHolder->ChildCount(); ++slot)
        ContentHolder->Child(slot)->Get<TabTreasureBoxSlot>()->UpdateTime();
}
