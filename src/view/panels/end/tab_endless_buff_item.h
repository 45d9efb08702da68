#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/rows/buff_rows.h"

// A buff on offer between the levels of an endless run, and its price.
class TabEndlessBuffItem : public Component {
public:
    Ref<Label> TitleText;
    Ref<Image> Icon, QualityImage;
    Ref<Label> QualityText, DescText, BuyText;
    Ref<Button> ButtonBuy;

    void Init(EndlessMallSelection selection, int money);

    // Raised when the player buys the buff and can pay for it.
    Event<> OnBuy;

    void OnClickBuy();

    RECORD(TabEndlessBuffItem, TitleText, Icon, QualityImage, QualityText, DescText, BuyText, ButtonBuy)
    HANDLERS(TabEndlessBuffItem, OnClickBuy)

private:
    bool CanPay() const { return _money >= _endlessBuffConfig->price; }
    void ShowPrice();

    EndlessMallSelection _selection;
    int _money = 0;
    const EndlessBuffConfig* _endlessBuffConfig = nullptr;
};
