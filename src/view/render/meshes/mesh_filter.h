#pragma once

#include <optional>
#include <string>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// Holds a mesh that its neighbours on the object build or change, and draws it where the object is.
class MeshFilter : public Component {
public:
    std::string shader = "standard";
    Blend blend = Blend::Opaque;
    bool alwaysOnTop = false;
    RECORD(MeshFilter, shader, blend, alwaysOnTop)

    Mesh mesh;
    ShaderValues values;  // Of this draw.

private:
    void Created() override;

    std::optional<Material> _material;
};
