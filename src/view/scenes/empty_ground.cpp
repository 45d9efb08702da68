#include "view/scenes/empty_ground.h"

#include "engine/app/app.h"
#include "sim/map/map_grid.h"
#include "sim/match/match.h"

EmptyGround::EmptyGround(Scope& scene) {
    const float size = float(scene.Need<Match>().Need<MapGrid>().Width());
    MeshData ground;
    ground.AddFace({{0, 1, 0}, {0, 1, size}, {size, 1, size}, {size, 1, 0}}, Color::Hex(0x8FA852));
    _mesh.Replace(std::move(ground));
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { list.Draw(_mesh, _material, {}); });
}
