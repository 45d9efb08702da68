#include "view/hud/stock/upgrade_cost_views.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "sim/building/resource_controller.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/match/match_view.h"
#include "sim/math/math_util.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/texts/store_room.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/timers/match_timers.h"

namespace {

using ItemStyle = BuildingResourceItem::ItemStyle;
using TextColorStyle = BuildingResourceItem::TextColorStyle;

// `show(cost, owned, isPerDay)` for each part of a cost.
template <typename Show>
void ForEachStockCost(const MatchView& match, const GrabSoldierUpgradeCostArg& cost, const Show& show) {
    for (const ResourceKeyPair& pair : cost.resList)
        show(pair, match.Read<ResourceModel>().GetResourceLeftByKey(pair.key), false);
}
template <typename Show>
void ForEachDailyCost(const MatchView& match, const GrabSoldierUpgradeCostArg& cost, const Show& show) {
    for (const ResourceKeyPair& pair : cost.proList)
        show(pair, match.Read<ResourceController>().GetResProductionSpeed(pair.key), true);
}

// Early enough to build a smithy for it.
bool IsIronMissingSoon(const MatchView& match) {
    constexpr int Levels = 5;
    if (match.Read<ResourceController>().GetResProductionSpeed("iron") > 0) return false;
    const SoldierUpgradeLevelConfig* next = match.Read<SoldierModel>().GetCurrentSoldierUpgradeLevelConfig();
    const auto& levels = match.Read<MatchTables>().Of(LocalPlayer).Get<SoldierUpgradeLevelConfig>();
    return next && std::ranges::any_of(levels, [next](const SoldierUpgradeLevelConfig& level) {
               return level.id >= next->id && level.id < next->id + Levels &&
                      std::ranges::count(level.res_keys, "iron") > 0;
           });
}

}  // namespace

BuildingResourceItem& CostItems::GetItem(Object& parent, const std::string& key, Item::ItemStyle style, bool isPerDay) {
    auto known = std::ranges::find_if(
        _items, [&](const Known& item) { return item.key == key && item.style == style && item.isPerDay == isPerDay; });
    if (known == _items.end()) {
        const Ref<Item> item =
            parent.GetScope().Need<Templates>().Instantiate("building_resource_item", parent)->Get<Item>();
        item->UpdateData(key, "", style, isPerDay);
        known = _items.insert(_items.end(), {key, style, isPerDay, item});
    }
    known->isUsed = true;
    known->item->GetObject().SetActive(true);
    return *known->item;
}

void CostItems::HideUnused() {
    for (Known& known : _items) {
        if (!std::exchange(known.isUsed, false)) known.item->GetObject().SetActive(false);
    }
}

// Over the army's button

void MilitaryResourceView::Init(const RectTransform& button) {
    Content->GetObject().SetPosition(button.GetObject().Position());
    CloseAtPressBeside(*this, button.GetObject());
}

void MilitaryResourceView::OnStart() {
    _cost = GetScope().Need<MatchView>().LevelUps().GetSoldierUpgradeCost();
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] { RefreshContent(); });
}

void MilitaryResourceView::RefreshContent() {
    const auto& match = GetScope().Need<MatchView>();
    const auto show = [this](const ResourceKeyPair& pair, int owned, bool isPerDay) {
        auto& item = _items.GetItem(*ItemHolder, pair.key, ItemStyle::cost, isPerDay);
        item.SetText(MathUtil::ToCountStr(pair.count, false), isPerDay);
        item.SetTextColor(owned < -pair.count ? TextColorStyle::lacking : TextColorStyle::normal);
    };
    ForEachStockCost(match, _cost, show);
    ForEachDailyCost(match, _cost, show);
    _items.HideUnused();
    const std::string tooSmall = DescribeTooSmallStore(GetScope(), _cost.resList);
    StoreText->SetText(tooSmall);
    StoreText->GetObject().SetActive(!tooSmall.empty());
}

// Among the army's choices

void MilitaryResourceComponent::Started() {
    ConfirmButton->onClick.Listen(*this, [this] { GetScope().Need<MatchView>().LevelUps().PayForTrainSoldier(); });
    _cost = GetScope().Need<MatchView>().LevelUps().GetSoldierUpgradeCost();
    IronHint->SetActive(IsIronMissingSoon(GetScope().Need<MatchView>()));
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] { RefreshContent(); });
}

void MilitaryResourceComponent::RefreshContent() {
    const auto& match = GetScope().Need<MatchView>();
    bool isLacking = false;
    const auto show = [&](const ResourceKeyPair& pair, int owned, bool isPerDay) {
        const bool lacks = owned < -pair.count;
        isLacking |= lacks;
        _items.GetItem(*CostItemHolder, pair.key, ItemStyle::cost, isPerDay)
            .SetText(MathUtil::ToCountStr(pair.count, false), isPerDay);
        auto& item = _items.GetItem(*OwnedItemHolder, pair.key, ItemStyle::owned, isPerDay);
        item.SetText(std::to_string(owned), isPerDay);
        item.SetTextColor(lacks ? TextColorStyle::lacking : TextColorStyle::normal);
    };
    ForEachDailyCost(match, _cost, show);
    ForEachStockCost(match, _cost, show);
    _items.HideUnused();
    ConfirmButton->GetObject().SetActive(!isLacking);
}

// Over the town's button

void ResearchResourceView::Init(const RectTransform& button) {
    content->GetObject().SetPosition(button.GetObject().Position());
    CloseAtPressBeside(*this, button.GetObject());
}

void ResearchResourceView::OnStart() {
    ListenEvent<ON_EXP_CHANGE>([this] { Refresh(); });
    Refresh();
}

void ResearchResourceView::Refresh() {
    const auto& levels = GetScope().Need<MatchView>().Read<LevelUpModel>();
    _items.GetItem(*costItemHolder, "exp", ItemStyle::cost, false)
        .SetText(std::to_string(levels.NeedExp(levels.CurrentLevel())), false);
    auto& item = _items.GetItem(*ownedItemHolder, "exp", ItemStyle::owned, false);
    item.SetText(std::to_string(Mathd::FloorToInt(levels.CurrentExp())), false);
    item.SetTextColor(levels.IsAbleToUpgradeLevel() ? TextColorStyle::enough : TextColorStyle::lacking);
}
