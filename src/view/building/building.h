#pragma once

#include <optional>

#include "view/building/building_crew.h"
#include "view/building/building_effects.h"
#include "view/building/building_shape.h"
#include "view/building/building_site.h"
#include "view/building/crazy_mode.h"
#include "view/building/farmland.h"
#include "view/building/turret.h"
#include "view/objects/scene_object.h"

class LampMap;
struct BuildingDiscolorInfo;
struct HurtEffectEditor;

// One building on the screen, with its construction site and its people.
class Building final : public SceneObject {
public:
    // Shows the building as in its record, without effects.
    Building(Scope& scene, const BuildingDao& record);

    void OnAdded();                          // Plays the effects of a new building.
    void Follow(const BuildingDao& record);  // Call this several times a second.
    void OnRemoved();

    TileIndex Tile() const { return _tile; }
    int GetBuildingWidth() const override { return _shape.Width(); }
    Box Collider() const override;  // A box on the building's tiles. Only 0.5 high while the model is hidden.
    void OnClick() override { PlayAnimationClipByKey("click_response_building", true); }

    // Tints the building until ExitDiscolor. Does nothing while construction or rebuilding is waiting or under way.
    void DoDiscolor(const BuildingDiscolorInfo& discolor);
    void PulseTint();  // Call this in every frame.
    void ExitDiscolor() { _overlay.reset(); }
    bool DoingDiscolor() const { return _overlay.has_value(); }
    bool IsAbleToPlayAnimation() const override { return !DoingDiscolor(); }

    void EnterCrazyMode() { _crazyMode.Enter(); }
    bool IsInCrazyMode() const { return _crazyMode.IsOn(); }

    void FollowLauncher();                // Aims a tower at its enemy. Call this in every frame.
    std::optional<Vector3> FindMuzzle();  // Empty if the building is no tower or has no muzzle.

    void Draw(ObjectCrowd& crowd) const override;
    void DrawFields(ObjectCrowd& crowd) const;

private:
    // What is visible of the building itself, without its site.
    enum class Phase {
        Planned,
        Ruin,
        Rising,  // The building grows out of its full scaffold, shortly before the work ends.
        Open,
    };

    void TakeShape(const BuildingShape& shape);
    void FollowWork(const BuildingDao& record);
    void CloseSite();
    Phase PhaseOf(const BuildingDao& record) const;
    void Enter(Phase phase, const BuildingDao& record);
    void MarkChangeTo(Phase phase);
    void PlayWorkClip(bool working);

    const FrameClock& _clock;
    Models& _models;
    const BuildingController& _work;
    const BuildingShapes& _shapes;
    ClosingSites& _closingSites;
    LampMap& _lamps;
    const HurtEffectEditor& _looks;

    const TileIndex _tile;
    BuildingShape _shape;
    const Model& _ruin;

    // The values that were shown last.
    BuildingStateType _state = BuildingStateType::BUILD_FINISHED;
    Phase _phase = Phase::Planned;
    bool _isWorking = false;
    Color _discolor;

    std::optional<BuildingSite> _site;
    std::optional<Farmland> _farmland;
    std::optional<Turret> _turret;
    BuildingCrew _crew;
    BuildingEffects _effects;
    CrazyMode _crazyMode;
};
