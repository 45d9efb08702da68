#pragma once

#include "engine/task/task.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"

// A pack of diamonds. It is free, so the player can take it only once.
class RechargeItem : public Component {
public:
    Ref<Image> icon;
    Ref<Label> title, buttonText;
    Ref<Button> button;

    void SetContent(const IapConfig& item);
    void OnButtonClick() { StartPurchase(); }

    RECORD(RechargeItem, icon, title, buttonText, button)
    HANDLERS(RechargeItem, OnButtonClick)

private:
    void ShowBought();
    Task<> StartPurchase();

    IapConfig _config;
};
