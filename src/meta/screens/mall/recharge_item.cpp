#include "meta/screens/mall/recharge_item.h"

#include "online/player/mall/iap_manager.h"
#include "online/player/match_player.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"

void RechargeItem::SetContent(const IapConfig& item) {
    _config = item;
    title->SetKey("{0}玉璧", {std::to_string(item.diamond_value)});
    icon->SetSprite(GetScope().Need<PrefabManager>().GetCommonIconSprite(item.icon_key));
    ShowBought();
}

void RechargeItem::ShowBought() {
    const bool isBought = PlayerScope(GetScope()).Need<IapManager>().IsBought(_config);
    icon->SetColor(isBought ? Color{0.5f, 0.5f, 0.5f} : Color());
    button->SetInteractable(!isBought, "已领取");
    buttonText->SetKey(isBought ? "已领取" : _config.price);
}

// Updates the button even after a failure, because the player may own the pack already.
Task<> RechargeItem::StartPurchase() {
    constexpr float LongestCall = 30;  // Seconds. Earlier calls of the account may delay this one.
    const Ref<RechargeItem> self = *this;
    const UILoadingScope loading(GetScope(), LongestCall);
    co_await PlayerScope(GetScope()).Need<IapManager>().Purchase(_config.iap_id);
    if (self) ShowBought();
}
