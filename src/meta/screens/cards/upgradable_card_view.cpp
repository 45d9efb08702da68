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
#include "view/ui/widgets/items/item_texts.h"

namespace {

// Returns the text key of the reason why the card cannot be upgraded. Empty if it can be upgraded.
const char* WhyNotUpgrade(const UserCardItemData& card, CardUpgradeNeed need, int coins) {
    if (card.ItemCount < 1) return "preset_card_detail_view_unlocked_tip";
    if (need.exp < 1) return "exp_max";
    if (card.Exp < need.exp) return "preset_card_detail_view_exp_lacking";
    return coins < need.coin ? "preset_card_detail_view_coin_lacking" : "";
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
    const auto& tables = GetScope().Need<Configurator>();
    Scope& app = GetScope().Need<App>();
    const int coins = PlayerScope(app).Need<GamePaymentManager>().Coin();
    const int cost =
        oneKey ? GetOneKeyUpgrade(tables, CardData, coins).coin : GetUpgradeNeedExpAndCoin(tables, CardData).coin;
    const std::string question = GetScope().Need<Localization>().Translate(
        oneKey ? "是否花费{0}{1}一键升级{2}？" : "是否花费{0}{1}升级{2}？",
        {std::to_string(cost), Miscs::ToSpriteName("coin"), NameOfItem(GetScope(), CardData.ItemId)});
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = question,
         .confirmCall = [&app, card = CardData, oneKey] { UpgradeCard(PlayerScope(app), card, oneKey); }},
        oneKey ? -1 : CardData.ItemId);  // The menu's guide recognises the question by this number.
    DoubleTapShield::Raise(GetScope(), DoubleTapShield::Reading);
    OnAsked();
}

Task<> UpgradeCard(Scope& player, UserCardItemData asked, bool oneKey) {
    constexpr float LongestUpgrade = 30;  // Seconds. Earlier calls of the account may delay this one.
    const auto& assets = player.Need<GamePaymentManager>();
    const auto owned = assets.GetUserCardById(asked.ItemId);
    if (!owned || owned->Level != asked.Level)  // The price in the question was for another level.
        co_return HintView::ShowHint(player, "card_raised_meanwhile");
    std::optional<UserCardItemData> before;
    {
        const UILoadingScope loading(player, LongestUpgrade);
        before = co_await player.Need<UserCardManager>().UpgradeCard(asked.ItemId, oneKey);
    }
    const auto card = assets.GetUserCardById(asked.ItemId);
    if (!before || !card) co_return;
    player.Need<EUIViewManager>()
        .ShowUIView<CardUpgradeResultView>("preset_card_upgrade_view")
        ->Show(*card, before->Level);
}
