#include "view/hud/placing/wall_place_holder.h"

#include <cmath>

#include "engine/app/app.h"
#include "engine/time/frame_clock.h"
#include "sim/building/placement_rules.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/widgets/hints/hint_view.h"

using MapAlgorithms::NeighborOffsetList4;

namespace {

constexpr Vector3 PieceHeight = {0, 1.05f, 0}, PlannedPieceHeight = {0, 1.06f, 0};

TileIndex OppositeOf(TileIndex way) { return TileIndex{} - way; }

}  // namespace

void WallPlaceHolder::Created() {
    _match = &GetScope().Need<MatchView>();
    _guide = &GetScope().Get<GuideSystem>();
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        _tiles.Draw(list, PieceHeight);
        _dragTiles.Draw(list, PlannedPieceHeight);
    });
}

void WallPlaceHolder::Enabled() { _match->LockPause(); }

void WallPlaceHolder::Disabled() { _match->UnlockPause(); }

void WallPlaceHolder::Destroyed() {
    for (const Ref<Object>& view : views) {
        if (view) view->Destroy();
    }
}

void WallPlaceHolder::InitTileAt(TileIndex tile, const BuildingConfig& wall) {
    _wall = &wall;
    if (!AddTileAt(tile, {})) OnCancel();
}

std::string WallPlaceHolder::WhyNot(TileIndex tile, int count) const {
    const auto& texts = GetScope().Need<Localization>();
    if (_tiles.Contains(tile)) return texts.GetLocalizedStr("building_faild_error_placed_wall");
    PlacementConflicts conflicts;
    if (!_match->Read<PlacementRules>().IsTileCanBuild(tile, _wall->building_type, &conflicts))
        return conflicts.Headline(texts);
    std::string missing;
    for (const auto& [resource, amount] :
         _match->Requests().GetShortage(*_wall, count + int(_pieces.size())).resources) {
        missing += texts.GetLocalizedStr("label_resource_count",
                                         {texts.GetResourceNameByKey(resource), std::to_string(amount)}) +
                   " ";
    }
    return missing.empty() ? "" : texts.GetLocalizedStr("text_res_not_enough", {missing});
}

bool WallPlaceHolder::AddTileAt(TileIndex tile, TileIndex direction) {
    if (const std::string reason = WhyNot(tile, 1); !reason.empty()) {
        HintView::ShowHintText(GetScope(), reason);
        return false;
    }
    _pieces.push_back({tile, direction});
    _tiles.Paint(tile, focusedTileColor);
    OnIndexStackChanged();
    return true;
}

void WallPlaceHolder::OnMoveByIndex(int direction) { MoveByDir(NeighborOffsetList4[size_t(direction)]); }

bool WallPlaceHolder::MoveByDir(TileIndex direction) {
    if (_pieces.empty()) return false;
    if (_pieces.back().moveDir != OppositeOf(direction)) return AddTileAt(Head() + direction, direction);
    RollBack();
    return true;
}

void WallPlaceHolder::RollBack() {
    if (!CanRollBack()) return;
    _tiles.Remove(Head());
    _pieces.pop_back();
    OnIndexStackChanged();
}

void WallPlaceHolder::OnIndexStackChanged() {
    _tiles.PaintAll(normalTileColor);
    _tiles.Paint(Head(), focusedTileColor);
    GetScope().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(Head()), true);
    const std::vector<TileIndex> tiles = Tiles();
    GetScope().Need<EventBus>().Dispatch<WALL_PLACE_HOLDER_CHANGED>(tiles);
}

std::vector<TileIndex> WallPlaceHolder::Tiles() const {
    std::vector<TileIndex> tiles;
    for (const WallMovement& piece : _pieces) tiles.push_back(piece.index);
    return tiles;
}

void WallPlaceHolder::OnDrag(int direction, Vector3 point) {
    if (_pieces.empty()) return;
    _dragged.clear();
    _refusal.clear();
    const TileIndex forward = NeighborOffsetList4[size_t(direction)];
    const Vector3 way = point - MapAlgorithms::GetTilePositionByTileIndex(Head());
    const int length = int(std::lrint(way.x * float(forward.x) + way.z * float(forward.y)));
    const TileIndex step = length > 0 ? forward : OppositeOf(forward);
    if (length != 0) {
        _pieces.back().moveDir == OppositeOf(step) ? PlanRemoval(step, std::abs(length))
                                                   : PlanPieces(step, std::abs(length));
        _hasPlanned = true;
    } else if (!_hasPlanned) {  // The whole drag was too short for a piece.
        _refusal = GetScope().Need<Localization>().GetLocalizedStr(HowToDrag);
    }
    _dragTiles.Clear();
    for (const WallMovement& piece : _dragged)
        _dragTiles.Paint(piece.index, _tiles.Contains(piece.index) ? dragRemoveTileColor : dragAddTileColor);
}

void WallPlaceHolder::PlanPieces(TileIndex step, int count) {
    TileIndex tile = Head();
    for (int number = 1; number <= count; ++number) {
        tile = tile + step;
        _refusal = WhyNot(tile, number);
        if (!_refusal.empty()) return TellRefusalOf({tile, step});
        _dragged.push_back({tile, step});
    }
}

void WallPlaceHolder::TellRefusalOf(WallMovement piece) {
    const WallMovement last = std::exchange(_lastRefusal, piece);
    if (last.index == piece.index && last.moveDir == piece.moveDir) return;
    _lastRefusalTime = GetScope().Need<FrameClock>().UnscaledTime();
    HintView::ShowHintText(GetScope(), _refusal);
}

void WallPlaceHolder::PlanRemoval(TileIndex step, int count) {
    for (size_t place = _pieces.size(); place-- > 0 && int(_dragged.size()) < count;) {
        if (_pieces[place].moveDir != OppositeOf(step)) return;
        _dragged.push_back({_pieces[place].index, step});
    }
}

int WallPlaceHolder::PlannedLength() const {
    int length = int(_pieces.size());
    for (const WallMovement& piece : _dragged) length += _tiles.Contains(piece.index) ? -1 : 1;
    return length;
}

void WallPlaceHolder::OnDragEnd() {
    constexpr double HintSeconds = 2;  // How long a hint is shown.
    const bool isStillShown =
        _lastRefusal.index.x >= 0 && GetScope().Need<FrameClock>().UnscaledTime() < _lastRefusalTime + HintSeconds;
    if (!_refusal.empty() && !isStillShown) HintView::ShowHintText(GetScope(), _refusal);
    _refusal.clear();
    _dragTiles.Clear();
    _hasPlanned = false;
    _lastRefusal = {{-1, 0}};
    for (const WallMovement& piece : std::exchange(_dragged, {})) {
        if (!MoveByDir(piece.moveDir)) return;
    }
}

bool WallPlaceHolder::CanConfirm() const {
    return !_pieces.empty() && (!_guide->IsInGuideScene() || _guide->CanBuildWall(Tiles()));
}

void WallPlaceHolder::OnConfirm() {
    if (CanConfirm() && _match->Requests().AddWalls(*_wall, Tiles())) GetObject().DestroyNow();
}

void WallPlaceHolder::OnCancel() {
    auto& events = GetScope().Need<EventBus>();
    GetObject().DestroyNow();  // At once, or a second tap could still order the wall.
    events.Dispatch<HIDE_WALL_PLACE_HOLDER>();
}
