#include "view/hud/stock/resources_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/consts.h"
#include "sim/core/game_timer.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/guide/guide_events.h"
#include "view/hud/stock/ui_resource_introduce.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace {

constexpr std::string_view ExplorePoint = "explore_point", Worker = "worker";

}  // namespace

void ResourcesPanel::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ENTER_BUILDING_PLACE_HOLDER>(
        *this, [this](const PlaceHolderArg& placed) { FocusResourcesOf(placed.config); });
    events.Listen<EXIT_BUILDING_PLACE_HOLDER>(*this, [this] { ResetFocusedResource(); });
}

void ResourcesPanel::Started() {
    _match = &GetScope().Need<MatchView>();
    for (const StaticText& shown : static_texts) {
        Object& holder = *shown.text->GetObject().Parent();
        Counter& counter = _counters[shown.key];
        counter = {.target = RectTransform::Of(holder), .number = shown.text};
        counter.count = std::max(_match->Read<ResourceModel>().GetResourceLeftByKey(shown.key, false), 0);
        shown.text->SetText(Miscs::NumberText(counter.count, "N0"));
        ShowIntroAtClick(*holder.Get<Button>(), shown.key);
    }
    ShowIntroAtClick(*worker_text->GetObject().Parent()->Get<Button>(), std::string(Worker));
    AddItem(std::string(ExplorePoint), 0).item->HideSpeedText();
    UnscaledUpdate();
}

void ResourcesPanel::Updated() {
    constexpr double UpdateInterval = 0.1;
    if (_updates.IsDue(GetScope().Need<FrameClock>().UnscaledTime(), UpdateInterval)) UnscaledUpdate();
}

Ref<RectTransform> ResourcesPanel::GetTargetTransformByKey(std::string_view key) const {
    if (key == "exp" || key == "exp_small")  // Experience flies to the research button.
        return RectTransform::Of(*Canvas::RootOf(GetObject())->GetObject().FindWithin("ResearchBtnHolder"));
    const auto counter = _counters.find(key);
    return counter == _counters.end() ? Ref<RectTransform>() : counter->second.target;
}

ResourcesPanel::Counter& ResourcesPanel::AddItem(const std::string& key, int count) {
    const Ref<UIResourceItem> item =
        GetScope().Need<Templates>().Instantiate("resource_item", *dynamic_res_holder)->Get<UIResourceItem>();
    item->InitByKey(key);
    item->count_cap_text->SetText(Miscs::NumberText(count, "N0"));
    ShowIntroAtClick(*item->button, key);
    RectTransform& target = RectTransform::Of(item->GetObject());
    return _counters[key] = {.target = target, .number = item->count_cap_text, .item = item, .count = count};
}

void ResourcesPanel::ShowIntroAtClick(Button& button, const std::string& key) {
    button.onClick.Listen(*this, [this, key, &button] { OnClickShowResourceIntro(key, button.GetObject()); });
}

void ResourcesPanel::OnClickShowResourceIntro(const std::string& key, Object& counter) {
    const auto view =
        GetScope().Need<UIViewSystem>().ShowUIView<UIResourceIntroduce>("resource_intro", true, intro_holder);
    const Vector2 pointer = GetScope().Need<Pointers>().Position();
    intro_holder->SetPosition({pointer.x, pointer.y, 0});
    view->SetResourceInfo(key);
    CloseAtPressBeside(*view, counter);
}

void ResourcesPanel::UnscaledUpdate() {
    const Fix day = Consts::GameUpdateDuration;
    res_update_progress_bar->SetProgress(float(_match->Read<GameTimer>().CurrentTime() % day / day));
    const auto& frames = _match->Read<FrameSyncService>();
    const bool isAway = frames.CurrentFrameIndex() < 0 || frames.IsCatchingFrame();
    _wasAway |= isAway;
    UpdateWorkers();
    UpdateStock();
    UpdateExplorePoints();
    _wasAway = isAway;
}

void ResourcesPanel::UpdateWorkers() {
    const int64_t player = _match->Read<MatchSetup>().localPlayerId;
    const int idle = _match->Read<BuildingController>().GetIdleWorkerCount(player);
    const int all = _match->Read<BuildingModel>().Data().MaxWorkerCount;
    if (idle == _idleWorkers && all == _workers) return;
    _idleWorkers = idle;
    _workers = all;
    worker_text->SetText(fmt::format("{}/{}", idle, all));
}

void ResourcesPanel::UpdateStock() {
    const auto& resources = _match->Read<MatchTables>().Of(LocalPlayer).Get<ResourceConfig>();
    const auto& stock = _match->Read<ResourceModel>();
    for (const auto& [id, count] : stock.GetResourceList()) {
        const std::string& key = resources.At(id)->key;
        const auto known = _counters.find(key);
        if (resources.At(id)->is_static) {
            if (known != _counters.end()) UpdateStatic(known->second, count);
        } else if (_match->Read<LabModel>().IsResourceUnlocked(key)) {
            Counter& counter = known == _counters.end() ? AddItem(key, count) : known->second;
            const int speed = _match->Read<ResourceController>().GetResProductionSpeed(key);
            counter.item->UpdateItemData(count, stock.GetResourceCapacity(key), speed, false);
            UpdateCount(counter, count);
        }
    }
}

// A negative count, such as missing people, becomes a red 0.
void ResourcesPanel::UpdateStatic(Counter& counter, int count) {
    const bool lacks = count < 0;
    if (std::exchange(counter.lacks, lacks) != lacks) counter.number->SetThemeColor(lacks ? "lack" : "");
    UpdateCount(counter, std::max(count, 0));
}

void ResourcesPanel::UpdateExplorePoints() {
    const auto& stock = _match->Read<ResourceModel>();
    Counter& counter = _counters.find(ExplorePoint)->second;
    const int count = stock.GetExplorePointCount();
    Object& item = counter.item->GetObject();
    item.SetActive(count > 0);
    if (count == 0) return;
    counter.item->UpdateItemData(count, _match->Read<Configurator>().GetParameters().MAX_EXPLORE_POINT_COUNT, 0, true);
    if (item.SiblingIndex() != dynamic_res_holder->ChildCount() - 1)
        item.SetSiblingIndex(dynamic_res_holder->ChildCount());
}

void ResourcesPanel::UpdateCount(Counter& counter, int count) {
    const int before = std::exchange(counter.count, count);
    if (count == before) return;
    auto& tweens = GetScope().Need<Tweens>();
    tweens.Kill(*counter.number);
    if (_wasAway) return counter.number->SetText(Miscs::NumberText(count, "N0"));
    if (!counter.change) {
        Object& text = *GetScope().Need<Templates>().Instantiate("resource_change_holder", GetObject());
        counter.change = text.Get<UITextCounter>();
        const RectTransform& number = counter.number->GetRectTransform();
        const Vector2 place = number.ToScreen(number.GetRect().Center() + TextChangeHolderPositionOffset);
        text.SetPosition({place.x, place.y, 0});
        text.SetSiblingIndex(intro_holder->SiblingIndex());  // Behind the explanation of a resource.
    }
    counter.change->DoCounter(ResourceIconFlyingTime, ResourceChangeTime, count - before, 0);

    tweens
        .Run(*counter.number, before, count, ResourceChangeTime,
             [number = counter.number](int shown) { number->SetText(Miscs::NumberText(shown, "N0")); })
        .Delay(ResourceIconFlyingTime)
        .Eased(EaseKind::Linear)
        .Unscaled();
}

void ResourcesPanel::FocusResourcesOf(const BuildingConfig& building) {
    ResetFocusedResource();
    if (_match->Read<BuildingRequests>().CountFreeBuildings(building) > 0) return;
    for (const auto* costs :
         {&building.res_config.resource_minus_list, &building.production_config.production_mines_list}) {
        for (const ResourceKeyPair& cost : *costs) {
            const Ref<RectTransform> target = GetTargetTransformByKey(cost.key);
            if (!target || std::ranges::count(_focusedResources, cost.key) > 0) continue;
            _focusedResources.push_back(cost.key);
            UiTweens::Fade(CanvasGroup::Of(target->GetObject()), 0.5f, 0.2f).Loops(Endless, Loop::Yoyo);
        }
    }
}

void ResourcesPanel::ResetFocusedResource() {
    for (const std::string& key : _focusedResources) {
        CanvasGroup& group = CanvasGroup::Of(GetTargetTransformByKey(key)->GetObject());
        GetScope().Need<Tweens>().Kill(group);
        group.alpha = 1;
    }
    _focusedResources.clear();
}
