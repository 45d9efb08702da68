#pragma once

#include <array>

#include "engine/draw/draw_list.h"
#include "view/map/known_land.h"
#include "view/map/land_materials.h"
#include "view/map/map_blocks.h"
#include "view/units/walker.h"

class Models;
struct Camera;

// Grass and flowers on open land: the better the ground, the more of them.
class GrassSystem : public Owner {
public:
    explicit GrassSystem(Scope& scene);

    bool isOn = true;  // Set by the player's settings.

    // These change one kind of grass. An unknown kind is ignored.
    void SetPerClusterCount(int kind, int count);  // How many plants stand on a tile.
    void SetGrassWindEffectOnOff(int kind, bool on) { Switch(kind, "_WindEffect", on); }
    void SetGrassTreadOnOff(int kind, bool on) { Switch(kind, "_TreadEffect", on); }

    // These do nothing: the plants are solid shapes, and DayAndNight gives each kind one colour.
    void SetGrassFaceToCameraOnOff(int /*kind*/, bool /*on*/) {}
    void SetGrassColor(int /*kind*/, TileIndex, Color) {}

    // Turns the effects of wind and feet on again for all kinds of grass.
    void ResetGrassSettings();

    // Where people trod the grass down when it was last drawn.
    std::span<const Vector4> Feet() const { return _feet; }

private:
    static constexpr size_t KindCount = LandMaterials::GrassKindCount;
    using Block = std::array<std::vector<Matrix4>, KindCount>;

    void Switch(int kind, ValueName effect, bool on);
    bool GrowsOn(TileIndex tile) const;
    void Grow(Block& block, TileIndex tile) const;
    void Draw(DrawList& list);
    void AddNear(std::span<const Matrix4> places);
    void FindFeet();
    bool IsNear(Vector3 place, float distance) const;

    const MapGrid& _grid;
    const KnownLand& _known;
    const Camera& _camera;
    Models& _models;
    LandMaterials& _looks;
    std::array<Mesh, KindCount> _clusters;  // The plants on one tile.
    Material _material{"grass"};
    MapBlocks<Block> _blocks;
    std::vector<Matrix4> _near;  // Grass near the camera. Grass farther away is invisible.

    Query<const Walker> _walkers;
    std::vector<Vector4> _feet;
};
