#include "meta/screens/mall/mall_item_info_view.h"

#include "engine/template/templates.h"
#include "meta/screens/mall/commodity_texts.h"
#include "online/player/calls/account_calls.h"
#include "online/player/mall/store.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/items/treasure_box_reward_item.h"
#include "view/ui/widgets/preview/item_preview.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

GeneralReward RewardOf(const CommodityConfig& commodity) {
    if (IsCoinPack(commodity)) return {{int(MoneyType::Coin)}, {commodity.coin}};
    return commodity.item_list.empty() ? GeneralReward() : GeneralReward{{commodity.item_list.front()}, {1}};
}

Task<std::optional<GeneralReward>> RewardOf(Task<Store::BuyingResult> buying, CommodityConfig commodity) {
    const Store::BuyingResult result = co_await buying;
    if (result != Store::SUCCESS) co_return std::nullopt;
    co_return RewardOf(commodity);
}

}  // namespace

void MallItemInfoView::Init(const CommodityConfig& commodity) {
    InitTitleAndPrice(commodity);
    auto& preview = *UICamaraControllerRenderTexture::Instantiate("model_preview", *UiCamHolder);
    if (IsCoinPack(commodity)) {
        ShowItem(preview, int(MoneyType::Coin));
        return;
    }
    constexpr float BoxDistance = 9;
    const int item = commodity.item_list.empty() ? 0 : commodity.item_list.front();
    if (const ItemConfig* box = GetScope().Need<Configurator>().Get<ItemConfig>().At(item))
        preview.Background.SetQualityStyle(int(box->quality));
    preview.SetModel(commodity.key, UICameraControllerBase::PresetEuler::TreasureBox, BoxDistance);
    preview.PlayAnimation("born");
}

void MallItemInfoView::InitTitleAndPrice(const CommodityConfig& commodity) {
    _config = commodity;
    const auto& texts = GetScope().Need<Localization>();
    ItemTitle->SetText(NameOfCommodity(texts, commodity));
    const std::string warning =
        commodity.item_list.empty() ? "" : WarningOfUselessCopies(GetScope(), commodity.item_list.front());
    Desc->SetText(LongDescriptionOf(texts, GetScope().Need<Configurator>(), commodity) +
                  (warning.empty() ? "" : "\n\n" + warning));
    for (const auto& [button, money, price] : {std::tuple(DiamondBuyBtn, MoneyType::Diamond, commodity.diamond_price),
                                               {CoinBuyBtn, MoneyType::Coin, commodity.coin_price}}) {
        button->SetPrice(money, price);
        button->GetObject().SetActive(price > 0);
    }
}

Task<> MallItemInfoView::ConfirmBuyByType(PayType money) {
    const Ref<MallItemInfoView> self = *this;
    const CommodityConfig commodity = _config;
    auto& views = GetScope().Need<EUIViewManager>();
    auto& calls = PlayerScope(GetScope()).Need<AccountCalls>();
    auto& store = PlayerScope(GetScope()).Need<Store>();
    const int boughtBefore = store.GetCommodityBoughtCount(commodity.id);
    const bool isAsked = calls.MayChange();
    const Task<Store::BuyingResult> buying = store.Buy(commodity.id, money);
    bool isBought = co_await views.PresentReward(RewardOf(buying, commodity));
    // The purchase may have succeeded although the answer was lost.
    if (!isBought && isAsked && buying.Answer() == Store::CONNECTION_ERROR) {
        co_await calls.Settled();
        isBought = store.GetCommodityBoughtCount(commodity.id) > boughtBefore;
        if (isBought) views.ShowGeneralReward(RewardOf(commodity).ItemList, RewardOf(commodity).CountList);
    }
    if (isBought && self) self->Close();
}

void CardPackInfoView::Init(const CommodityConfig& commodity) {
    InitTitleAndPrice(commodity);
    const int item = commodity.item_list.empty() ? 0 : commodity.item_list.front();
    const TreasureBoxConfig* box = GetScope().Need<Configurator>().Get<TreasureBoxConfig>().At(item);
    for (size_t place = 0; box && place < box->fixed_card_count_list.size(); ++place) {
        const Ref<Object> card = GetScope().Need<Templates>().Instantiate("treasure_box_reward_item", *CardHolder);
        card->Get<TreasureBoxRewardItem>()->Init({box->fixed_card_pool.at(place), box->fixed_card_count_list[place]},
                                                 true);
    }
}
