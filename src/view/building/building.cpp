#include "view/building/building.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/model/models.h"
#include "engine/time/frame_clock.h"
#include "sim/building/building_controller.h"
#include "sim/match/match.h"
#include "view/building/object_animation.h"
#include "view/effects/particle_system_manager.h"
#include "view/units/labor.h"

using enum BuildingStateType;

namespace {

constexpr int MaxWidth = 6;             // Of rails and ruins.
constexpr double MovementDuration = 1;  // The longest of those that a building makes.
constexpr int MinBuilderDuration = 5;   // Seconds; for less nobody comes.
constexpr double SmokeInterval = 0.5;
constexpr int EffectGuns = 10;

Vector3 MiddleOf(const BuildingDao& record) {
    const float aside = record.config->width % 2 == 0 ? 0.5f : 0;
    return MapAlgorithms::GetTilePositionByTileIndex(record.index) + Vector3{aside, 0, aside};
}

}  // namespace

Building::Building(Scope& scene, const BuildingDao& record, bool wasThere)
    : _scene(scene),
      _tile(record.index),
      _width(std::clamp(record.config->width, 1, MaxWidth)),
      _middle(MiddleOf(record)),
      _wasThere(wasThere),
      _ruin(scene.Need<Models>().Get(fmt::format("building_damaged_x{}", _width))) {
    Follow(record);
    _wasThere = false;
}

void Building::Follow(const BuildingDao& record) {
    FollowLevel(record);
    FollowWork(record);
    FollowHealth(record);
    FollowWorkers(record);
    if (_working && _stands) GiveOffSmoke();
}

void Building::FollowLevel(const BuildingDao& record) {
    const bool isWall = record.config->building_type == BuildingTypeType::WALL;
    const auto& match = _scene.Need<Match>();
    const WallPiece wall =
        isWall ? FindWallPiece(match.Need<BuildingModel>(), match.Need<MapGrid>(), _tile) : WallPiece();
    if (_config == record.config && _wall == wall) return;

    const std::string& key = record.config->key;
    if (_config && _config != record.config) _touched = Now();
    _config = record.config;
    _wall = wall;
    ChooseModel(isWall ? fmt::format("{}_{}", key, wall.piece) : key);

    // It keeps a little distance from its neighbours, but walls join.
    const float scale = isWall ? 1 : (float(_width) - 0.3f) / float(_width);
    const Quaternion turn = Quaternion::FromEuler({0, 90 * float(wall.quarterTurns), 0});
    _place = Matrix4::Placed(_middle, turn, {scale, scale, scale});
}

void Building::ChooseModel(const std::string& name) {
    _model = &_scene.Need<Models>().Get(name);
    _sources.clear();
    const std::vector<Matrix4> parts = ModelPose(*_model).Places();
    for (const Model::Spot& spot : _model->spots) {
        if (ParticleEffects().contains(spot.name))
            _sources.push_back({spot.name, parts[size_t(spot.part)].Point(spot.position)});
    }
}

void Building::FollowWork(const BuildingDao& record) {
    const double now = Now();
    const bool isSite = record.building_state != BUILD_FINISHED;
    if (isSite && (!_site || _site->IsTakenDown()))
        _site.emplace(_scene.Need<Models>(), _middle, _width, _place.Direction({0, _model->extent.high.y, 0}).y);
    if (record.HasWorker()) {
        const Fix progress = _scene.Need<Match>().Need<BuildingController>().GetWorkProgress(record);
        _site->Grow(float(progress), now, _wasThere);
        PlayAgain("building_progress", Matrix4::Placed(_middle, {}, Vector3{1, 1, 1} * float(_width)));
    }
    if (!isSite && _site) {
        _site->TakeDown(now);
        if (_site->IsGone(now)) _site.reset();
    }
    _working = record.working;
    _clip = _working && _model->FindClip("work") ? "work" : "idle";
}

void Building::FollowHealth(const BuildingDao& record) {
    const bool isNew = record.building_state == NOT_BUILDING || record.building_state == BUILDING;
    const bool isWhole = !record.damaged && !isNew;
    const bool isReady = record.HasWorker() && _site->IsScaffoldFull();  // Then it rises out of the scaffold.
    const bool isFinished = isWhole && record.building_state == BUILD_FINISHED;
    if (!_wasThere) {
        if ((isWhole || isReady) && !_stands) _risen = Now();
        if (isFinished && !_finished) PlayEffect("building_complete");
        if (record.damaged && !_damaged) PlayEffect("building_collapsed");
    }
    _stands = isWhole || isReady;
    _finished = isFinished;
    _damaged = record.damaged;
}

void Building::FollowWorkers(const BuildingDao& record) {
    auto& labor = _scene.Need<LaborSystem>();
    const bool isBuilt = record.HasWorker() && record.config->build_duration > MinBuilderDuration;
    if (isBuilt != _hasBuilder) {
        _hasBuilder = isBuilt;
        const auto& navigation = _scene.Need<Match>().Need<Navigation>();
        if (isBuilt) {
            labor.ShowWorkerByIndex(LaborSystem::Builder, _tile,
                                    navigation.GetOutlineWalkableIndexedByIndex(_tile, _width, NavMap::Labor));
        } else {
            labor.HideWorkerByIndex(_tile, LaborSystem::Builder);
        }
    }

    const bool isOpen = _stands && !record.damaged && record.building_state != BUILDING;
    if (isOpen == _isOpen) return;
    _isOpen = isOpen;
    if (isOpen && !_station) {
        _station = FindWorkerStation(_scene, record);
        if (record.config->building_type == BuildingTypeType::FARM) _farmland.emplace(_scene, record);
    }
    if (isOpen) {
        labor.ShowWorkerByIndex(_station->figure, _tile, _station->tiles);
    } else {
        labor.HideWorkerByIndex(_tile, _station->figure);
    }
}

void Building::OnRemoved() const {
    PlayEffect("building_removed");
    _scene.Need<LaborSystem>().HideWorkerByIndex(_tile);
}

// From one source after the other.
void Building::GiveOffSmoke() {
    if (_sources.empty()) return;
    const auto& [effect, position] = _sources[_nextSource++ % _sources.size()];
    PlayAgain(effect, Matrix4::Placed(_place.Point(position)));
}

void Building::PlayAgain(std::string_view effect, const Matrix4& place) {
    if (Now() < _lastPlayed + SmokeInterval) return;
    _lastPlayed = Now();
    _scene.Need<ParticleSystemManager>().AddPlayParticleCommand(_tile, effect, place);
}

void Building::PlayEffect(std::string_view key) const {
    const float size = 1 + float(_width) / 2;
    _scene.Need<ParticleSystemManager>().AddPlayParticleCommand(key, EffectGuns,
                                                                Matrix4::Placed(_middle, {}, {size, size, size}));
}

void Building::Respond() { _touched = Now(); }

double Building::Now() const { return _scene.Need<FrameClock>().Time(); }

void Building::Draw(ModelCrowd& crowd, double now) const {
    if (_site) _site->Draw(crowd, now);
    if (_farmland && _isOpen) _farmland->Draw(crowd);
    if (!_stands) {
        if (_damaged) crowd.Add(_ruin, _place);
        return;
    }
    const double moment = now + double(_tile.x + _tile.y);  // So that neighbours do not move as one.
    if (now > std::max(_risen, _touched) + MovementDuration) return crowd.Add(*_model, _place, _clip, moment);
    const Vector3 position = {0, ObjectAnimation::Rise(now - _risen, _model->extent.high.y), 0};
    const Vector3 scale = ObjectAnimation::ClickResponse(now - _touched, _width);
    crowd.Add(*_model, _place * Matrix4::Placed(position, {}, scale), _clip, moment);
}
