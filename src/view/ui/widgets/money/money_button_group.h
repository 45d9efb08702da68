#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"

// The player's coins and diamonds, and buttons to the pages that sell them.
class MoneyButtonGroup : public Component {
public:
    Ref<Label> CoinCountText, DiamondCountText;
    Ref<Button> CoinBtn, DiamondBtn, AddCoinBtn, AddDiamondBtn;

    RECORD(MoneyButtonGroup, CoinCountText, DiamondCountText, CoinBtn, DiamondBtn, AddCoinBtn, AddDiamondBtn)

private:
    void Created() override;
    void Refresh();
    void Explain(const Button& button, MoneyType money);
};
