#pragma once

#include "engine/task/task.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A view of one card, where the player can upgrade it.
class UpgradableCardView : public EUIBaseView {
public:
    Ref<Button> ButtonUpgrade, ButtonOneKeyUpgrade;
    Ref<Label> CostCoinText, OneKeyCostCoinText;

    UserCardItemData CardData;

    void OnClickUpgrade() { AskToUpgrade(false); }
    void OnClickOneKeyUpgrade() { AskToUpgrade(true); }  // Upgrades as far as copies and coins allow.

    RECORD_OF_BASE(UpgradableCardView, EUIBaseView, ButtonUpgrade, ButtonOneKeyUpgrade, CostCoinText,
                   OneKeyCostCoinText)
    HANDLERS(UpgradableCardView, OnClickUpgrade, OnClickOneKeyUpgrade)

protected:
    void OnAwake() override;
    void RefreshButtons();

private:
    virtual void OnAsked() {}
    void AskToUpgrade(bool oneKey);
};

// Upgrades the card and shows the result. Buys nothing if the upgrade no longer costs `price` coins.
Task<> UpgradeCard(Scope& player, int cardId, int price, bool oneKey);
