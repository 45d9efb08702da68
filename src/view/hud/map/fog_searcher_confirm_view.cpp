#include "view/hud/map/fog_searcher_confirm_view.h"

#include "engine/template/templates.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "sim/math/math_util.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/resource_items.h"
#include "view/texts/store_room.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr int Near = 4;  // In tiles. How far a tap may miss its target.

bool Offer(Scope& scene, TileIndex tile) {
    std::optional<Exploration::Offer> offer = scene.Need<MatchView>().Read<Exploration>().GetOffer(tile);
    if (!offer) return false;
    const Ref<FogSearcherConfirmView> view = scene.Need<UIViewSystem>().ShowUIView<FogSearcherConfirmView>(
        "fog_searcher_confirm_view", false, FlyingIconHolder::In(scene)->GetObject());
    if (!view) return true;
    const Vector3 start = MapAlgorithms::GetTilePositionByTileIndex(offer->points.front());
    view->GetObject().Get<UISceneFollower>()->HangOver(start, {});
    view->Init(std::move(*offer));
    const CameraFocusOnPositionArg focus = {.Position = start};
    scene.Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
    return true;
}

}  // namespace

void FogSearcherConfirmView::Init(Exploration::Offer offer) {
    using enum BuildingResourceItem::ItemStyle;
    _offer = std::move(offer);
    _lineDrawer.emplace(GetScope()).DrawLine(_offer.points);

    const auto addItem = [this](Object& holder) {
        return GetScope().Need<Templates>().Instantiate("building_resource_item", holder)->Get<BuildingResourceItem>();
    };
    addItem(*CostItemHolder)->UpdateData("ink", std::to_string(-_offer.cost), cost, false);
    _ownedItem = addItem(*OwnedItemHolder);
    _ownedItem->UpdateData("ink", "", owned, false);

    const auto& match = GetScope().Need<MatchView>();
    const bool mayHideSomething = std::ranges::any_of(
        _offer.points, [&](TileIndex tile) { return match.Read<MapModel>().IsTileHaveExploreEvent(tile); });
    UnknownEventTab->SetActive(mayHideSomething && match.Read<MatchSetup>().mapType == GameMapType::FreeMap);
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] { UpdateBtn(); });
    GetScope().Need<EventBus>().Dispatch<SHOW_FOG_SEARCH_CONFIRM_VIEW>();
}

bool FogSearcherConfirmView::IsNear(TileIndex tile) const {
    return std::ranges::any_of(_offer.points,
                               [tile](TileIndex point) { return MathUtil::XYInDistance(point, tile, Near); });
}

void FogSearcherConfirmView::OnConfirmBtnClick() {
    UpdateBtn();  // The ink may be gone since the last look.
    if (!ConfirmBtn->interactable) return HintView::ShowHint(GetScope(), ConfirmBtn->reason);
    auto& match = GetScope().Need<MatchView>();
    match.Notes().SetFloatByKey("FOG_SEARCHER_CONFIRM_TIME", match.Read<GameTimer>().GetCurrentRealTime());
    match.Read<Exploration>().Explore(_offer);
    Close();
}

void FogSearcherConfirmView::OnClose() {
    _lineDrawer.reset();
    UIViewBase::OnClose();
}

void FogSearcherConfirmView::OnParentDestroy() { GetScope().Need<EventBus>().Dispatch<HIDE_FOG_SEARCH_CONFIRM_VIEW>(); }

void FogSearcherConfirmView::UpdateBtn() const {
    using enum BuildingResourceItem::TextColorStyle;
    const int stock = GetAvailable(GetScope().Need<MatchView>(), "ink", false);
    const bool canPay = stock + _offer.cost >= 0;
    _ownedItem->SetText(std::to_string(stock), false);
    _ownedItem->SetTextColor(canPay ? enough : lacking);
    const std::string tooSmall = DescribeTooSmallStore(GetScope(), {Price()});
    ConfirmBtn->SetInteractable(canPay, tooSmall.empty() ? "所需资源不足" : tooSmall);
}

bool FogSearch::OnClick(Scope& scene, TileIndex tile) {
    const auto refuse = [&scene](const char* why) { return HintView::ShowHint(scene, why), true; };
    scene.Need<UIViewSystem>().HideUIView(typeid(FogSearcherConfirmView));
    if (scene.Need<PanelSystem>().GameOver) return true;
    const auto& match = scene.Need<MatchView>();
    const auto& land = match.Read<MapGrid>();
    if (land.IsTileUnlocked(tile)) return false;
    if (match.IsPlayBack()) return refuse("playback_only_watch");
    if (land.IsTileWillUnlock(tile)) return true;

    const auto& guide = scene.Get<GuideSystem>();
    const TileIndex target = guide.GetTileUnlockGuideTarget();
    const bool hasTarget = target != GuideSystem::NoTile;
    if (!hasTarget && !guide.CanUnlockTile()) return refuse("guide_not_yet");
    if (hasTarget && !MathUtil::XYInDistance(tile, target, Near)) return refuse("guide_at_the_hand");
    if (!land.IsInside(tile) || !Offer(scene, hasTarget ? target : tile)) return refuse("map_operation_error_0");
    return true;
}
