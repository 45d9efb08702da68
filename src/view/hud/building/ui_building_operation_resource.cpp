#include "view/hud/building/ui_building_operation_resource.h"

#include "engine/template/templates.h"
#include "sim/building/resource_controller.h"
#include "sim/match/match_view.h"
#include "sim/math/math_util.h"

bool UIBuildingOperationResource::ShowData(std::string_view titleText, std::span<const ResourceKeyPairMark> resources,
                                           bool check) {
    title->SetText(titleText);
    emptyText->GetObject().SetActive(resources.empty());
    while (_uiItems.size() < resources.size()) {
        const Ref<Object> item = GetScope().Need<Templates>().Instantiate("building_resource_item", *contentHolder);
        _uiItems.push_back(item->Get<BuildingResourceItem>());
    }
    bool canPay = true;
    for (size_t i = 0; i < _uiItems.size(); ++i) {
        BuildingResourceItem& item = *_uiItems[i];
        item.GetObject().SetActive(i < resources.size());
        if (i >= resources.size()) continue;
        const auto& [key, count, isPerHour] = resources[i];
        using enum BuildingResourceItem::ItemStyle;
        item.UpdateData(key, MathUtil::ToCountStr(count, isPerHour), count > 0 ? provide : cost, isPerHour);
        if (!check) continue;
        using enum BuildingResourceItem::TextColorStyle;
        const bool isLacking = IsLacking(resources[i]);
        item.SetTextColor(isLacking ? lacking : normal);
        canPay &= !isLacking;
    }
    return canPay;
}

bool UIBuildingOperationResource::IsLacking(const ResourceKeyPairMark& resource) const {
    const auto& match = GetScope().Need<MatchView>();
    const int available = resource.isPerHour ? match.Read<ResourceController>().GetResProductionSpeed(resource.key)
                                             : match.Read<ResourceModel>().GetResourceLeftByKey(resource.key);
    return available + resource.count < 0;
}
