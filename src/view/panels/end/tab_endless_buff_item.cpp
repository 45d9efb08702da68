#include "view/panels/end/tab_endless_buff_item.h"

#include <utility>

#include "sim/data/localization.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"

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
    const bool isEnough = _money >= _endlessBuffConfig->price;
    ButtonBuy->SetInteractable(!_selection.Bought && isEnough, _selection.Bought ? "已购买过该增益" : "没有足够的秘籍");
    if (_selection.Bought) return BuyText->SetKey("已购买");
    const std::string price = Miscs::ToSpriteName("endless_money") + std::to_string(_endlessBuffConfig->price);
    BuyText->SetText(GetScope().Need<Localization>().GetLocalizedStr("btn_buy") + "  " +
                     Miscs::SetEnoughColor(price, isEnough));
}

void TabEndlessBuffItem::OnClickBuy() {
    ButtonBuy->interactable = false;
    OnBuy.Raise();
}
