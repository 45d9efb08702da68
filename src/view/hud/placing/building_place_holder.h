#pragma once

#include <span>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "sim/building/building_production_buffs.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/placing/ground_tiles.h"
#include "view/objects/object_crowd.h"

class MatchView;

// The preview of a building that the player places.
class BuildingPlaceHolder : public Component {
public:
    const BuildingConfig* config = nullptr;
    TileIndex Index() const { return _index; }
    void MoveTo(TileIndex index);

    // Takes the widths of the building, of the land that it uses, and of its buffs' reach.
    void InitByWidth(int innerWidth, int outerWidth, Fix buffWidth, bool showConfirm);

    // Call this before the buttons disappear unexpectedly. It blocks taps at their places for a moment.
    void ShieldButtons() const;

    void SetInnerEnabled(bool enabled) { _innerTiles.PaintAll(enabled ? inner_enable_color : inner_disable_color); }
    void SetOuterEnabled() { _outerTiles.PaintAll(outer_enable_color); }
    // `tile` is relative to the building's middle. Tiles that the preview does not cover are ignored.
    void SetTileEnabledByIndex(TileIndex tile, bool enabled);
    void SetInnerTileColor(TileIndex tile, Color color);
    void SetOuterEnabledByIndex(TileIndex tile, bool enabled) {
        SetOuterEffectByIndex(tile, enabled ? outer_enable_color : outer_disable_color);
    }
    void SetOuterEffectByIndex(TileIndex tile, Color color);

    BuildingHeadHolder& Head();
    void SetCanBuildState(bool canBuild);

    // Draws a line from each building that would change the new building's production.
    void DrawDisasterLine(std::span<const ProductionInfluence> influences);

    Color inner_enable_color = {0.9f, 0.9f, 0.9f}, inner_disable_color = {1, 0, 0};
    Color outer_enable_color = {1, 0, 0}, outer_disable_color = {1, 0, 0}, outer_effect_color = {1, 0, 0};
    Color lineColor, positiveColor, negativeColor;
    RECORD(BuildingPlaceHolder, inner_enable_color, inner_disable_color, outer_enable_color, outer_disable_color,
           outer_effect_color, lineColor, positiveColor, negativeColor)

private:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    void AddConfirmViews();
    void ShowRange(Vector3 middle);
    void Draw(DrawList& list);
    void DrawShadow(DrawList& list);

    MatchView* _match = nullptr;
    TileIndex _index;
    bool _canBuild = true;  // False tints the building red.
    GroundTiles _innerTiles, _outerTiles;
    Mesh _lines, _buffReach, _influences;
    Material _lineMaterial{"line", Blend::Mixed}, _influenceMaterial{"line", Blend::Mixed};
    ObjectCrowd _shadow{false};
    Ref<Object> _staticConfirmView;
    Ref<BuildingHeadHolder> _head;
};
