/*
 * Fills one entry of a resource list with its icon, name, amount and colours. UpdateData sets the
 * content and the background, while SetTextColor separately sets the label colours and the pulse.
 * The last text style is remembered, so repeating it does no work.
 */
#include "view/hud/building/building_resource_item.h"

#include "engine/base/scope.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"

void BuildingResourceItem::Started() {
    // SetTextColor may have run before the start, so the pulse follows the remembered style
    // instead of simply being turned off.
    if (uiFade) uiFade->SetActive(_lastTextColorStyle == TextColorStyle::lacking);
}

void BuildingResourceItem::UpdateData(std::string_view key, std::string_view amount, ItemStyle style, bool isPerDay) {
    using enum ItemStyle;
    icon->SetSprite(GetScope().Need<PrefabManager>().GetResourceIconSprite(key));
    title->SetText(GetScope().Need<Localization>().GetResourceNameByKey(key));
    SetText(amount, isPerDay);
    bg->SetThemeColor(style == cost ? costBgColor : style == provide ? provideBgColor : ownedBgColor);
    perHourMarkCost->SetActive(style == cost);
    perHourMarkProvide->SetActive(style == provide);
}

void BuildingResourceItem::SetText(std::string_view amount, bool isPerDay) {
    std::string shown(amount);
    if (isPerDay) shown += GetScope().Need<Localization>().GetLocalizedStr("basic_per_day");
    text->SetText(shown);
}

void BuildingResourceItem::SetTextColor(TextColorStyle style) {
    using enum TextColorStyle;
    // The remembered style begins as normal, so a first call with normal leaves the labels as they
    // were set up.
    if (_lastTextColorStyle == style) return;
    _lastTextColorStyle = style;
    if (uiFade) uiFade->SetActive(style == lacking);
    for (const auto& label : {text, title})
        label->SetThemeColor(style == lacking ? "ink_lack" : style == enough ? "ink_good" : "");
}
