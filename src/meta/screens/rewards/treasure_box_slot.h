#pragma once

#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "meta/screens/rewards/tab_treasure_box_slot.h"

struct GameClientEvent;

// The shelf on the menu's main page where the player's boxes wait. What one of them has brought is shown from here, so
// never outside the menu.
class TreasureBoxSlot : public Component {
public:
    Ref<Object> ContentHolder;

    void RefreshSlotInfo();
    Ref<TabTreasureBoxSlot> GetSlotByBoxId(const Guid& id) const;  // Null when it is in none.

    RECORD(TreasureBoxSlot, ContentHolder)

private:
    void Created() override;
    void Updated() override;
    void FollowAccount();

    GameClientEvent* _account = nullptr;
    Beat _updates;
};
