#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"
#include "view/render/meshes/mesh_filter.h"

// Not used by the game yet. Stores smooth normals in the vertex colours of a mesh. A shader can inflate the mesh along
// them without tearing its hard edges.
class AverageMeshNormals : public Component {
public:
    Ref<MeshFilter> meshFilter;  // By default, the MeshFilter of the same object.
    RECORD(AverageMeshNormals, meshFilter)

    void ReMesh();

private:
    void Started() override { ReMesh(); }
};
