#pragma once

#include "online/platform/agents/pay_records.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Lets the player choose one of the offered payment services.
class PingXXPayWayPanel : public EUIBaseView {
public:
    Ref<Object> Center;  // The parent of the buttons.
    Ref<Object> notice;  // Shown when there are no buttons.

    // `payWays` is a sum of flags: 1 WeChat, 2 Alipay, 4 QQ.
    void Init(int payWays);

    // The player's choice. Valid when the panel closes.
    PrePayResult answer{R"({"Channel":"","ClientIp":""})", PayWayOptionType::Cancel};

    RECORD_OF_BASE(PingXXPayWayPanel, EUIBaseView, Center, notice)
};
