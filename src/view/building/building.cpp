#include "view/building/building.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/model/models.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_model.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "sim/units/soldier_controller.h"
#include "view/building/object_animation.h"
#include "view/effects/particle_system_manager.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/units/idle_labor.h"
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
      _clock(scene.Need<FrameClock>()),
      _tile(record.index),
      _width(std::clamp(record.config->width, 1, MaxWidth)),
      _middle(MiddleOfBuilding(record.index, record.config->width)),
      _belongsToSelf(scene.Need<MatchView>().Read<MatchSetup>().IsSelf(record.player_id)),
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
    const auto& match = _scene.Need<MatchView>();
    const WallPiece wall =
        isWall ? FindWallPiece(match.Read<BuildingModel>(), match.Read<MapGrid>(), _tile) : WallPiece();
    const bool isFinal = IsTowerAtLastLevel(record);
    if (_config == record.config && _wall == wall && _isFinal == isFinal) return;

    if (_config && _config != record.config) {  // The next level chooses its workers and fields anew.
        SetOpen(false, record);
        _station.reset();
        _farmland.reset();
        OnClick();
    }
    _config = record.config;
    _wall = wall;
    _isFinal = isFinal;
    ChooseModel(_config->key + (isWall ? fmt::format("_{}", wall.piece) : isFinal ? "_final" : ""));

    // It keeps a little distance from its neighbours, but walls join.
    const float scale = isWall ? 1 : (float(_width) - 0.3f) / float(_width);
    const Quaternion turn = Quaternion::FromEuler({0, 90 * float(wall.quarterTurns), 0});
    _place = Matrix4::Placed(_middle, turn, {scale, scale, scale});
}

bool Building::IsTowerAtLastLevel(const BuildingDao& record) const {
    if (record.config->building_type != BuildingTypeType::ATTACK) return false;
    const auto& soldiers = _scene.Need<MatchView>().Read<SoldierController>();
    const DefenceTowerDao* tower = soldiers.GetDefenceTowerDaoByKey(record.config->key, record.player_id);
    return tower && tower->IsMaxLevel();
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
        _site->Grow(float(_scene.Need<MatchView>().Read<BuildingController>().GetWorkProgress(record)), now, _wasThere);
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
    _scene.Need<IdleLaborSystem>().SetPresent(_tile, open && _model->FindSpot(IdleLaborSystem::Figure));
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
        const auto& navigation = _scene.Need<MatchView>().Read<Navigation>();
        labor.ShowWorkerByIndex(LaborSystem::Builder, _tile,
                                navigation.GetOutlineWalkableIndexedByIndex(_tile, _width, NavMap::Labor));
    } else {
        labor.HideWorkerByIndex(_tile, LaborSystem::Builder);
    }
}

void Building::OnRemoved() const {
    PlayEffect("building_removed");
    _scene.Need<LaborSystem>().HideWorkerByIndex(_tile);
    _scene.Need<IdleLaborSystem>().SetPresent(_tile, false);
}

void Building::GiveOffSmoke(bool isSite) {
    if (Now() < _smoked + SmokeInterval || (!isSite && _sources.empty())) return;
    _smoked = Now();
    auto& effects = _scene.Need<ParticleSystemManager>();
    if (isSite) return effects.AddPlayParticleCommand(_tile, "building_progress", PlaceOfEffects());
    const auto& [effect, position] = _sources[_nextSource++ % _sources.size()];
    effects.AddPlayParticleCommand(_tile, effect, Matrix4::Placed(_place.Point(position)));
}

Matrix4 Building::PlaceOfEffects() const { return Matrix4::Placed(_middle, {}, Vector3{1, 1, 1} * float(_width)); }

void Building::PlayEffect(std::string_view key) const {
    _scene.Need<ParticleSystemManager>().AddPlayParticleCommand(key, EffectGuns, PlaceOfEffects());
}

Box Building::Collider() const {
    constexpr float LeastHeight = 0.5f;  // Of a site or a ruin.
    const float height = _stands ? _place.Direction({0, _model->extent.high.y, 0}).y : LeastHeight;
    const float width = _place.Direction({0, float(_width), 0}).y;
    return {_middle + Vector3{0, height / 2, 0}, {}, {width, height, width}};
}

void Building::OnClick() { _touched = _clock.UnscaledTime(); }

void Building::OnSelection() const {
    const CameraFocusOnPositionArg focus = {.Position = _middle, .Animate = true};
    _scene.Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}

void Building::EnterCrazyMode() {
    _crazyMode = true;
    auto& match = _scene.Need<MatchView>();
    const std::string key = fmt::format("{}CRAZY_MODE_START_TIME", MapAlgorithms::GetTileIdByIndex(_tile));
    match.Notes().SetIntegerByKey(key, int(std::ceil(float(match.Read<GameTimer>().CurrentTime()))));
}

void Building::Draw(ModelCrowd& crowd) const {
    const double now = Now();
    if (_site) _site->Draw(crowd, now);
    if (!_stands) {
        if (_isDamaged) crowd.Add(_ruin, _place);
        return;
    }
    const double moment = now + double(_tile.x + _tile.y);  // So that neighbours do not move as one.
    const double sinceRisen = now - _risen, sinceTouched = _clock.UnscaledTime() - _touched;
    if (std::min(sinceRisen, sinceTouched) > MovementDuration) return crowd.Add(*_model, _place, _clip, moment);
    const Vector3 position = {0, ObjectAnimation::Rise(sinceRisen, _model->extent.high.y), 0};
    const Vector3 scale = ObjectAnimation::ClickResponse(sinceTouched, _width);
    crowd.Add(*_model, _place * Matrix4::Placed(position, {}, scale), _clip, moment);
}

void Building::DrawFields(ModelCrowd& crowd) const {
    if (_farmland && _isOpen) _farmland->Draw(crowd);
}
