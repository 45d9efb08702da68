#pragma once

#include "engine/time/beat.h"
#include "view/units/town_places.h"
#include "view/units/walker.h"

class Models;

int CalculateCitizenCount(int population);

// The citizens: they stroll from building to building, and spend the night in one.
class CitizenSystem : public System {
public:
    explicit CitizenSystem(Scope& scene);

private:
    enum class CitizenState { STAY, MOVE_TO_TARGET, MOVE_TO_BUILDING };
    struct Citizen {
        CitizenState state = CitizenState::STAY;
        bool isInside = false;  // The last walk ended in a building.
        bool leaves = false;    // Disappears for good at the end of the walk.
        TileIndex target;
        double stayEnd = 0;
    };

    void Updated() override;
    int Population() const;
    void FollowPopulation();
    bool AddCitizen();  // False if it finds no building that he can come from.
    void ChooseTarget(Walker& walker, Citizen& citizen, bool isNight);
    void Arrive(Citizen& citizen);

    const BuildingModel& _buildings;
    const EventBus& _events;
    Models& _models;
    const VA_AnimationLibrary& _library;
    World& _world;
    const FrameClock& _clock;
    WalkerSystem& _walking;
    TownPlaces& _places;
    Query<const Entity, Walker, Citizen> _citizens;
    int _born = 0;
    Beat _counts;
};
