#include "server/backend/iap_goods.h"

#include <algorithm>
#include <string>

namespace {

bool IsSeasonPass(const IapConfig& offer) { return offer.iap_id.find("battlepass") != std::string::npos; }

std::string MarkOfPurchase(const Player& player, const IapConfig& offer) {
    return IsSeasonPass(offer) ? offer.iap_id + '@' + std::to_string(player.state.season) : offer.iap_id;
}

}  // namespace

bool HasBought(const Player& player, const IapConfig& offer) {
    return !offer.consumable && std::ranges::count(player.state.purchases, MarkOfPurchase(player, offer)) > 0;
}

void GrantGoods(Player& player, const IapConfig& offer, int quantity) {
    if (!offer.consumable) player.state.purchases.push_back(MarkOfPurchase(player, offer));
    if (offer.iap_id.find("firstpass") != std::string::npos) player.state.firstPass.SuperPassLevel = 1;
    if (IsSeasonPass(offer)) player.state.seasonPass.SuperPassLevel = 1;
    player.assets.Grant(int(MoneyType::Diamond), int64_t(offer.diamond_value) * quantity);
}
