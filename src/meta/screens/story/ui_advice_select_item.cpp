#include "meta/screens/story/ui_advice_select_item.h"

#include "engine/base/scope.h"
#include "online/player/story/advice_manager.h"
#include "view/texts/descriptions.h"

void UIAdviceSelectItem::Init(ItemData item) {
    itemData = item;
    SetSelected(false);
    title->SetKey("建言");
    count->SetKey("剩余可用次数:{0}", {std::to_string(item.ItemCount)});
    if (const BuffConfig* buff = GetAdviceBuffConfig(GetScope().Need<Configurator>(), item)) ShowBuff(*buff);
}

void UIAdviceSelectItem::ShowBuff(const BuffConfig& buff) {
    const Descriptions texts(GetScope());
    std::string text = texts.GetBuffDescriptionByConfig(buff);
    if (const BuffConfig* second = GetScope().Need<Configurator>().Get<BuffConfig>().At(buff.combine))
        text += "\n&&" + texts.GetBuffDescriptionByConfig(*second);
    content->SetText(text);
}

void UIAdviceSelectItem::OnClick() {
    if (_clickCallback) _clickCallback(*this);
}
