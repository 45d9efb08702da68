#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/model/model.h"

// Models side by side on a meadow, in rows that fill a picture.
class Sheet {
public:
    void Add(const Model& model, const ModelPose& pose);

    // Call this once, after all models were added.
    void Arrange();

    void Draw(DrawList& list) const;
    Camera View() const;
    float Aspect() const { return _width / _depth; }

private:
    struct Stand {
        const Model* model;
        std::vector<Matrix4> parts;
        float width;  // The width of the model's place on the meadow.
        Vector3 place;

        float Depth() const { return width + 0.8f * model->extent.high.y; }
    };

    std::vector<Stand> _stands;
    float _width = 1, _depth = 1;  // The size of the picture, in tiles.
    Mesh _meadow;
    Material _surface{"model"}, _grass{"standard"};
};
