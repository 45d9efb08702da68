#pragma once

#include <map>
#include <random>

#include "engine/draw/draw_list.h"
#include "engine/model/models.h"

// A made-up village, to see how the models stand together.
class Village {
public:
    explicit Village(Models& models);

    void Draw(DrawList& list) const;
    Vector3 Center() const { return {float(Width) / 2, 0, float(Depth) / 2}; }

private:
    static constexpr int Width = 44, Depth = 34;

    char At(int x, int z) const;
    bool IsForest(int left, int near, int width) const;
    void BuildGround();
    void PlaceTile(int x, int z);
    void Join(const std::string& name, char kind, int x, int z);
    void Add(const std::string& name, Vector3 position, float turn = 0, float scale = 1);

    Models& _models;
    std::minstd_rand _random{7};
    std::map<std::string, std::vector<Matrix4>> _places;
    Mesh _ground, _water;
    Material _solid{"model"}, _land{"standard"}, _grass{"model"}, _waterSurface{"water", Blend::Mixed};
};
