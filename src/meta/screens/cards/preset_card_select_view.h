#pragma once

#include "meta/screens/cards/upgradable_card_view.h"
#include "view/ui/widgets/cards/preset_card_item.h"

// What can be done with a card of a list: beside its cell, and with it when the list moves.
class PresetCardSelectView : public UpgradableCardView {
public:
    Ref<PresetCardItem> CardUIItem;
    Ref<RectTransform> lifted, buttons;  // The card with its buttons, and these alone.

    void Init(Ref<Object> parent, const UserCardItemData& item);
    void OnClickDetail();

    RECORD_OF_BASE(PresetCardSelectView, UpgradableCardView, CardUIItem, lifted, buttons)
    HANDLERS(PresetCardSelectView, OnClickDetail)

private:
    void LateUpdated() override;
    void OnAsked() override { Close(); }

    Ref<Object> FindCell() const;
    void MoveTo(const RectTransform& cell);

    Ref<Object> _followTarget;
};
