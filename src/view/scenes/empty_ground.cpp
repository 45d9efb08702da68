#include "view/scenes/empty_ground.h"

#include "engine/app/app.h"
#include "sim/map/map_grid.h"
#include "sim/match/match.h"

EmptyGround::EmptyGround(Scope& scene) {
    constexpr int Block = 8;  // Fog is worked out by the corner.
    const int size = scene.Need<Match>().Need<MapGrid>().Width();
    MeshData ground;
    for (int z = 0; z < size; z += Block) {
        for (int x = 0; x < size; x += Block) {
            const float left = float(x), right = float(x + Block), near = float(z), far = float(z + Block);
            const Color color = Color::Hex((x + z) / Block % 2 ? 0x8FA852 : 0x98B05A);
            ground.AddFace({{left, 1, near}, {left, 1, far}, {right, 1, far}, {right, 1, near}}, color);
        }
    }
    _mesh.Replace(std::move(ground));
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { list.Draw(_mesh, _material, {}); });
}
