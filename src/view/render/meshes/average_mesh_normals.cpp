/*
 * Averages the normals of all vertices that share a position and writes the result into their
 * colours, leaving the normals themselves as they were.
 */
#include "view/render/meshes/average_mesh_normals.h"

#include <array>
#include <map>
#include <utility>

#include "engine/base/log.h"
#include "engine/object/object.h"

void AverageMeshNormals::ReMesh() {
    if (!meshFilter) meshFilter = GetObject().Get<MeshFilter>();
    if (!meshFilter) return LogError("MeshFilter none");

    struct Group {
        Vector3 sum;
        float count = 0;
    };
    // Positions must match exactly to share a group. A cube corner with normals along x, y and z
    // gets about (0.33, 0.33, 0.33), which is not scaled back to length 1.
    std::map<std::array<float, 3>, Group> groups;
    const auto groupOf = [&groups](const Vertex& vertex) -> Group& {
        return groups[{vertex.position.x, vertex.position.y, vertex.position.z}];
    };
    MeshData data = meshFilter->mesh.Data();
    for (const Vertex& vertex : data.vertices) {
        Group& group = groupOf(vertex);
        group.sum += vertex.normal;
        ++group.count;
    }
    for (Vertex& vertex : data.vertices) {
        const Group& group = groupOf(vertex);
        const Vector3 average = group.sum / group.count;
        vertex.color = {average.x, average.y, average.z, 1};
    }
    meshFilter->mesh.Replace(std::move(data));
}
