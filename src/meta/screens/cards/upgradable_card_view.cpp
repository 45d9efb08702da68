#include "meta/screens/cards/upgradable_card_view.h"

#include "engine/app/app.h"
#include "engine/text/rich_text.h"
#include "meta/screens/cards/card_upgrade_result_view.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/card_lookups.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Returns the text key of the reason why the card cannot be upgraded. Empty if it can be upgraded.
const char* WhyNotUpgrade(const UserCardItemData& card, CardUpgradeNeed need, int coins) {
    if (card.ItemCount < 1) return "preset_card_detail_view_unlocked_tip";
    if (need.exp < 1) return "exp_max";
    if (card.Exp < need.exp) return "preset_card_detail_view_exp_lacking";
    return coins < need.coin ? "preset_card_detail_view_coin_lacking" : "";
}

int PriceOfUpgrade(Scope& player, const UserCardItemData& card, bool oneKey) {
    const auto& tables = player.Need<Configurator>();
    const int coins = player.Need<GamePaymentManager>().Coin();
    return oneKey ? GetOneKeyUpgrade(tables, card, coins).coin : GetUpgradeNeedExpAndCoin(tables, card).coin;
}

}  // namespace

void UpgradableCardView::OnAwake() {
    if (auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>())
        assets->OnUserCoinAndDiamondChanged.Listen(*this, [this] { RefreshButtons(); });
}

void UpgradableCardView::RefreshButtons() {
    const auto& tables = GetScope().Need<Configurator>();
    const auto& texts = GetScope().Need<Localization>();
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    const int coins = assets ? assets->Coin() : 0;
    const CardUpgradeNeed need = GetUpgradeNeedExpAndCoin(tables, CardData);
    const int costOfAll = GetOneKeyUpgrade(tables, CardData, coins).coin;
    const auto price = [&](const char* action, int cost) {
        return texts.GetLocalizedStr(action) + "  " + Miscs::ToSpriteName("coin") + std::to_string(cost);
    };

    const std::string whyNot = WhyNotUpgrade(CardData, need, coins);
    ButtonUpgrade->SetInteractable(whyNot.empty(), whyNot);
    ButtonOneKeyUpgrade->GetObject().SetActive(whyNot.empty() && costOfAll != need.coin);
    OneKeyCostCoinText->SetText(price("btn_onekey_upgrade", costOfAll));
    if (CardData.ItemCount < 1) return CostCoinText->SetKey("basic_unlocked");
    if (need.exp < 1) return CostCoinText->SetKey("exp_max");
    CostCoinText->SetText(price("btn_upgrade", need.coin));
}

void UpgradableCardView::AskToUpgrade(bool oneKey) {
    Scope& app = GetScope().Need<App>();
    const int price = PriceOfUpgrade(PlayerScope(app), CardData, oneKey);
    const std::string question =
        GetScope().Need<Localization>().Translate(oneKey ? "是否花费{0}{1}一键升级？" : "是否花费{0}{1}升级？",
                                                  {std::to_string(price), Miscs::ToSpriteName("coin")});
    const auto upgrade = [&app, id = CardData.ItemId, price, oneKey] {
        UpgradeCard(PlayerScope(app), id, price, oneKey);
    };
    const int mark = oneKey ? -1 : CardData.ItemId;  // The menu's guide recognises the question by this number.
    GetScope().Need<EUIViewManager>().ShowConfirmView({.content = question, .confirmCall = upgrade}, mark);
    DoubleTapShield::Raise(GetScope(), DoubleTapShield::Reading);
    OnAsked();
}

Task<> UpgradeCard(Scope& player, int cardId, int price, bool oneKey) {
    constexpr float LongestUpgrade = 30;  // Seconds. Earlier calls of the account may delay this one.
    auto& assets = player.Need<GamePaymentManager>();
    std::optional<UserCardItemData> before;
    {
        const UILoadingScope loading(player, LongestUpgrade);
        // The card and the coins may have changed on another device.
        if (!co_await assets.FetchUserAssets(Hints::Shown)) co_return;
        const auto owned = assets.GetUserCardById(cardId);
        if (!owned || PriceOfUpgrade(player, *owned, oneKey) != price)
            co_return HintView::ShowHint(player, "card_price_changed");
        before = co_await player.Need<UserCardManager>().UpgradeCard(cardId, oneKey);
    }
    const auto card = assets.GetUserCardById(cardId);
    if (!before || !card) co_return;
    player.Need<EUIViewManager>()
        .ShowUIView<CardUpgradeResultView>("preset_card_upgrade_view")
        ->Show(*card, before->Level);
}
