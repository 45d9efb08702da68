#include "view/panels/end/tab_endless_buff_item.h"

#include <utility>

#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/hints/hint_view.h"

void TabEndlessBuffItem::Init(EndlessMallSelection selection, int money) {
    _selection = std::move(selection);
    _money = money;
    Scope& scope = GetScope();
    _endlessBuffConfig = scope.Need<Configurator>().Get<EndlessBuffConfig>().At(_selection.BuffData.Id);
    GetObject().SetActive(_endlessBuffConfig);  // An older run may offer a buff that the tables no longer have.
    if (!_endlessBuffConfig) return;
    TitleText->SetKey(_endlessBuffConfig->name_key);
    Icon->SetSprite(scope.Need<PrefabManager>().GetGameBuffIconSprite(_endlessBuffConfig->icon));
    QualityText->SetText(Descriptions(scope).GetQualityNameColored(int(_endlessBuffConfig->quality)));
    QualityImage->SetColor(Miscs::GetQualityColor(_endlessBuffConfig->quality));
    DescText->SetText(BuffDescriptions(scope).GetEndlessBuffDesc(*_endlessBuffConfig, _selection.BuffData.Traget));
    ShowPrice();
}

void TabEndlessBuffItem::ShowPrice() {
    ButtonBuy->SetInteractable(!_selection.Bought, "已购买过该增益");
    if (_selection.Bought) return BuyText->SetKey("已购买");
    const std::string price = Miscs::ToSpriteName("endless_money") + std::to_string(_endlessBuffConfig->price);
    BuyText->SetText(GetScope().Need<Localization>().GetLocalizedStr("btn_buy") + "\n" +
                     Miscs::SetEnoughColor(price, CanPay()));
}

void TabEndlessBuffItem::OnClickBuy() {
    if (!CanPay()) {
        const std::string lacking = GetScope().Need<Localization>().Translate("没有足够的秘籍");
        return HintView::ShowHintText(GetScope(), lacking + Miscs::ToSpriteName("endless_money"));
    }
    ButtonBuy->interactable = false;
    OnBuy.Raise();
}
