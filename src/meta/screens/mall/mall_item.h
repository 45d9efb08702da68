#pragma once

#include <optional>

#include "online/backend/store_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/count_badge.h"

// An item in the mall: either a regular item or an offer of the day.
class MallItem : public Component {
public:
    Ref<Image> OutlineImg, Icon;
    Ref<CountBadge> RedPointImg;
    Ref<Label> Title, Desc, MoneyText;
    Ref<Button> CoverBtn;

    void SetContent(const CommodityConfig& commodity);
    void SetContent(const UserDailyStoreItem& offer);
    const std::optional<UserDailyStoreItem>& GetDailyStoreItem() const { return _dailyStoreItem; }

    // Shows the price, or that the item is bought. A price that the player cannot pay is red.
    void CheckBoughtState();

    void OnCoverBtnClicked();

    RECORD(MallItem, OutlineImg, Icon, RedPointImg, Title, Desc, MoneyText, CoverBtn)
    HANDLERS(MallItem, OnCoverBtnClicked)

private:
    void Follow();
    bool IsBought() const;
    std::string PriceText() const;
    void AskForOffer() const;

    std::optional<CommodityConfig> _config;             // Null for an offer of the day.
    std::optional<UserDailyStoreItem> _dailyStoreItem;  // Null for a regular item.
};
