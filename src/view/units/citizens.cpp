#include "view/units/citizens.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/scene_world.h"
#include "engine/model/animation_library.h"
#include "engine/model/models.h"
#include "sim/match/match_view.h"
#include "view/map/land_events.h"
#include "view/units/people_events.h"

namespace {

constexpr int BaseCitizenCount = 1;
constexpr float PopulationFactor = 0.2f;
constexpr int MaxCitizenCount = 30;
constexpr int ModelCount = 5;

constexpr float EnterBuildingRate = 0.6f;
constexpr float RandomWalkableBuildingRate = 0.7f;
constexpr double CountInterval = 1;

}  // namespace

int CalculateCitizenCount(int population) {
    return std::min(MaxCitizenCount, BaseCitizenCount + int(PopulationFactor * float(population)));
}

CitizenSystem::CitizenSystem(Scope& scene)
    : _buildings(scene.Need<MatchView>().Read<BuildingModel>()),
      _events(scene.Need<EventBus>()),
      _models(scene.Need<Models>()),
      _library(scene.Need<VA_AnimationLibrary>()),
      _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _walking(scene.Need<WalkerSystem>()),
      _places(scene.Get<TownPlaces>()),
      _citizens(_world) {}

void CitizenSystem::Updated() {
    if (_counts.IsDue(_clock.Time(), CountInterval)) FollowPopulation();
    const bool isNight = _events.Ask<GRAB_IS_NIGHT>().Value;
    _citizens.ForEach([&](const Entity entity, Walker& walker, Citizen& citizen) {
        if (walker.IsWalking()) return;
        if (citizen.leaves) {
            _world.DestroyLater(entity);
        } else if (citizen.state != CitizenState::STAY) {
            Arrive(citizen);
        } else if (_clock.Time() > citizen.stayEnd && !(isNight && citizen.isInside)) {
            ChooseTarget(walker, citizen, isNight);
        }
    });
}

void CitizenSystem::Arrive(Citizen& citizen) {
    citizen.isInside = citizen.state == CitizenState::MOVE_TO_BUILDING;
    if (citizen.isInside) {
        const BuildingInteractedArg entered{citizen.target};
        _events.Dispatch<ON_BUILDING_INTERACTED>(entered);
    }
    citizen.state = CitizenState::STAY;
    citizen.stayEnd = _clock.Time() + _places.random.Int(1, 10);
}

void CitizenSystem::ChooseTarget(Walker& walker, Citizen& citizen, bool isNight) {
    const bool wantsIn = isNight || _places.random.Float(0, 1) < EnterBuildingRate;
    if (const BuildingDao* building = wantsIn ? _places.RandomBuilding(true) : nullptr) {
        citizen.state = CitizenState::MOVE_TO_BUILDING;
        citizen.target = building->index;
        _walking.EnterBuilding(walker, building->index);
    } else {
        citizen.state = CitizenState::MOVE_TO_TARGET;
        citizen.target = _places.RandomTileNearABuilding(_places.random.Float(0, 1) < RandomWalkableBuildingRate);
        _walking.WalkTo(walker, citizen.target);
    }
}

// Includes the population of damaged houses and of houses under construction.
int CitizenSystem::Population() const {
    int population = 0;
    for (const auto& building : _buildings.GetBuildingList()) {
        if (building->config->building_type != BuildingTypeType::LIVING) continue;
        for (const ResourceKeyPair& gift : building->config->res_config.resource_add_list) {
            if (gift.key == "population") population += gift.count;
        }
    }
    return population;
}

void CitizenSystem::FollowPopulation() {
    int missing = CalculateCitizenCount(Population());
    _citizens.ForEach([&](const Entity, Walker&, Citizen& citizen) { missing -= !citizen.leaves; });
    _citizens.ForEach([&](const Entity, Walker& walker, Citizen& citizen) {
        const bool turnsBack = missing > 0 && citizen.leaves, goes = missing < 0 && !citizen.leaves;
        if (!turnsBack && !goes) return;
        missing += goes ? 1 : -1;
        citizen.leaves = goes;
        ChooseTarget(walker, citizen, true);
    });
    while (missing-- > 0 && AddCitizen()) {
    }
}

bool CitizenSystem::AddCitizen() {
    const BuildingDao* home = _places.RandomBuilding(true);
    if (!home) return false;
    const std::string model = fmt::format("citizen_{}", _born++ % ModelCount);
    const float speed = _places.random.Float(0.8f, 1.1f);
    const Vector3 position = MapAlgorithms::GetTilePositionByTileIndex(home->index);
    _world.Create(
        Walker{.model = &_models.Get(model), .bookId = _library.FindBook(model), .position = position, .speed = speed},
        Citizen());
    return true;
}
