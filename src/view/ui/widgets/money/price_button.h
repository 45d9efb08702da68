#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"

// Shows the price on its button, and disables the button while the player lacks the money.
class PriceButton : public Component {
public:
    Ref<Label> label;
    MoneyType money = MoneyType::Coin;
    int price = 0;     // 0 is free.
    std::string text;  // The key of a text before the price, or empty.

    void SetPrice(MoneyType kind, int amount);

    RECORD(PriceButton, label, money, price, text)

private:
    void Created() override;
    void Refresh();
};
