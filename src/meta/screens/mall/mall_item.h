#pragma once

#include <optional>

#include "online/backend/store_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/count_badge.h"

// A ware of the mall: one that is always there, which a view explains and sells, or an offer of the day, which is sold
// right here.
class MallItem : public Component {
public:
    Ref<Image> OutlineImg, Icon;
    Ref<CountBadge> RedPointImg;
    Ref<Label> Title, Desc, MoneyText;
    Ref<Button> CoverBtn;

    void SetContent(const CommodityConfig& commodity);
    void SetContent(const UserDailyStoreItem& offer);
    const std::optional<UserDailyStoreItem>& GetDailyStoreItem() const { return _dailyStoreItem; }

    // Shows the price, marked if the player cannot pay it, or that the item is bought.
    void CheckBoughtState();

    void OnCoverBtnClicked();

    RECORD(MallItem, OutlineImg, Icon, RedPointImg, Title, Desc, MoneyText, CoverBtn)
    HANDLERS(MallItem, OnCoverBtnClicked)

private:
    void Follow();
    bool IsBought() const;
    std::string PriceText() const;
    void AskForOffer() const;

    std::optional<CommodityConfig> _config;  // It or the other one.
    std::optional<UserDailyStoreItem> _dailyStoreItem;
};
