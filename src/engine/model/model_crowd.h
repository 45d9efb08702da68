#pragma once

#include <string_view>
#include <unordered_map>

#include "engine/draw/draw_list.h"
#include "engine/model/model.h"

// Gathers which models stand where in a frame, and draws all that look alike at once.
class ModelCrowd {
public:
    void Clear();

    // At rest, or so many seconds into a clip. Without that clip the model rests.
    void Add(const Model& model, const Matrix4& place) { Add(model, place, {}, 0); }
    void Add(const Model& model, const Matrix4& place, std::string_view clip, double seconds);

    void Draw(DrawList& list, const Material& material) const;

private:
    // A clip as places of all parts, moment by moment: worked out once for everyone who plays it.
    struct Frames {
        const Clip* clip;
        std::vector<Matrix4> places;
    };
    struct Kind {
        std::vector<Frames> clips;                 // One of them without a clip: the model at rest.
        std::vector<std::vector<Matrix4>> places;  // Of each part.
    };

    const Matrix4* PartsOf(const Model& model, Kind& kind, std::string_view clip, double seconds);
    static Frames Unroll(const Model& model, const Clip* clip);

    std::unordered_map<const Model*, Kind> _kinds;
};
