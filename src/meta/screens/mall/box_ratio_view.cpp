#include "meta/screens/mall/box_ratio_view.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "engine/template/templates.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"

void BoxRatioView::OnAwake() {
    for (int quality = 0; quality < qualities->ChildCount(); ++quality)
        qualities->Child(quality)->Get<Label>()->SetText(Descriptions(GetScope()).GetQualityNameColored(quality));
    for (const TreasureBoxConfig& box : GetScope().Need<Configurator>().Get<TreasureBoxConfig>()) {
        if (!box.weight_list.empty()) AddBox(box);  // The other boxes have fixed contents.
    }
    for (int quality = 0; quality < qualities->ChildCount(); ++quality) {
        if (!IsInAnyBox(quality)) HideQuality(quality);
    }
}

bool BoxRatioView::IsInAnyBox(int quality) const {
    return std::ranges::any_of(GetScope().Need<Configurator>().Get<TreasureBoxConfig>(), [&](const auto& box) {
        return size_t(quality) < box.weight_list.size() && box.weight_list[size_t(quality)] > 0;
    });
}

void BoxRatioView::HideQuality(int quality) const {
    qualities->Child(quality)->SetActive(false);
    for (const Ref<Object>& line : boxes->Children()) line->FindWithin("chances")->Child(quality)->SetActive(false);
}

void BoxRatioView::AddBox(const TreasureBoxConfig& box) const {
    Object& line = *GetScope().Need<Templates>().Instantiate("box_ratio_line", *boxes);
    line.FindWithin("icon")->Get<Image>()->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(box.id));
    line.FindWithin("name")->Get<Label>()->SetKey("item_name_" + std::to_string(box.id));
    const Object& chances = *line.FindWithin("chances");
    const int all = std::accumulate(box.weight_list.begin(), box.weight_list.end(), 0);
    for (int quality = 0; quality < chances.ChildCount(); ++quality) {
        const int weight = size_t(quality) < box.weight_list.size() ? box.weight_list[size_t(quality)] : 0;
        const std::string chance = weight > 0 ? fmt::format("{:.4g}%", 100.0 * weight / all) : "–";
        chances.Child(quality)->Get<Label>()->SetText(chance);
    }
}
