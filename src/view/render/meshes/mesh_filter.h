#pragma once

#include <optional>
#include <string>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// Draws a mesh where its object is. Other components of the object build the mesh.
class MeshFilter : public Component {
public:
    std::string shader = "standard";
    Blend blend = Blend::Opaque;
    bool alwaysOnTop = false;
    RECORD(MeshFilter, shader, blend, alwaysOnTop)

    Mesh mesh;
    ShaderValues values;  // Only for this mesh.

private:
    void Created() override;

    std::optional<Material> _material;
};
