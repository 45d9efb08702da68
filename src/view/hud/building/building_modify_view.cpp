#include "view/hud/building/building_modify_view.h"

#include <algorithm>

#include "engine/time/frame_clock.h"
#include "sim/building/building_worth.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "view/building/building_discolor_handler.h"
#include "view/building/buildings.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/texts/building_gains.h"
#include "view/texts/gift_text.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Returns the gains or the costs, the daily ones first.
std::vector<ResourceKeyPairMark> MarksOf(const ResourceBalance& balance, bool gains) {
    std::vector<ResourceKeyPairMark> marks;
    for (const bool isPerHour : {true, false}) {
        for (const auto& [key, count] : isPerHour ? balance.perDay : balance.stock) {
            if ((count > 0) == gains) marks.push_back({key, count, isPerHour});
        }
    }
    return marks;
}

// Returns the gains without the goods that do not fit into the stores.
std::vector<ResourceKeyPairMark> RefundOf(const Scope& scene, const ResourceBalance& balance) {
    std::vector<ResourceKeyPairMark> marks = MarksOf(balance, true);
    for (ResourceKeyPairMark& mark : marks) {
        const bool isStored = scene.Need<MatchView>().Read<ResourceModel>().GetResourceCapacity(mark.key) > 0;
        if (!mark.isPerHour && isStored) mark.count = GetFittingAmount(scene, {mark.key, mark.count});
    }
    std::erase_if(marks, [](const ResourceKeyPairMark& mark) { return mark.count == 0; });
    return marks;
}

std::vector<ResourceKeyPairMark> ProfitOf(const MatchView& match, const std::vector<TileIndex>& buildings) {
    std::vector<const BuildingDao*> records;
    for (const TileIndex index : buildings) records.push_back(match.Read<BuildingModel>().GetBuildingDaoByIndex(index));
    std::vector<ResourceKeyPairMark> marks;
    for (const ResourceKeyPairDelta& change : match.Read<BuildingWorth>().GetBuildingUpgradeProfit(records))
        marks.push_back({change.key, change.deltaChange, change.isPerHour});
    return marks;
}

// The gains of an upgrade besides resources: experience, storage room and defence.
struct FurtherProfit {
    int expPerDay = 0, exp = 0;
    std::string room, defence;
};
FurtherProfit FurtherProfitOf(const Scope& scene, const std::vector<TileIndex>& buildings) {
    const auto& match = scene.Need<MatchView>();
    const auto& worth = match.Read<BuildingWorth>();
    FurtherProfit profit;
    BuildingGains total;
    for (const TileIndex index : buildings) {
        const BuildingDao& building = *match.Read<BuildingModel>().GetBuildingDaoByIndex(index);
        const BuildingConfig* next = match.Read<BuildingModel>().GetBuildingNextConfig(building);
        if (!next) continue;
        const BuildingGains gains = GetUpgradeGains(match, *building.config, *next);
        for (const ResourceKeyPair& gift : gains.daily) profit.expPerDay += gift.key == "exp" ? gift.count : 0;
        profit.exp += worth.CalculateBuildingAddExp(*next, index) - worth.CalculateBuildingAddExp(building);
        AddResources(total.room, gains.room);
        total.defence = gains.defence;  // Not summed up: each building gains the same.
    }
    profit.room = DescribeRoom(scene.Need<Localization>(), total);
    profit.defence = DescribeDefence(total, "+");
    return profit;
}

void Ask(Scope& scene, const BuildingOperationContext& context, std::vector<TileIndex> buildings) {
    if (buildings.empty()) return;
    scene.Need<PanelSystem>().Show<BuildingModifyView>("building_modify_view", context, std::move(buildings));
}

}  // namespace

void BuildingModifyView::Init(const BuildingOperationContext& context, std::vector<TileIndex> buildings) {
    _context = &context;
    _operatorBuildings = std::move(buildings);
    RefreshUI();
    SetBuildingDiscolor(true);
}

void BuildingModifyView::Confirm() {
    DropLostBuildings();  // A lost building could make the whole order fail.
    if (!_operatorBuildings.empty()) (GetScope().Need<MatchView>().Requests().*_context->order)(_operatorBuildings);
    Close();
}

void BuildingModifyView::OnAwake() {
    GetScope().Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        AnswerTap(pixel);
        return false;
    });
}

void BuildingModifyView::AnswerTap(Vector2 pixel) const {
    const Building* tapped =
        GetScope().Need<Buildings>().FindAlong(GetScope().Get<CameraUtil>().ScreenPointToRay(pixel));
    if (!IsClosed() && tapped && std::ranges::count(_operatorBuildings, tapped->Tile()) == 0)
        HintView::ShowHint(GetScope(), "building_modify_view_answer_first");
}

void BuildingModifyView::DestroySelf() {
    PanelBase::DestroySelf();
    SetBuildingDiscolor(false);
}

void BuildingModifyView::Updated() {
    if (!_context || IsClosed()) return;
    if (!_updates.IsDue(GetScope().Need<FrameClock>().FixedUnscaledTime(), updateInterval)) return;
    DropLostBuildings();
    _operatorBuildings.empty() ? Close() : RefreshUI();
}

void BuildingModifyView::DropLostBuildings() {
    const auto& town = GetScope().Need<MatchView>().Read<BuildingModel>();
    std::erase_if(_operatorBuildings, [&](TileIndex index) { return !town.GetBuildingDaoByIndex(index); });
}

void BuildingModifyView::RefreshUI() {
    const auto& match = GetScope().Need<MatchView>();
    titleText->SetText(TextOf("title"));
    confirmDesc->SetText(TextOf("desc", {Miscs::SetEmphasizeColor(_operatorBuildings.size())}));

    const ResourceBalance balance = (match.Read<OrderBalances>().*_context->balance)(_operatorBuildings);
    const bool canPay = costResource->ShowData(TextOf("cost"), MarksOf(balance, false), _context->shouldCheckResource);
    obtainResource->SetShow(_context->showObtain);
    if (_context->showObtain) obtainResource->ShowData(TextOf("obtain"), RefundOf(GetScope(), balance), false);
    modifyResource->SetShow(_context->showModify);
    if (_context->showModify) ShowProfit();
    confirmBtn->SetInteractable(canPay, "所需资源不足");
}

void BuildingModifyView::ShowProfit() const {
    std::vector<ResourceKeyPairMark> marks = ProfitOf(GetScope().Need<MatchView>(), _operatorBuildings);
    const auto [expPerDay, exp, room, defence] = FurtherProfitOf(GetScope(), _operatorBuildings);
    if (expPerDay > 0) marks.push_back({"exp", expPerDay, true});
    if (exp > 0) marks.push_back({"exp", exp, false});
    modifyResource->ShowData(TextOf("modify"), marks, false);
    const std::string further = room.empty() || defence.empty() ? defence + room : defence + "  " + room;
    if (marks.empty() && !further.empty()) modifyResource->emptyText->GetObject().SetActive(false);
    furtherProfit->SetText(further);
    furtherProfit->GetObject().SetActive(!further.empty());
}

std::string BuildingModifyView::TextOf(std::string_view part, const std::vector<std::string>& arguments) const {
    return GetScope().Need<Localization>().GetLocalizedStr(std::string(_context->textKeys).append(part), arguments);
}

void BuildingModifyView::SetBuildingDiscolor(bool tinted) const {
    constexpr int Priority = 3;
    const auto& events = GetScope().Need<EventBus>();
    const Color color = GetScope().Get<HurtEffectEditor>().selectedObjectColorLerpTo;
    for (const TileIndex index : _operatorBuildings) {
        const BuildingEnterDiscolorArg tint = {.index = index, .color = color, .priority = Priority};
        BuildingExitDiscolorArg end = {index};
        tinted ? events.Dispatch<BUILDING_ENTER_DISCOLOR>(tint) : events.Dispatch<BUILDING_EXIT_DISCOLOR>(end);
    }
}

void BuildingOperations::AskUpgrade(Scope& scene, TileIndex building) {
    if (scene.Need<MatchView>().Requests().AskUpgradeBuilding(building)) Ask(scene, BuildingUpgradeContext, {building});
}

void BuildingOperations::AskUpgradeAll(Scope& scene, TileIndex building) {
    Ask(scene, BuildingUpgradeContext, scene.Need<MatchView>().Requests().GetUpgradeAllBuildingList(building));
}

void BuildingOperations::AskRemove(Scope& scene, TileIndex building) { Ask(scene, BuildingRemoveContext, {building}); }

void BuildingOperations::AskRemoveAll(Scope& scene, TileIndex building) {
    Ask(scene, BuildingRemoveContext, scene.Need<MatchView>().Requests().GetRemoveAllBuildingList(building));
}

void BuildingOperations::AskRepair(Scope& scene, TileIndex building) { Ask(scene, BuildingRepairContext, {building}); }

void BuildingOperations::AskRepairAll(Scope& scene, TileIndex building) {
    Ask(scene, BuildingRepairContext, scene.Need<MatchView>().Requests().AskRepairAllBuildings(building));
}
