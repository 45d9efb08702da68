#include "view/units/walker.h"

#include <algorithm>
#include <cmath>

#include "engine/app/app.h"
#include "engine/app/scene_world.h"
#include "sim/building/building_model.h"
#include "sim/map/navigation.h"
#include "sim/match/match.h"

namespace {

constexpr float DegreesPerSecond = 540;

// The cells of Navigation lie around the corners of the tiles, where a building of two tiles has its middle.
TileIndex CellAt(Vector3 position) { return {int(std::floor(position.x + 1)), int(std::floor(position.z + 1))}; }

Vector3 MiddleOf(TileIndex building, int width) {
    const float aside = width % 2 == 0 ? 0.5f : 0;
    return MapAlgorithms::GetTilePositionByTileIndex(building) + Vector3{aside, 0, aside};
}

float HeadingTo(Vector3 way) { return Degrees(std::atan2(way.x, way.z)); }

}  // namespace

WalkerSystem::WalkerSystem(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _grid(scene.Need<Match>().Need<MapGrid>()),
      _buildings(scene.Need<Match>().Need<BuildingModel>()),
      _navigation(scene.Need<Match>().Need<Navigation>()),
      _walkers(scene.Need<SceneWorld>().entities) {
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

// Beside a building people keep to the middle of the lane.
Vector3 WalkerSystem::PlaceIn(TileIndex cell) const {
    Vector3 sum;
    int free = 0;
    for (const TileIndex corner : {TileIndex{0, 0}, {-1, 0}, {0, -1}, {-1, -1}}) {
        if (_grid.building.Get(cell + corner, -1) >= 0) continue;
        sum += MapAlgorithms::GetTilePositionByTileIndex(cell + corner);
        ++free;
    }
    return free > 0 ? sum / float(free) : Vector3{float(cell.x) - 0.5f, 1, float(cell.y) - 0.5f};
}

void WalkerSystem::FindWay(Walker& walker, TileIndex cell) {
    walker.way.clear();
    walker.next = 0;
    TileIndex last = CellAt(walker.position);
    const int around = _grid.building.Get(MapAlgorithms::GetTileIndexByPosition(walker.position), -1);
    if (around >= 0) {
        walker.way.push_back(PlaceBefore(MapAlgorithms::GetTileIndexById(around)));
        last = CellAt(walker.way.back());
    }
    for (const Vector3d& point : _navigation.GetPathFromToInMap(last, cell, NavMap::Labor).points) {
        const TileIndex turn = MapAlgorithms::GetEnemyIndexByPosition(point);
        while (last != turn) {
            last = last + TileIndex{std::clamp(turn.x - last.x, -1, 1), std::clamp(turn.y - last.y, -1, 1)};
            walker.way.push_back(PlaceIn(last));
        }
    }
}

void WalkerSystem::WalkTo(Walker& walker, TileIndex tile) {
    FindWay(walker, tile);
    const auto isHidden = [this](Vector3 place) { return !IsSeenIn(CellAt(place)); };
    while (!walker.way.empty() && isHidden(walker.way.back())) walker.way.pop_back();
    if (IsSeenIn(tile)) walker.way.push_back(MapAlgorithms::GetTilePositionByTileIndex(tile));
}

Vector3 WalkerSystem::PlaceBefore(TileIndex building) const {
    const BuildingDao* record = _buildings.GetBuildingDaoByIndex(building);
    const int width = record ? record->config->width : 1;
    return MiddleOf(building, width) - Vector3{0, 0, float(width + 1) / 2};
}

void WalkerSystem::EnterBuilding(Walker& walker, TileIndex building) {
    const Vector3 door = PlaceBefore(building);
    FindWay(walker, CellAt(door));
    walker.way.push_back(door);
    walker.way.push_back({door.x, door.y, float(building.y)});
}

void WalkerSystem::LookAt(Walker& walker, TileIndex tile) const {
    walker.heading = HeadingTo(MapAlgorithms::GetTilePositionByTileIndex(tile) - walker.position);
}

void WalkerSystem::Updated() {
    _walkers.ForEach([this](Walker& walker) {
        if (walker.IsWalking()) Move(walker, _clock.DeltaTime());
    });
}

void WalkerSystem::Move(Walker& walker, float seconds) const {
    if (walker.clip != "walk") walker.Play("walk", _clock.Time());
    float left = walker.speed * seconds;
    while (walker.IsWalking()) {
        const Vector3 way = walker.way[walker.next] - walker.position;
        const float distance = Length(way);
        if (distance > left) {
            const float turn = std::remainder(HeadingTo(way) - walker.heading, 360.0f);
            walker.heading += std::clamp(turn, -DegreesPerSecond * seconds, DegreesPerSecond * seconds);
            walker.position += way * (left / distance);
            return;
        }
        left -= distance;
        walker.position = walker.way[walker.next++];
    }
    walker.Play("idle", _clock.Time());
}

void WalkerSystem::Draw(DrawList& list) {
    _crowd.Clear();
    _walkers.ForEach([this](const Walker& walker) {
        if (!IsSeenIn(CellAt(walker.position))) return;
        const Quaternion turn = Quaternion::FromEuler({0, walker.heading, 0});
        _crowd.Add(*walker.model, Matrix4::Placed(walker.position, turn), walker.clip,
                   _clock.Time() - walker.clipStart);
    });
    _crowd.Draw(list, _material);
}
