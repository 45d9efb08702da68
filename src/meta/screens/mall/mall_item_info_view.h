#pragma once

#include "engine/task/task.h"
#include "engine/ui/controls/scroll_rect.h"
#include "sim/data/rows/reward_rows.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/money/price_button.h"

class MallItemInfoView : public EUIBaseView {
public:
    Ref<Label> ItemTitle, Desc;
    Ref<PriceButton> DiamondBuyBtn, CoinBuyBtn;
    Ref<Object> UiCamHolder;

    void Init(const CommodityConfig& commodity);

    void OnDiamondBtnClicked() { ConfirmBuyByType(PayType::Diamond); }
    void OnCoinBtnClicked() { ConfirmBuyByType(PayType::Coin); }

    RECORD_OF_BASE(MallItemInfoView, EUIBaseView, ItemTitle, Desc, DiamondBuyBtn, CoinBuyBtn, UiCamHolder)
    HANDLERS(MallItemInfoView, OnDiamondBtnClicked, OnCoinBtnClicked)

protected:
    void InitTitleAndPrice(const CommodityConfig& commodity);

private:
    Task<> ConfirmBuyByType(PayType money);

    CommodityConfig _config;
};

// Shows a hero pack with a list of its cards, instead of a 3D model.
class CardPackInfoView : public MallItemInfoView {
public:
    Ref<Object> CardHolder;

    void Init(const CommodityConfig& commodity);

    RECORD_OF_BASE(CardPackInfoView, MallItemInfoView, CardHolder)
};
