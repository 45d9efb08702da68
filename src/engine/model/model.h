#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/motion/clip.h"

// A tree of rigid parts, the clips that move them, and named spots.
struct Model {
    struct Part {
        std::string name;  // Empty for a part that never moves.
        int above = -1;    // The index of the parent, which comes earlier in the list. -1 without a parent.
        Vector3 position;  // Relative to the parent.
        Quaternion rotation;
        Mesh mesh;  // `uv.x` is the glow at night, `uv.y` the effect of the wind.
    };

    // A named place on a part.
    struct Spot {
        std::string name;
        int part = 0;
        Vector3 position;  // Relative to the part.
        Quaternion rotation;
        RECORD(Spot, name, part, position, rotation)
    };

    std::vector<Part> parts;
    std::vector<Spot> spots;
    std::vector<Clip> clips;  // Their tracks change fields such as "sails.turnZ".
    Bounds extent;            // The bounds of the model when no clip moves it.

    // The Find functions return null if there is no such name.
    const Part* FindPart(std::string_view part) const;
    const Clip* FindClip(std::string_view clip) const;
    const Spot* FindSpot(std::string_view spot) const;
};

// A model's current pose. The model must outlive it.
class ModelPose {
public:
    // How a part differs from its placement at rest. `turn` is in degrees.
    struct Moved {
        Vector3 move, turn;
        Vector3 scale = {1, 1, 1};
    };

    explicit ModelPose(const Model& model);

    void Rest();
    Moved& Of(const Model::Part& part) { return _moved[size_t(&part - _model.parts.data())]; }

    // Returns the setter of a field such as "sails.turnZ" or "sails.scale", or an empty function.
    std::function<void(float)> FindField(const std::string& field);

    // Poses the parts as in the clip at `time`, from 0 to 1. A lower `weight` moves them less.
    void Show(const Clip& clip, float time, float weight = 1);

    // The placement of each part, relative to the model.
    std::vector<Matrix4> Places() const;
    void FindPlaces(std::vector<Matrix4>& places) const;  // Reuses the memory of the list.

private:
    template <typename Visit>
    void ForEachNumber(std::string_view field, Visit visit);

    const Model& _model;
    std::vector<Moved> _moved;
};
