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

// One level of one building on the screen, from its placing to its upgrade or removal. It follows the match's record
// and tells its parts what to show: the site, the crew, the effects, the fields.
class Building final : public SceneObject {
public:
    // As the record has it, without effects.
    Building(Scope& scene, const BuildingDao& record);

    void OnAdded();                          // With the effects of a new building.
    void Follow(const BuildingDao& record);  // Ten times a second.
    void OnRemoved();

    TileIndex Tile() const { return _tile; }
    int GetBuildingWidth() const override { return _shape.Width(); }
    Box Collider() const override;  // Around what is seen of it.
    void OnClick() override { PlayAnimationClipByKey("click_response_building", true); }

    // A site takes no tint. While it has one, it stands still.
    void DoDiscolor(const BuildingDiscolorInfo& discolor);
    void PulseTint();  // In every frame.
    void ExitDiscolor() { _overlay.reset(); }
    bool DoingDiscolor() const { return _overlay.has_value(); }
    bool IsAbleToPlayAnimation() const override { return !DoingDiscolor(); }

    void EnterCrazyMode() { _crazyMode.Enter(); }
    bool IsInCrazyMode() const { return _crazyMode.IsOn(); }

    // For a tower; others have no muzzle.
    void FollowLauncher();  // In every frame.
    std::optional<Vector3> FindMuzzle();

    void Draw(ObjectCrowd& crowd) const override;
    void DrawFields(ObjectCrowd& crowd) const;

private:
    // What is seen of the building itself. A site may surround it in each.
    enum class Phase {
        Planned,
        Ruin,
        Rising,  // Out of a full scaffold, shortly before the work ends.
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

    // As they are shown.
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
