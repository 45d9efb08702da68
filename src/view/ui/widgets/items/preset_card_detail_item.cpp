#include "view/ui/widgets/items/preset_card_detail_item.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/animation/ui_animation.h"

void PresetCardDetailItem::Init(std::string_view key, std::string_view content, ItemType type) {
    const std::string* const colors[] = {&attributeColor, &costColor, &provideColor, &storageColor};
    constexpr std::string_view TitleKeys[] = {"", "basic_cost", "basic_obtain", "basic_storage"};

    auto& icons = GetScope().Need<PrefabManager>();
    if (type == ItemType::Attribute) {
        imgIcon->SetSprite(icons.GetAttributeIcon(key));
        textTitle->SetKey(fmt::format("attr_name_{}", key));
    } else {
        imgIcon->SetSprite(icons.GetResourceIconSprite(key));
        textTitle->SetKey(TitleKeys[size_t(type)], {GetScope().Need<Localization>().GetResourceNameByKey(key)});
    }
    imgBg->SetThemeColor(*colors[size_t(type)]);
    SetContent(content);
}

void PresetCardDetailItem::Created() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
}
