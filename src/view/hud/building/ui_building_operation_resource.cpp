/*
 * Turns signed amounts into a titled list of gains and costs, and reports whether the costs can be
 * paid.
 */
#include "view/hud/building/ui_building_operation_resource.h"

#include "sim/match/match_view.h"
#include "sim/math/math_util.h"

bool UIBuildingOperationResource::ShowData(std::string_view titleText, std::span<const ResourceKeyPairMark> resources,
                                           bool check) {
    title->SetText(titleText);
    emptyText->GetObject().SetActive(resources.empty());
    using enum BuildingResourceItem::ItemStyle;
    using enum BuildingResourceItem::TextColorStyle;
    std::vector<ShownResource> shown;
    bool canPay = true;
    for (const auto& [key, count, isPerHour] : resources) {
        // With 50 available, a count of -80 gives -30 and is lacking. One such entry makes the
        // result false for the whole list. Without the check no entry counts as lacking, and the
        // result is true.
        const bool isLacking = check && GetAvailable(GetScope().Need<MatchView>(), key, isPerHour) + count < 0;
        canPay &= !isLacking;
        shown.push_back({key, MathUtil::ToCountStr(count, isPerHour), count > 0 ? provide : cost, isPerHour,
                         isLacking ? lacking : normal});
    }
    // An empty list is passed on too, so that entries from an earlier call are hidden.
    _items.Show(*contentHolder, shown);
    return canPay;
}
