#pragma once

#include "engine/base/scope.h"
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"

// Grass as far as the map reaches, until there is a land to see.
class EmptyGround : public Owner {
public:
    explicit EmptyGround(Scope& scene);

private:
    Mesh _mesh;
    Material _material{"standard"};
};
