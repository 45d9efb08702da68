/*
 * Holds a town that is built once, in the constructor, and then only drawn.
 */
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/model/model_crowd.h"

class Models;

// A made-up town at dusk, for the start and loading screens.
class DuskTown {
public:
    explicit DuskTown(Models& models);

    // Leaves the town unchanged, so it can be repeated for each frame.
    void Draw(DrawList& list) const;
    static Surroundings Light();

private:
    // These steps run once, from the constructor, and fill the meshes and crowds below.
    void ShapeLand();
    void FillBay();
    void PaintSky();
    void PlantWoods();
    void PlantGrass();
    void Put(ModelCrowd& crowd, const std::string& model, Vector2 place, float turn, float scale);

    Models& _models;
    ModelCrowd _buildings, _plants;
    Mesh _land, _bay, _sky;
    Material _solid{"model"}, _ground{"standard"}, _water{"water", Blend::Mixed}, _painted{"flat"};
};
