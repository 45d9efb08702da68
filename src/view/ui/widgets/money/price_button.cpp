/*
 * Writes a price on a button and lets the button be pressed only while the player can pay. Refresh
 * derives both from the current fields; it runs on creation, after SetPrice and whenever the
 * player's coins or diamonds change.
 */
#include "view/ui/widgets/money/price_button.h"

#include "engine/base/scope.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "view/ui/framework/screens/double_tap_shield.h"

void PriceButton::Created() {
    if (auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>())
        assets->OnUserCoinAndDiamondChanged.Listen(*this, [this] { Refresh(); });
    Refresh();
    DoubleTapShield::Raise(GetScope(), DoubleTapShield::Reading);
}

void PriceButton::SetPrice(MoneyType kind, int amount) {
    money = kind;
    price = amount;
    Refresh();
}

void PriceButton::Refresh() {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    const bool isDiamond = money == MoneyType::Diamond;
    // A free price is enough even without a payment manager; for other prices, a missing manager
    // counts as too little money.
    const bool isEnough = price < 1 || (assets && assets->GetMoneyCountById(int(money)) >= price);
    const auto& texts = GetScope().Need<Localization>();
    const std::string amount = price < 1 ? texts.Translate("免费") : std::to_string(price);
    // For 50 coins and no text, this gives the coin sprite and then 50.
    label->SetText((text.empty() ? "" : texts.GetLocalizedStr(text) + "  ") +
                   (price < 1 ? "" : Miscs::ToSpriteName(isDiamond ? "diamond" : "coin")) +
                   (isEnough ? amount : Miscs::SetDecreasedColor(amount)));
    GetObject().Get<Button>()->SetInteractable(isEnough, isDiamond ? "所需玉璧不足" : "所需钱币不足");
}
