#pragma once

#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "meta/screens/rewards/tab_treasure_box_slot.h"

struct GameClientEvent;

// The shelf with the player's boxes, on the menu's main page.
class TreasureBoxSlot : public Component {
public:
    Ref<Object> ContentHolder;

    void RefreshSlotInfo();
    Ref<TabTreasureBoxSlot> GetSlotByBoxId(const Guid& id) const;  // Null if the box is in no slot.

    RECORD(TreasureBoxSlot, ContentHolder)

private:
    void Created() override;
    void Updated() override;
    void FollowAccount();

    GameClientEvent* _account = nullptr;
    Beat _updates;
};
