#include "view/hud/stock/upgrade_cost_views.h"

#include <algorithm>

#include "sim/building/resource_controller.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/texts/store_room.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/timers/match_timers.h"

namespace {

using ItemStyle = BuildingResourceItem::ItemStyle;
using TextColorStyle = BuildingResourceItem::TextColorStyle;

// Whether one of the next levels needs iron and the town makes none.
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
    std::vector<ShownResource> costs;
    for (const ResourceKeyPair& cost : _cost.resList) costs.push_back(ShownCost(match, cost, false));
    for (const ResourceKeyPair& cost : _cost.proList) costs.push_back(ShownCost(match, cost, true));
    _items.Show(*ItemHolder, costs);
    const std::string tooSmall = DescribeTooSmallStore(GetScope(), _cost.resList);
    StoreText->SetText(tooSmall);
    StoreText->GetObject().SetActive(!tooSmall.empty());
}

void MilitaryResourceComponent::Started() {
    ConfirmButton->onClick.Listen(*this, [this] { GetScope().Need<MatchView>().LevelUps().PayForTrainSoldier(); });
    _cost = GetScope().Need<MatchView>().LevelUps().GetSoldierUpgradeCost();
    IronHint->SetActive(IsIronMissingSoon(GetScope().Need<MatchView>()));
    RefreshContent();
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] {
        // No refresh while the fee is on its way: GetAvailable already subtracts it.
        if (!GetScope().Need<MatchView>().LevelUps().IsFeeOnItsWay()) RefreshContent();
    });
}

void MilitaryResourceComponent::RefreshContent() {
    const auto& match = GetScope().Need<MatchView>();
    std::vector<ShownResource> costs, owned;
    bool isLacking = false;
    const auto add = [&](const ResourceKeyPair& cost, bool isPerDay) {
        ShownResource& shown = costs.emplace_back(ShownCost(match, cost, isPerDay));
        const TextColorStyle color = std::exchange(shown.color, TextColorStyle::normal);
        isLacking |= color == TextColorStyle::lacking;
        owned.push_back(
            {cost.key, std::to_string(GetAvailable(match, cost.key, isPerDay)), ItemStyle::owned, isPerDay, color});
    };
    for (const ResourceKeyPair& cost : _cost.proList) add(cost, true);
    for (const ResourceKeyPair& cost : _cost.resList) add(cost, false);
    _costItems.Show(*CostItemHolder, costs);
    _ownedItems.Show(*OwnedItemHolder, owned);
    ConfirmButton->GetObject().SetActive(!isLacking);
}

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
    const ShownResource cost = {"exp", std::to_string(levels.NeedExp(levels.CurrentLevel())), ItemStyle::cost};
    const ShownResource owned = {"exp", std::to_string(Mathd::FloorToInt(levels.CurrentExp())), ItemStyle::owned, false,
                                 levels.IsAbleToUpgradeLevel() ? TextColorStyle::enough : TextColorStyle::lacking};
    _costItems.Show(*costItemHolder, {&cost, 1});
    _ownedItems.Show(*ownedItemHolder, {&owned, 1});
}
