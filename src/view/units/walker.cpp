/*
 * Moves, turns and draws the walkers. An order such as WalkToPosition or EnterBuilding fills a
 * walker's `way`, `next` and `walk`; each update then runs Move and Turn, and Arrive ends the
 * walk. The calls that fall due during an update are gathered in _finishedCalls and run once the
 * query is over. Walkers with a book join the shared figures when the camera has settled; the
 * others go to a crowd of models that is rebuilt for each draw.
 */
#include "view/units/walker.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/app.h"
#include "engine/app/frame_events.h"
#include "engine/app/scene_world.h"
#include "sim/map/navigation.h"
#include "sim/match/match_view.h"
#include "view/map/known_land.h"
#include "view/objects/scene_figures.h"
#include "view/units/town_places.h"

namespace {

// Half a turn takes a third of a second, so it is done within LookSeconds.
constexpr float DegreesPerSecond = 540;
constexpr double LookSeconds = 0.5;  // How long a walker takes to look at something.

// Returns the cell of Navigation at a position. The cells are shifted by half a tile.
TileIndex CellAt(Vector3 position) { return {int(std::floor(position.x + 1)), int(std::floor(position.z + 1))}; }

// The x comes first because heading 0 looks along +z: a way along +x gives 90 degrees.
float HeadingTo(Vector3 way) { return Degrees(std::atan2(way.x, way.z)); }

}  // namespace

void Walker::TurnTo(Vector3 place) {
    // A place straight above, below or at the walker gives no direction. It would come out as
    // heading 0 and turn the walker for no reason.
    if (place.x != position.x || place.z != position.z) wantedHeading = HeadingTo(place - position);
}

// Drops the pending calls of the walk and of the look without running them, and stops a turn
// halfway. `next` may stay above 0, as an empty way is never walked.
void Walker::CancelAllMovement(double now) {
    way.clear();
    walk = {};
    look = {};
    wantedHeading = heading;
    SetTrigger("idle", now);
}

// Starts the clip anew even if it is already playing. Only a view of the name is kept, so its text
// must outlive the clip.
void Walker::SetTrigger(std::string_view name, double now) {
    if (IsDead()) return;
    clip = name;
    clipStart = now;
}

void Walker::SetBattleStance(bool ready) {
    if (!IsDead()) battleStance = ready;
}

std::string_view Walker::ShownClip() const {
    // Only the shown name changes. `clip` stays "idle", and that is the name the callbacks get.
    return battleStance && clip == "idle" && model->FindClip("battleStance") ? "battleStance" : clip;
}

WalkerSystem::WalkerSystem(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _known(scene.Need<KnownLand>()),
      _buildings(scene.Need<MatchView>().Read<BuildingModel>()),
      _navigation(scene.Need<MatchView>().Read<Navigation>()),
      _walkers(scene.Need<SceneWorld>().entities),
      _library(scene.Need<VA_AnimationLibrary>()),
      _figures(scene.Get<SceneFigures>().crowd) {
    scene.Need<EventBus>().Listen<ON_CAMERA_SETTLED>(*this, [this] { AddFigures(); });
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

// The middle of the cell's free tiles, or of the cell if none is free.
Vector3 WalkerSystem::PlaceIn(TileIndex cell) const {
    Vector3 sum;
    int free = 0;
    // A cell lies across four tiles: cell {10, 20} touches the tiles 9 and 10 in x, 19 and 20 in
    // y. Leaving out those that are not free moves the point away from walls.
    for (const TileIndex corner : {TileIndex{0, 0}, {-1, 0}, {0, -1}, {-1, -1}}) {
        if (!IsFree(cell + corner)) continue;
        sum += MapAlgorithms::GetTilePositionByTileIndex(cell + corner);
        ++free;
    }
    // The fallback for cell {10, 20} is x 9.5 and z 19.5, which CellAt maps back to the same cell.
    return free > 0 ? sum / float(free) : Vector3{float(cell.x) - 0.5f, 1, float(cell.y) - 0.5f};
}

// Walkers inside a building are hidden, except close to its edges.
bool WalkerSystem::IsSeenAt(Vector3 position) const {
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(position);
    return _grid.IsWalkable(BuildingOn(tile) < 0 ? tile : CellAt(position), NavMap::Labor);
}

// Resets `walk` too, so callers must set the finished call, delay and pace afterwards. Even
// without a path, `way` may already hold the place before the door.
bool WalkerSystem::FindWay(Walker& walker, TileIndex cell) {
    walker.way.clear();
    walker.next = 0;
    walker.walk = {};
    TileIndex last = CellAt(walker.position);
    // A walker inside a building first goes out to the place before the door, and the path is
    // searched from there.
    if (const int left = BuildingOn(MapAlgorithms::GetTileIndexByPosition(walker.position)); left >= 0) {
        walker.way.push_back(PlaceBefore(MapAlgorithms::GetTileIndexById(left)));
        last = CellAt(walker.way.back());
    }
    const NavPath path = _navigation.GetPathFromToInMap(last, cell, NavMap::Labor);
    for (const Vector3d& point : path.points) {
        const TileIndex turn = MapAlgorithms::GetEnemyIndexByPosition(point);
        while (last != turn) {
            // The path's points may lie several cells apart, so the cells between are filled in,
            // diagonal steps first: from {2, 2} to {5, 4} by {3, 3} and {4, 4}.
            last = last + TileIndex{std::clamp(turn.x - last.x, -1, 1), std::clamp(turn.y - last.y, -1, 1)};
            walker.way.push_back(PlaceIn(last));
        }
    }
    return path.tileCount > 0;
}

void WalkerSystem::WalkTo(Walker& walker, TileIndex tile) {
    FindWay(walker, tile);
    while (!walker.way.empty() && !IsSeenAt(walker.way.back())) walker.way.pop_back();
    // The path ends in the middle of a cell, which is not the middle of the tile, so a free tile
    // gets a last point of its own.
    if (IsFree(tile)) walker.way.push_back(MapAlgorithms::GetTilePositionByTileIndex(tile));
}

bool WalkerSystem::WalkToPosition(Walker& walker, Vector3 position, std::function<void()> finishedCall, float delay) {
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(position);
    // A blocked goal leaves the walker as it is: an earlier walk goes on.
    if (_grid.GetTileWeight(tile, NavMap::Labor, true) == BlockedWeight) {
        if (finishedCall) finishedCall();
        return false;
    }
    // Within one tile no path is needed. The walker steps straight to the position, without the
    // delay, and the call still waits for its arrival.
    if (tile == MapAlgorithms::GetTileIndexByPosition(walker.position)) {
        walker.CancelAllMovement(_clock.Time());
        delay = 0;
    } else if (!FindWay(walker, tile)) {
        // Also clears the point before the door that FindWay may have left in `way`.
        walker.CancelAllMovement(_clock.Time());
        if (finishedCall) finishedCall();
        return true;
    }
    walker.way.push_back(position);
    walker.next = 0;
    walker.walk = {std::move(finishedCall), delay};
    return true;
}

void WalkerSystem::WalkByPath(Walker& walker, std::span<const Vector3> path, int stepCount,
                              std::function<void()> finishedCall, float delay) {
    if (path.size() <= 1) {
        if (finishedCall) finishedCall();
        return;
    }
    // The stretch from the walker to the first point counts as well, or the walk would take longer
    // than `stepCount` tiles.
    float length = Distance(walker.position, path[0]);
    for (size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1], path[i]);
    walker.way.assign(path.begin(), path.end());
    walker.next = 0;
    // A length of 12 with 4 steps gives pace 3, so a walker of speed 1 arrives after 4 seconds.
    // The lower bound of 1 avoids a division by zero.
    walker.walk = {std::move(finishedCall), delay, length / float(std::max(stepCount, 1))};
}

Vector3 WalkerSystem::PlaceBefore(TileIndex building) const {
    const BuildingDao* record = _buildings.GetBuildingDaoByIndex(building);
    const int width = record ? record->config->width : 1;
    // Half the width plus half a tile from the middle, so the place is half a tile in front of the
    // wall: 2 for a width of 3, 1.5 for a width of 2.
    return MiddleOfBuilding(building, width) - Vector3{0, 0, float(width + 1) / 2};
}

void WalkerSystem::EnterBuilding(Walker& walker, TileIndex building, std::function<void()> finishedCall) {
    const Vector3 door = PlaceBefore(building);
    FindWay(walker, CellAt(door));
    walker.way.push_back(door);
    // The last point lies on the building itself, so the next FindWay starts at its door.
    walker.way.push_back({door.x, door.y, float(building.y)});
    walker.walk.finishedCall = std::move(finishedCall);
}

void WalkerSystem::LookAtIndex(Walker& walker, TileIndex tile, std::function<void()> finishedCall) const {
    // The look ends by the clock, not when the heading is reached. A second look replaces the
    // first, whose call is then lost.
    walker.look = {std::move(finishedCall), _clock.Time() + LookSeconds};
    walker.TurnTo(MapAlgorithms::GetTilePositionByTileIndex(tile));
}

// Move comes before Turn, so a new direction is followed in the same frame, and before TellOfClip,
// which then sees the clip that Move has set.
void WalkerSystem::Updated() {
    const float seconds = _clock.DeltaTime();
    _walkers.ForEach([&](Walker& walker) {
        if (walker.IsWalking()) Move(walker, seconds);
        Turn(walker, seconds);
        if (walker.on_ani_play_started || walker.on_ani_play_finished) TellOfClip(walker);
    });
    // The calls may create and destroy entities, so they run after the query.
    for (const auto& finishedCall : std::exchange(_finishedCalls, {})) finishedCall();
}

// The start time of a clip serves as the mark of what was told, so a new trigger makes both calls
// due again without a reset. Of two triggers between updates, only the later clip is told.
void WalkerSystem::TellOfClip(Walker& walker) {
    const auto tell = [&](double& told, const std::function<void(std::string_view)>& callback) {
        if (std::exchange(told, walker.clipStart) == walker.clipStart || !callback) return;
        _finishedCalls.push_back([callback, clip = walker.clip] { callback(clip); });
    };
    tell(walker.startTold, walker.on_ani_play_started);
    const Clip* clip = walker.model->FindClip(walker.clip);
    // A clip that loops, or that the model lacks, has no end to tell.
    if (clip && !clip->loop && _clock.Time() - walker.clipStart >= clip->length)
        tell(walker.endTold, walker.on_ani_play_finished);
}

void WalkerSystem::Turn(Walker& walker, float seconds) {
    if (walker.look.finishedCall && _clock.Time() >= walker.look.end)
        _finishedCalls.push_back(std::exchange(walker.look.finishedCall, {}));
    // Takes the shorter way round: from 350 to 10 the difference is -340, which becomes +20.
    const float turn = std::remainder(walker.wantedHeading - walker.heading, 360.0f);
    walker.heading += std::clamp(turn, -DegreesPerSecond * seconds, DegreesPerSecond * seconds);
}

void WalkerSystem::Move(Walker& walker, float seconds) {
    // The delay may end within a frame, and the rest is walked: with 0.03 s left in a frame of 0.1
    // s, the walker moves for 0.07 s.
    const float waited = std::min(walker.walk.delay, seconds);
    walker.walk.delay -= waited;
    if (walker.walk.delay > 0) return;
    // Triggering in every frame would restart the clip each time.
    if (walker.clip != "walk") walker.SetTrigger("walk", _clock.Time());
    float left = walker.speed * walker.walk.pace * (seconds - waited);
    // One frame can pass several points: with 1.5 left and the next point 1 away, 0.5 goes into
    // the stretch after it.
    while (walker.IsWalking()) {
        const Vector3 way = walker.way[walker.next] - walker.position;
        const float distance = Length(way);
        if (distance > left) {
            walker.wantedHeading = HeadingTo(way);
            walker.position += way * (left / distance);
            break;
        }
        left -= distance;
        walker.position = walker.way[walker.next++];
    }
    // Overrides the heading along the way that the loop has just set.
    if (walker.look_at_target) walker.TurnTo(walker.look_at_target->Position());
    // Measured in a straight line, so a bent way can end early where it passes near its last
    // point.
    const bool isNearEnough = Distance(walker.position, walker.way.back()) < walker.walk_stop_distance;
    if (isNearEnough || !walker.IsWalking()) Arrive(walker);
}

void WalkerSystem::Arrive(Walker& walker) {
    walker.next = walker.way.size();
    walker.SetTrigger("idle", _clock.Time());
    // Resets delay and pace along with the call, so they do not carry over to the next walk.
    if (auto finishedCall = std::exchange(walker.walk, {}).finishedCall)
        _finishedCalls.push_back(std::move(finishedCall));
}

void WalkerSystem::AddFigures() {
    _walkers.ForEach([this](const Walker& walker) {
        if (walker.bookId < 0 || !_figures.Sees(walker.position)) return;
        if (_known.Hides(walker.position) || !IsSeenAt(walker.position)) return;
        const Clip* clip = walker.model->FindClip(walker.ShownClip());
        // A negative index, for a clip that the book lacks, becomes the first animation.
        const int index = std::max(0, _library.Books()[walker.bookId].FindAnimation(walker.ShownClip()));
        VA_AnimatorComponent animator = {.bookId = walker.bookId, .animationIndex = index, .loop = !clip || clip->loop};
        animator.Play(_library, float(_clock.Time() - walker.clipStart));
        const Quaternion turn = Quaternion::FromEuler({0, walker.heading, 0});
        _figures.Add(Matrix4::Placed(walker.position, turn), animator, {}, walker.position.y);
    });
}

void WalkerSystem::Draw(DrawList& list) {
    _crowd.Clear();
    _walkers.ForEach([this](const Walker& walker) {
        if (walker.bookId >= 0 || _known.Hides(walker.position) || !IsSeenAt(walker.position)) return;
        const Quaternion turn = Quaternion::FromEuler({0, walker.heading, 0});
        _crowd.Add(*walker.model, Matrix4::Placed(walker.position, turn), walker.ShownClip(),
                   _clock.Time() - walker.clipStart);
    });
    _crowd.Draw(list, _material);
}
