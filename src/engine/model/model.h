#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/motion/clip.h"

// A thing of the world: stiff parts that hang from each other, clips that move them, and places with names.
//
// The corners carry more than a colour: `uv.x` tells how far a face shines by itself at night, `uv.y` how far the wind
// moves it.
struct Model {
    struct Part {
        std::string name;  // Empty for a part that never moves.
        int above = -1;    // The part that it hangs from, which stands before it.
        Vector3 position;  // Seen from the part above.
        Quaternion rotation;
        Mesh mesh;
    };

    // Where smoke rises or a bolt leaves.
    struct Spot {
        std::string name;
        int part = 0;
        Vector3 position;  // Seen from the part.
        Quaternion rotation;
        RECORD(Spot, name, part, position, rotation)
    };

    std::vector<Part> parts;
    std::vector<Spot> spots;
    std::vector<Clip> clips;  // Their tracks move fields of ModelPose.
    Bounds extent;            // At rest.

    // Null when there is no such part.
    const Part* FindPart(std::string_view part) const;
    const Clip* FindClip(std::string_view clip) const;
    const Spot* FindSpot(std::string_view spot) const;
};

// How the parts of a model stand: at rest, or where clips have moved them. The model must live longer.
class ModelPose {
public:
    // How far a part is from its rest. Turns are degrees.
    struct Moved {
        Vector3 move, turn;
        Vector3 scale = {1, 1, 1};
    };

    explicit ModelPose(const Model& model);

    void Rest();
    Moved& Of(const Model::Part& part) { return _moved[size_t(&part - _model.parts.data())]; }

    // What sets a field, for a ClipPlayer: "sails.turnZ", or moveX, scale and the like. Parts of the same name move as
    // one. Empty when there is no such field.
    std::function<void(float)> FindField(const std::string& field);

    // All that a clip moves, as at a moment from 0 to 1. By a smaller `weight` it moves only so much of the way there.
    void Show(const Clip& clip, float time, float weight = 1);

    // Where each part stands, seen from the model.
    std::vector<Matrix4> Places() const;
    void FindPlaces(std::vector<Matrix4>& places) const;  // In the room that the list has.

private:
    template <typename Visit>
    void ForEachNumber(std::string_view field, Visit visit);

    const Model& _model;
    std::vector<Moved> _moved;  // One a part.
};
