#include "view/hud/placing/building_placement.h"

#include <algorithm>

#include "engine/app/frame_events.h"
#include "engine/geometry/colliders.h"
#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/battle/large_enemies/boss_entrance.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_heads.h"
#include "view/hud/placing/building_intro_panel.h"
#include "view/hud/placing/first_place.h"
#include "view/hud/placing/placing_events.h"
#include "view/hud/placing/wall_confirm_view.h"
#include "view/map/tiles_around.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Seconds between updates of a preview that does not move.
constexpr double EvaluationInterval = 0.2;
// In pixels, the same as for a click on the map.
constexpr float TapTolerance = 20;

// Returns the entry of NeighborOffsetList4 that is nearest to `way`.
TileIndex DirectionOfTravel(TileIndex way) {
    const int sum = way.x + way.y;
    if (way.y > way.x) return sum >= 0 ? TileIndex{0, 1} : TileIndex{-1, 0};
    if (sum > 0) return {1, 0};
    if (way.y < way.x) return {0, -1};
    return sum < 0 ? TileIndex{-1, 0} : TileIndex{0, 1};
}

}  // namespace

BuildingPlacement::BuildingPlacement(Scope& scene)
    : _match(scene.Need<MatchView>()),
      _clock(scene.Need<FrameClock>()),
      _settings(scene.Need<SettingsUtil>()),
      _cameraUtil(scene.Get<CameraUtil>()),
      _colliders(scene.Need<Colliders>()),
      _events(scene.Need<EventBus>()),
      _guide(scene.Get<GuideSystem>()),
      _placeHolderLayer(scene.Need<Layers>().Of("BuildingPlaceHolder")),
      _view(scene),
      _preview(scene) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_CONFIRM_BUILD_BUILDING>(*this, [this] { OnConfirm(); });
    events.Listen<ON_CANCEL_BUILD_BUILDING>(*this, [this] { OnCancel(); });
    events.Listen<ON_BOSS_ENTRANCE>(*this, [&events] { events.Dispatch<ON_CANCEL_BUILD_BUILDING>(); });
    // Moves the building first. Its buttons follow it later in the same frame.
    events.Listen<ON_CAMERA_SETTLED>(*this, [this] { FollowCamera(); });
    scene.Need<TouchEventsListener>().ListenTouchEventsByPriority(
        TouchEventPriorities::BUILDING_SCROLL, *this, [this](const Touch& touch) { return OnTouchEvents(touch); });
}

void BuildingPlacement::InitBuildingPlaceHolder(const BuildingConfig& config, std::optional<TileIndex> start) {
    if (GetScope().Need<PanelSystem>().GameOver) return;  // The match can end while the player drags a building.
    if (_wall) _wall->OnCancel();
    EndPlaceHolder();
    _placeHolder =
        GetScope().Need<Templates>().Instantiate("building_placeholder", GetObject())->Get<BuildingPlaceHolder>();
    _placeHolder->config = &config;
    if (!IsDragMode()) _placeHolder->GetObject().tag.clear();  // Lets a finger on the building move the map.
    _placeHolder->InitByWidth(config.width, config.production_config.cover_width, config.property_config.buff_width,
                              true);
    _middle = _view.Middle();
    const PlaceChoice choice = Choice();
    Evaluate(choice.Near(start.value_or(_middle)));
    const bool isGoodEnough = _guide.IsInGuideScene() && choice.IsSuitable(_placeHolder->Index());
    if (!start && !choice.IsFixedByLesson() && !isGoodEnough) MoveToFirstPlace();
    if (start) MoveToNearestPlace();
    if (!_guide.IsInGuideScene())
        _intro = GetScope().Need<PanelSystem>().Show<BuildingIntroPanel>("building_intro_panel", config);
    if (start && IsDragMode()) BringIntoView();
    const PlaceHolderArg place = {config, _placeHolder->Index()};
    _events.Dispatch<ENTER_BUILDING_PLACE_HOLDER>(place);
}

void BuildingPlacement::Updated() {
    if (_placeHolder && _clock.UnscaledTime() >= _lastEvaluation + EvaluationInterval) Evaluate(_placeHolder->Index());
}

void BuildingPlacement::Evaluate(TileIndex tile) {
    _lastEvaluation = _clock.UnscaledTime();
    _preview.UpdateBuildingPlaceHolderState(*_placeHolder, tile);
}

bool BuildingPlacement::IsDragMode() const {
    return _settings.GetUserSettings().BuildingMode == SettingsUtil::BuildingOperationMode::DragMove;
}

PlaceChoice BuildingPlacement::Choice() const { return {_match, _guide, *_placeHolder->config}; }

void BuildingPlacement::MoveTo(TileIndex tile) {
    if (_placeHolder && tile != _placeHolder->Index()) Evaluate(tile);
}

void BuildingPlacement::MoveToFirstPlace() {
    const std::optional<TileIndex> place = Choice().First(_placeHolder->Index());
    if (!place) return TellOfNoPlace();
    if (*place == _placeHolder->Index()) return;
    if (IsDragMode()) MoveTo(*place);
    if (!IsDragMode() || !_view.ShowsWell(*place)) _view.FocusOn(*place);
}

// Moves a badly dropped building to the nearest possible place. True if it has moved.
bool BuildingPlacement::MoveToNearestPlace() {
    const TileIndex dropped = _placeHolder->Index();
    const PlaceChoice choice = Choice();
    if (choice.IsFixedByLesson() || choice.IsSuitable(dropped)) return false;
    const auto place = _match.Read<PlacementRules>().FindNearestPlace(*_placeHolder->config, dropped);
    if (!place) return false;
    TellWhyNot(dropped);
    IsDragMode() ? MoveTo(*place) : _view.FocusOn(*place);
    return true;
}

void BuildingPlacement::TellOfNoPlace() {
    const std::optional<TileIndex> hidden = FindHiddenGround(_match, *_placeHolder->config);
    HintView::ShowHint(GetScope(), hidden ? "building_place_in_fog" : "building_no_place_left");
    if (hidden) _view.FocusOn(*hidden);
}

void BuildingPlacement::MoveBuildingPlaceHolder(TileIndex tile) {
    if (IsDragMode()) MoveTo(tile);
}

bool BuildingPlacement::OnClick(Vector2 pixel) {
    if (_wall) {
        HintView::ShowHint(GetScope(), WallPlaceHolder::HowToDrag);
        return true;
    }
    if (!_placeHolder) return false;
    const TileIndex tapped = _view.TileAt(pixel), near = Choice().Near(tapped);
    if (near != tapped && near == _placeHolder->Index()) TellWhyNot(tapped);
    if (!IsDragMode()) {
        _view.FocusOn(near);
    } else {
        MoveTo(near);
        BringIntoView();
    }
    return true;
}

void BuildingPlacement::TellWhyNot(TileIndex tile) const {
    const PlacementReport report = _match.Read<PlacementRules>().Examine(tile, *_placeHolder->config);
    if (report.CanBuild()) return;  // The tile is free, but the lesson wants the building on a neighbouring tile.
    HintView::ShowHintText(GetScope(), report.conflicts.Headline(GetScope().Need<Localization>()));
}

void BuildingPlacement::FollowCamera() {
    if (!_placeHolder) return;
    if (IsDragMode()) return KeepInView();
    const TileIndex middle = _view.Middle();
    const bool hasMoved = std::exchange(_middle, middle) != middle;
    if (hasMoved || Choice().IsFixedByLesson())
        MoveTo(Choice().Near(middle));  // A lesson's next step may want another place.
}

// If the building is no longer on the screen, moves it to a visible tile.
void BuildingPlacement::KeepInView() {
    constexpr int Reach = 8;
    if (_view.IsMoving() || _dragOffset || _view.Shows(_placeHolder->Index())) return;
    const PlaceChoice choice = Choice();
    const TileIndex rim = _view.ShownNearest(_placeHolder->Index());
    const std::vector<TileIndex> around = TilesAround(rim, choice.IsFixedByLesson() ? 0 : Reach);
    const auto place =
        std::ranges::find_if(around, [&](TileIndex tile) { return _view.ShowsWell(tile) && choice.IsSuitable(tile); });
    MoveTo(place == around.end() ? rim : *place);
}

void BuildingPlacement::BringIntoView() {
    if (_placeHolder && !_guide.IsInGuideScene()) _view.BringIn(_placeHolder->Index());
}

bool BuildingPlacement::OnTouchEvents(const Touch& touch) {
    if (!IsDragMode()) return false;
    if (touch.phase == TouchPhase::Began) return BeginDrag(touch.position);
    if (!_dragOffset) return false;
    if (_tap && Distance(touch.position, *_tap) > TapTolerance) _tap.reset();
    const TileIndex wanted = _view.TileAt(touch.position + *_dragOffset);
    if (!_tap) MoveTo(Choice().Near(wanted));
    if (touch.phase != TouchPhase::Moved) {
        _dragOffset.reset();
        if (_tap && touch.phase == TouchPhase::Ended && !Choice().IsFixedByLesson()) return OnClick(*_tap);
        DropWhereWanted(_view.TileAt(touch.position));
        const bool hasMoved = MoveToNearestPlace() || _placeHolder->Index() != _dragStart;
        if (!_tap && wanted != _dragStart && !hasMoved) TellWhyNot(wanted);
        BringIntoView();
    }
    return true;
}

// In a lesson, moves the building to the wanted place if the finger lifts there.
void BuildingPlacement::DropWhereWanted(TileIndex tile) {
    const PlaceChoice choice = Choice();
    const TileIndex place = choice.Near(tile);
    if (choice.IsForbidden(_placeHolder->Index()) && !choice.IsForbidden(place)) MoveTo(place);
}

bool BuildingPlacement::BeginDrag(Vector2 pixel) {
    _dragOffset.reset();
    if (!_placeHolder || GetScope().Need<TouchEventsListener>().IsPointerOverUi()) return false;
    if (!_colliders.Cast(_cameraUtil.ScreenPointToRay(pixel), _placeHolderLayer)) return false;
    const Vector3 middle = _cameraUtil.WorldToScreenPoint(_placeHolder->GetObject().Position());
    _dragOffset = Vector2{middle.x, middle.y} - pixel;
    _dragStart = _placeHolder->Index();
    _tap = pixel;
    return true;
}

void BuildingPlacement::OnConfirm() {
    if (!_placeHolder) return;
    const BuildingConfig& config = *_placeHolder->config;
    const bool isWall = config.building_type == BuildingTypeType::WALL;
    if (!isWall && !_match.Requests().AddBuilding(config, _placeHolder->Index())) return;
    DoubleTapShield::Raise(GetScope());  // The second half of a double tap would build another, or end the wall.
    if (isWall) return LayWall();
    _match.Requests().IsBuildingCanBuildDetailed(config) ? GoOn(config) : Finish();
}

// Offers a good place for the next building, or ends the placement if there is none nearby.
void BuildingPlacement::GoOn(const BuildingConfig& config) {
    if (_guide.IsInGuideScene() && !_guide.EnableAutoFindNextBuildingPlace) return;
    const TileIndex placed = _placeHolder->Index();
    std::optional<TileIndex> direction;
    if (_lastIndex) direction = DirectionOfTravel(placed - *_lastIndex);
    _lastIndex = placed;
    const auto next = _match.Read<PlacementRules>().FindNextPlace(config, placed, direction);
    if (!next || IsPoorNextPlace(_match, config, placed, *next)) {
        HintView::ShowHint(GetScope(), "building_no_place_nearby");
        return Finish();
    }
    if (!IsDragMode()) return _view.FocusOn(*next);
    MoveTo(*next);
    _view.MoveBy(*next - placed);
}

void BuildingPlacement::Finish() {
    _placeHolder->ShieldButtons();
    OnCancel();
}

void BuildingPlacement::LayWall() {
    const BuildingConfig& config = *_placeHolder->config;
    const TileIndex start = _placeHolder->Index();
    EndPlaceHolder();
    _wall = GetScope().Need<Templates>().Instantiate("wall_placeholder", GetObject())->Get<WallPlaceHolder>();
    ShowWallConfirmViews(*_wall);
    _wall->InitTileAt(start, config);
}

void BuildingPlacement::OnCancel() {
    _lastIndex.reset();
    EndPlaceHolder();
}

void BuildingPlacement::EndPlaceHolder() {
    if (!_placeHolder) return;
    std::exchange(_placeHolder, {})->GetObject().Destroy();
    _dragOffset.reset();
    GetScope().Get<BuildingHeads>().ClearAllBuildingHead();
    if (_intro) _intro->Close();
    _events.Dispatch<EXIT_BUILDING_PLACE_HOLDER>();
}
