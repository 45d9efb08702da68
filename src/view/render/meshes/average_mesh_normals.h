#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"
#include "view/render/meshes/mesh_filter.h"

// Not used by the game yet.
// Writes into each vertex's colour the average normal of all vertices at its place. Along these normals a shader can
// blow up a mesh with hard edges without tearing it.
class AverageMeshNormals : public Component {
public:
    Ref<MeshFilter> meshFilter;  // By default that of its own object.
    RECORD(AverageMeshNormals, meshFilter)

    void ReMesh();

private:
    void Started() override { ReMesh(); }
};
