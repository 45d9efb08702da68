#include "meta/screens/mall/mall_item.h"

#include <fmt/format.h>

#include <algorithm>

#include "meta/screens/mall/commodity_texts.h"
#include "meta/screens/mall/mall_item_info_view.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/mall/store.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/items/item_texts.h"

namespace {

std::string MoneyAmount(const GamePaymentManager& assets, MoneyType money, int price) {
    const std::string amount = std::to_string(price);
    return Miscs::ToSpriteName(money == MoneyType::Coin ? "coin" : "diamond") +
           (assets.GetMoneyCountById(int(money)) < price ? Miscs::SetDecreasedColor(amount) : amount);
}

Task<std::optional<GeneralReward>> BuyOffer(Store& store, UserDailyStoreItem offer) {
    const Store::BuyingResult result = co_await store.Buy(offer);
    if (result != Store::SUCCESS) co_return std::nullopt;
    co_return GeneralReward{{offer.ItemId}, {offer.ItemCount}};
}

}  // namespace

void MallItem::SetContent(const CommodityConfig& commodity) {
    _config = commodity;
    const auto& texts = GetScope().Need<Localization>();
    const int worth = commodity.coin_price * 100 + commodity.diamond_price;
    OutlineImg->SetColor(Miscs::GetQualityColor(std::clamp(worth / 150, 0, 3)));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBagItemIconSpriteByIconKey(commodity.icon_key));
    Title->SetText(NameOfCommodity(texts, commodity));
    Desc->SetText(ShortDescriptionOf(texts, commodity));
    Follow();
}

void MallItem::SetContent(const UserDailyStoreItem& offer) {
    _dailyStoreItem = offer;
    if (const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(offer.ItemId))
        OutlineImg->SetColor(Miscs::GetQualityColor(item->quality));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(offer.ItemId));
    Title->SetText(NameOfItem(GetScope(), offer.ItemId));
    Desc->SetStyle("number");
    Desc->SetText("×" + std::to_string(offer.ItemCount));
    Follow();
}

void MallItem::Follow() {
    Scope& player = PlayerScope(GetScope());
    auto& store = player.Need<Store>();
    for (Event<>* change : {&store.OnCommodityBought, &store.OnDailyStoreItemBought,
                            &player.Need<GamePaymentManager>().OnUserCoinAndDiamondChanged})
        change->Listen(*this, [this] { CheckBoughtState(); });
    CheckBoughtState();
}

bool MallItem::IsBought() const {
    const auto& store = PlayerScope(GetScope()).Need<Store>();
    if (_dailyStoreItem) return store.CheckDailyStoreItemBought(_dailyStoreItem->ItemId);
    return _config->buy_max >= 0 && store.GetCommodityBoughtCount(_config->id) >= _config->buy_max;
}

void MallItem::CheckBoughtState() {
    const bool isBought = IsBought();
    Icon->SetColor(isBought ? Color{0.5f, 0.5f, 0.5f} : Color());
    CoverBtn->SetInteractable(!isBought, "已购买");
    RedPointImg->SetDot(_dailyStoreItem && _dailyStoreItem->Price < 1 && !isBought);
    isBought ? MoneyText->SetKey("已购买") : MoneyText->SetText(PriceText());
}

std::string MallItem::PriceText() const {
    const auto& assets = PlayerScope(GetScope()).Need<GamePaymentManager>();
    if (_dailyStoreItem) {
        if (_dailyStoreItem->Price < 1) return GetScope().Need<Localization>().Translate("免费");
        return MoneyAmount(assets, MoneyOf(_dailyStoreItem->PriceType), _dailyStoreItem->Price);
    }
    std::string text;
    if (_config->coin_price > 0) text = MoneyAmount(assets, MoneyType::Coin, _config->coin_price);
    if (_config->diamond_price < 1) return text;
    return text + (text.empty() ? "" : " / ") + MoneyAmount(assets, MoneyType::Diamond, _config->diamond_price);
}

void MallItem::OnCoverBtnClicked() {
    if (_dailyStoreItem) return AskForOffer();
    auto& views = GetScope().Need<EUIViewManager>();
    if (IsHeroPack(*_config))
        views.Show<CardPackInfoView>("card_pack_info_view", *_config);
    else
        views.Show<MallItemInfoView>("mall_item_info_view", *_config);
}

void MallItem::AskForOffer() const {
    const UserDailyStoreItem& offer = *_dailyStoreItem;
    auto& player = PlayerScope(GetScope());
    const MoneyType money = MoneyOf(offer.PriceType);
    if (player.Need<GamePaymentManager>().GetMoneyCountById(int(money)) < offer.Price)
        return HintView::ShowHint(GetScope(), money == MoneyType::Coin ? "所需钱币不足" : "所需玉璧不足");
    auto& views = GetScope().Need<EUIViewManager>();
    const auto& texts = GetScope().Need<Localization>();
    const std::string ware = Title->Text() + " " + Desc->Text();
    const std::string question = offer.Price < 1
                                     ? texts.Translate("是否领取{0}？", {ware})
                                     : texts.Translate("是否确认购买{0}?", {fmt::format("{} ({})", ware, PriceText())});
    const std::string warning = WarningOfUselessCopies(GetScope(), offer.ItemId);
    views.ShowConfirmView({.content = question + (warning.empty() ? "" : "\n\n" + warning),
                           .confirmCall = [&views, &store = player.Need<Store>(),
                                           offer] { views.PresentReward(BuyOffer(store, offer)); }},
                          offer.ItemId);
    DoubleTapShield::Raise(GetScope(), DoubleTapShield::Reading);
}
