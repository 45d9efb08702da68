#pragma once

#include <map>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "sim/core/soldier_cell.h"

class FrameClock;
class MatchView;
struct Model;

// The attack range of a group of soldiers, as a circle on the ground.
struct SoldierReach {
    Vector3 middle;
    float radius = 0;
};

// Marks on the ground where soldiers are going: scene.Need<SoldierTargetEffectSystem>().
class SoldierTargetEffectSystem : public Component {
public:
    explicit SoldierTargetEffectSystem(Scope& scene);

    // Marks where a soldier is going. Does nothing if the soldier already has a mark.
    void SpawnTargetEffectBySoldierId(int soldierId, int width, Color teamColor);
    void RemoveTargetEffectBySoldierId(int soldierId) { _markers.erase(soldierId); }

    // Shows a placeholder for each soldier; each list has one entry per soldier.
    // Removes earlier placeholders that have one of these widths.
    void ShowMovingPlaceHolderEffectByIndexList(std::span<const SoldierCell> cells, std::span<const int> widths,
                                                std::span<const Color> colors);
    void ShowReach(std::span<const SoldierReach> groups);  // Draws a ring for each group. Removes earlier rings.
    void HideAllMovingPlaceHolderEffect();

private:
    struct Mark {
        std::optional<SoldierCell> cell;  // Empty while the mark is hidden.
        int width = 1;
        Color color;
    };

    void Started() override;
    void Updated() override;

    void MarkNewSoldiers();
    std::optional<SoldierCell> CellAheadOf(int soldierId) const;
    void Draw(DrawList& list, const Model& model, const Mark& mark) const;

    const FrameClock& _clock;
    const MatchView& _match;
    const Model &_markerModel, &_placeHolderModel;
    Material _material{"flat", Blend::Mixed};

    std::map<int, Mark> _markers;  // By soldier id.
    std::vector<Mark> _placeHolders;
    std::vector<Ref<Object>> _rings;  // Hidden rings are kept for the next drag.
    int _firstNewSoldierId = 0;
    Beat _updates;
};
