/*
 * Builds one button for each pay way whose flag is set in the offered sum. A press writes the
 * answer before it closes the panel, because the listener on closing reads it; closing without a
 * press leaves the default Cancel.
 */
#include "meta/windows/payments/ping_xx_pay_way_panel.h"

#include "engine/template/templates.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/data/localization.h"

namespace {

struct PayWayConfigInfo {
    int flag;
    const char *Name, *spriteName, *PayWay;
};

constexpr PayWayConfigInfo PayWays[] = {{1, "微信App支付", "icon_wx", "wx"},
                                        {2, "支付宝App支付", "icon_ali", "alipay"},
                                        {4, "QQ钱包App支付", "icon_qq", "qpay"}};

std::string PingppJson(const PingppExtra& extra) { return WriteJson(extra, PlainJson); }

}  // namespace

void PingXXPayWayPanel::Init(int payWays) {
    Center->DestroyChildren();
    bool isAny = false;
    for (const PayWayConfigInfo& way : PayWays) {
        // With payWays 5, the flags 1 and 4 get buttons and 2 is skipped. Bits outside the table
        // are ignored.
        if (!(payWays & way.flag)) continue;
        isAny = true;
        Object& button = *GetScope().Need<Templates>().Instantiate("pay_way_button", *Center);
        button.name = way.Name;
        button.FindWithin("icon")->Get<Image>()->SetSprite(way.spriteName);
        button.FindWithin("label")->Get<Label>()->SetText(GetScope().Need<Localization>().Translate(way.Name));
        // The captured reference stays valid after the loop, because PayWays has static storage.
        button.Get<Button>()->onClick.Listen(*this, [this, &way] {
            answer = {PingppJson({way.PayWay, ""}), PayWayOptionType::Select};
            Close();
        });
    }
    notice->SetActive(!isAny);
}
