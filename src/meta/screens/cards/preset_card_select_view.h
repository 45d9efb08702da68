#pragma once

#include "meta/screens/cards/upgradable_card_view.h"
#include "view/ui/widgets/cards/preset_card_item.h"

// Buttons for a card in a list. The view follows the card's cell when the list scrolls.
class PresetCardSelectView : public UpgradableCardView {
public:
    Ref<PresetCardItem> CardUIItem;
    Ref<RectTransform> lifted, buttons;  // `lifted` contains the card and `buttons`.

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
