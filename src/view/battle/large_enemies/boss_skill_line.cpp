#include "view/battle/large_enemies/boss_skill_line.h"

#include <array>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "view/render/meshes/mesh_filter.h"

void BossSkillLine::Connect(Vector3 from, Vector3 to) {
    auto& filter = *GetObject().Get<MeshFilter>();
    filter.mesh.Replace(LineAlong(std::array{from, to}, false, color));
    GetScope().Need<Tweens>().Run(*this, width, 0, seconds, [&filter](float now) { filter.values.Set("_Width", now); });
}
