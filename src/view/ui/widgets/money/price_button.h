#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"

// What pressing the button of its object costs. While the player lacks the money, it cannot be pressed and says so.
//
//     {"base": "kit_button_price", "PriceButton": {"money": "diamond", "price": 30, "text": "btn_upgrade"}}
class PriceButton : public Component {
public:
    Ref<Label> label;
    MoneyType money = MoneyType::Coin;
    int price = 0;     // 0 is free.
    std::string text;  // The key of what stands in front of it, if anything does.

    void SetPrice(MoneyType kind, int amount);

    RECORD(PriceButton, label, money, price, text)

private:
    void Created() override;
    void Refresh();
};
