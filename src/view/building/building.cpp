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

}  // namespace

Building::Building(Scope& scene, const BuildingDao& record, bool wasThere)
    : _scene(scene),
      _tile(record.index),
      _width(std::clamp(record.config->width, 1, MaxWidth)),
      _middle(MiddleOfBuilding(record.index, record.config->width)),
      _wasThere(wasThere),
      _ruin(scene.Need<Models>().Get(fmt::format("building_damaged_x{}", _width))) {
    Follow(record);
    _wasThere = false;
}

void Building::Follow(const BuildingDao& record) {
    FollowLevel(record);
    FollowWork(record);
    FollowState(record);
    _clip = record.working && _model->FindClip("work") ? "work" : "idle";
    if (record.HasWorker() || (record.working && _stands)) GiveOffSmoke(record.HasWorker());
}

void Building::FollowLevel(const BuildingDao& record) {
    const bool isWall = record.config->building_type == BuildingTypeType::WALL;
    const auto& match = _scene.Need<Match>();
    const WallPiece wall =
        isWall ? FindWallPiece(match.Need<BuildingModel>(), match.Need<MapGrid>(), _tile) : WallPiece();
    if (_config == record.config && _wall == wall) return;

    if (_config && _config != record.config) {  // The next level chooses its workers and fields anew.
        SetOpen(false, record);
        _station.reset();
        _farmland.reset();
        _touched = Now();
    }
    _config = record.config;
    _wall = wall;
    ChooseModel(isWall ? fmt::format("{}_{}", _config->key, wall.piece) : _config->key);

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
    if (record.HasWorker())
        _site->Grow(float(_scene.Need<Match>().Need<BuildingController>().GetWorkProgress(record)), now, _wasThere);
    if (!isSite && _site) {
        _site->TakeDown(now);
        if (_site->IsGone(now)) _site.reset();
    }
    SetBuilder(record.HasWorker() && _config->build_duration > MinBuilderDuration);
}

void Building::FollowState(const BuildingDao& record) {
    const bool isNew = record.building_state == NOT_BUILDING || record.building_state == BUILDING;
    const bool isOpen = !record.damaged && !isNew;
    const bool isFinished = isOpen && record.building_state == BUILD_FINISHED;
    const bool stands = isOpen || (record.HasWorker() && _site->IsScaffoldFull());  // Then it rises out of that.
    if (!_wasThere) {
        if (stands && !_stands) _risen = Now();
        if (isFinished && !_isFinished) PlayEffect("building_complete");
        if (record.damaged && !_isDamaged) PlayEffect("building_collapsed");
    }
    _stands = stands;
    _isFinished = isFinished;
    _isDamaged = record.damaged;
    SetOpen(isOpen, record);
}

void Building::SetOpen(bool open, const BuildingDao& record) {
    if (_isOpen == open) return;
    _isOpen = open;
    if (!_station) {
        _station = FindWorkerStation(_scene, record);
        if (record.config->building_type == BuildingTypeType::FARM) _farmland.emplace(_scene, record);
    }
    if (_station->tiles.empty()) return;
    auto& labor = _scene.Need<LaborSystem>();
    if (open) {
        labor.ShowWorkerByIndex(_station->figure, _tile, _station->tiles);
    } else {
        labor.HideWorkerByIndex(_tile, _station->figure);
    }
}

void Building::SetBuilder(bool wanted) {
    if (_hasBuilder == wanted) return;
    _hasBuilder = wanted;
    auto& labor = _scene.Need<LaborSystem>();
    if (wanted) {
        const auto& navigation = _scene.Need<Match>().Need<Navigation>();
        labor.ShowWorkerByIndex(LaborSystem::Builder, _tile,
                                navigation.GetOutlineWalkableIndexedByIndex(_tile, _width, NavMap::Labor));
    } else {
        labor.HideWorkerByIndex(_tile, LaborSystem::Builder);
    }
}

void Building::OnRemoved() const {
    PlayEffect("building_removed");
    _scene.Need<LaborSystem>().HideWorkerByIndex(_tile);
}

void Building::GiveOffSmoke(bool isSite) {
    if (Now() < _smoked + SmokeInterval || (!isSite && _sources.empty())) return;
    _smoked = Now();
    auto& effects = _scene.Need<ParticleSystemManager>();
    if (isSite) return effects.AddPlayParticleCommand(_tile, "building_progress", PlaceOfEffects());
    const auto& [effect, position] = _sources[_nextSource++ % _sources.size()];
    effects.AddPlayParticleCommand(_tile, effect, Matrix4::Placed(_place.Point(position)));
}

// The wider the building, the more dust, though not in proportion.
Matrix4 Building::PlaceOfEffects() const {
    const float size = 1 + float(_width) / 2;
    return Matrix4::Placed(_middle, {}, {size, size, size});
}

void Building::PlayEffect(std::string_view key) const {
    _scene.Need<ParticleSystemManager>().AddPlayParticleCommand(key, EffectGuns, PlaceOfEffects());
}

void Building::Respond() { _touched = Now(); }

double Building::Now() const { return _scene.Need<FrameClock>().Time(); }

void Building::Draw(ModelCrowd& crowd, double now) const {
    if (_site) _site->Draw(crowd, now);
    if (!_stands) {
        if (_isDamaged) crowd.Add(_ruin, _place);
        return;
    }
    const double moment = now + double(_tile.x + _tile.y);  // So that neighbours do not move as one.
    if (now > std::max(_risen, _touched) + MovementDuration) return crowd.Add(*_model, _place, _clip, moment);
    const Vector3 position = {0, ObjectAnimation::Rise(now - _risen, _model->extent.high.y), 0};
    const Vector3 scale = ObjectAnimation::ClickResponse(now - _touched, _width);
    crowd.Add(*_model, _place * Matrix4::Placed(position, {}, scale), _clip, moment);
}

void Building::DrawFields(ModelCrowd& crowd) const {
    if (_farmland && _isOpen) _farmland->Draw(crowd);
}
