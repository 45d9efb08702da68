#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"
#include "view/render/meshes/mesh_filter.h"

// Stores in each vertex's colour the average normal of all vertices at its position. A shader can inflate the mesh
// along these normals without tearing its hard edges. Not used by the game yet.
class AverageMeshNormals : public Component {
public:
    Ref<MeshFilter> meshFilter;  // By default, the MeshFilter of the same object.
    RECORD(AverageMeshNormals, meshFilter)

    void ReMesh();

private:
    void Started() override { ReMesh(); }
};
