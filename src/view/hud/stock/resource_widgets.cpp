#include "view/hud/stock/resource_widgets.h"

#include <fmt/format.h>

#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"

void UIResourcePair::SetResourcePair(const ResourceKeyPair& pair, bool showCount) {
    icon->SetSprite(GetScope().Need<PrefabManager>().GetResourceIconSprite(pair.key));
    if (count_text) count_text->SetText(showCount ? std::to_string(pair.count) : "");
}

void UILevelUpResource::SetData(const std::vector<ResourceKeyPair>& resources) {
    const auto& texts = GetScope().Need<Localization>();
    std::string lines;
    for (const ResourceKeyPair& pair : resources)
        lines += fmt::format("{}{} : {}", lines.empty() ? "" : "\n", texts.GetResourceNameByKey(pair.key), pair.count);
    res_item->SetText(lines);
}
