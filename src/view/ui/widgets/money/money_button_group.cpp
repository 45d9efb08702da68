/*
 * Shows the player's coin and diamond counts and refreshes them whenever the payment manager
 * reports a change. The two add buttons ask the menu bus for the mall page, each at its own tab,
 * while a tap on a count explains that money in a tip. Refresh reads both counts anew, so no copy
 * is kept here.
 */
#include "view/ui/widgets/money/money_button_group.h"

#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/menu_events.h"

void MoneyButtonGroup::Created() {
    constexpr int MallTab = 0, RechargeTab = 1;
    const auto lead = [this](const Ref<Button>& button, int tab) {
        button->onClick.Listen(*this, [this, tab] {
            MenuBus(GetScope()).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Mall, tab});
        });
    };
    lead(AddCoinBtn, MallTab);
    lead(AddDiamondBtn, RechargeTab);
    CoinBtn->onClick.Listen(*this, [this] { Explain(*CoinBtn, MoneyType::Coin); });
    DiamondBtn->onClick.Listen(*this, [this] { Explain(*DiamondBtn, MoneyType::Diamond); });
    // Without a payment manager nothing triggers a later refresh, so both counts stay at 0.
    if (auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>())
        assets->OnUserCoinAndDiamondChanged.Listen(*this, [this] { Refresh(); });
    Refresh();
}

void MoneyButtonGroup::Refresh() {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    CoinCountText->SetText(std::to_string(assets ? assets->Coin() : 0));
    DiamondCountText->SetText(std::to_string(assets ? assets->Diamond() : 0));
}

void MoneyButtonGroup::Explain(const Button& button, MoneyType money) {
    // The number of the money type serves as its item id, which finds the description.
    ShowTip(RectTransform::Of(button.GetObject()), GetScope().Need<Localization>().GetItemDescById(int(money)));
}
