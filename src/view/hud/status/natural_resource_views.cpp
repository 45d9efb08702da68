#include "view/hud/status/natural_resource_views.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/motion/tweens.h"
#include "engine/text/strings.h"
#include "engine/ui/core/pointers.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/data/rows/building_rows.h"
#include "sim/map/map_model.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/gift_text.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"
#include "view/ui/widgets/hints/hint_view.h"

// Places an element above `point`, or below it if the element would cover the HUD. The element's pivot must be the
// middle of its lower edge.
static void PlaceInView(Object& element, Vector2 point, float gap = 0) {
    constexpr float HudHeight = 104;  // The stock, the clock and the next wave are at the upper edge.
    auto& frame = RectTransform::Of(element);
    frame.RebuildLayoutNow();
    const Rect size = frame.WorldRect();
    const float unit = size.width / frame.Size().x;
    const Vector2 screen = element.GetScope().Get<CameraUtil>().ScreenSize();
    const float x = std::clamp(point.x, size.width / 2, std::max(size.width / 2, screen.x - size.width / 2));
    const float above = point.y + gap * unit, below = point.y - gap * unit - size.height;
    const float highest = screen.y - HudHeight * unit - size.height;
    element.SetPosition({x, above <= highest ? above : std::min(below, highest), 0});
}

void ResourceRemoveConfirmView::Init(TileIndex index, const ResourceKeyPair& gain, const ResourceKeyPair& cost) {
    auto& icons = GetScope().Need<PrefabManager>();
    GetScope().Need<MatchTimers>().KeepUpToDate(
        *this, [this, gain] { getCountText->SetText(DescribeGift(GetScope(), gain)); });
    getResIcon->SetSprite(icons.GetResourceIconSprite(gain.key));
    costCountText->SetText(std::to_string(cost.count));
    costResIcon->SetSprite(icons.GetResourceIconSprite(cost.key));
    confirmBtn->onClick.Listen(*this, [this, index] {
        if (!confirmCallback) return;
        confirmCallback(index);
        Close();
    });
    HangOver(MapAlgorithms::GetTilePositionByTileIndex(index));
}

// Places the view above or below the tile. It follows the tile when the camera moves.
void ResourceRemoveConfirmView::HangOver(Vector3 tile) {
    constexpr float Gap = 18;
    const Vector3 point = GetScope().Get<CameraUtil>().WorldToScreenPoint(tile);
    GetObject().Get<UISceneFollower>()->HangOver(tile, {});
    GetObject().SetPosition({point.x, point.y, 0});
    PlaceInView(*box, {point.x, point.y}, Gap);
}

void ResourceRemoveConfirmView::OnStart() { CloseAtPressBeside(*this); }

void NaturalResourceIntroView::InitByNrResourceConfig(const NrResourceConfig& config) {
    const auto& texts = GetScope().Need<Localization>();
    std::string name = texts.GetNaturalResourceNameByKey(config.key);
    name.replace(0, 1, Miscs::ToUpper(name.substr(0, 1)));  // The name is in lower case, because sentences use it, too.
    Init(name, texts.GetNaturalResourceDescByKey(config.key), texts.GetNaturalResourceRoastByKey(config.key));
}

void NaturalResourceIntroView::Init(std::string_view title, std::string_view description, std::string_view remark) {
    titleText->SetText(title);
    descText->SetText(description);
    roastText->SetText(remark);
    roastText->GetObject().SetActive(!remark.empty());
}

void NaturalResourceIntroView::OnStart() {
    CloseAtPressBeside(*this);
    constexpr float Seconds = 8, FarAway = 1;  // The view closes when the camera moves farther than FarAway.
    GetScope().Need<Tweens>().After(*this, Seconds, [this] { Close(); }).Unscaled();
    const Object& view = GetScope().Need<CameraHolder>().GetObject();
    GetScope().Need<EventBus>().Listen<ON_CAMERA_MOVED>(*this, [this, &view, start = view.Position()] {
        if (Distance(view.Position(), start) > FarAway) Close();
    });
}

void NaturalResourceIntroView::PlaceOver(Vector2 pointer) { PlaceInView(GetObject(), pointer); }

void ShowResRemoveConfirmView(Scope& scene, TileIndex index, const ResourceKeyPair& gain, const ResourceKeyPair& cost,
                              std::function<void(TileIndex index)> confirmCall) {
    const auto view =
        scene.Need<UIViewSystem>().Show<ResourceRemoveConfirmView>("resource_remove_confirm_view", index, gain, cost);
    if (view) view->confirmCallback = std::move(confirmCall);
}

Ref<NaturalResourceIntroView> ShowNaturalResourceIntroPanel(Scope& scene, const NrResourceConfig& config) {
    const auto view = scene.Need<UIViewSystem>().ShowUIView<NaturalResourceIntroView>("nr_resource_intro_view");
    if (!view) return {};
    view->InitByNrResourceConfig(config);
    view->PlaceOver(scene.Need<Pointers>().Position());
    return view;
}

// Offers to clear the resource on the tile, if its yield is known.
static void OfferClearing(Scope& scene, TileIndex tile) {
    auto& match = scene.Need<MatchView>();
    if (match.IsPlayBack()) return;
    const NrResourceConfig* resource = match.Read<BuildingController>().GetRemovableNrResource(tile);
    if (!resource || !match.Read<LabModel>().IsResourceUnlocked(resource->remove_obtain_res)) return;
    const auto& orders = match.Read<BuildingModel>().Data().to_remove_nr_resource_list;
    if (std::ranges::count(orders, tile, &RemovableNrResourceDao::index) > 0)
        return HintView::ShowHint(scene, "map_operation_error_1");
    ShowResRemoveConfirmView(scene, tile, {resource->remove_obtain_res, resource->remove_obtain_num},
                             {resource->remove_cost_res, resource->remove_cost_num},
                             [&match](TileIndex index) { match.Requests().RemoveNaturalResource(index); });
}

bool OnClickNaturalResource(Scope& scene, TileIndex tile) {
    const auto& match = scene.Need<MatchView>();
    const NrResourceConfig* resource = match.Read<MapModel>().GetNrConfigByIndex(tile);
    if (!resource || !match.Read<MapGrid>().IsTileUnlocked(tile)) return false;
    if (IsTerrainRemovableNaturalResource(resource->terrain)) {
        OfferClearing(scene, tile);
    } else {
        ShowNaturalResourceIntroPanel(scene, *resource);
    }
    return true;
}
