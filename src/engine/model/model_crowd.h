#pragma once

#include <span>
#include <string_view>
#include <unordered_map>

#include "engine/draw/draw_list.h"
#include "engine/model/model.h"

// How one of a crowd differs in colour from the others. Shaders read `_Tint` and `_Opacity`.
struct ModelTint {
    Color color = {0, 0, 0, 0};  // Blended over the model's own colours by its alpha.
    float opacity = 1;           // Where the material blends.

    bool operator==(const ModelTint&) const = default;
};

// Gathers which models stand where in a frame, and draws all that look alike at once.
class ModelCrowd {
public:
    void Clear();

    // At rest, or so many seconds into a clip. Without that clip the model rests.
    void Add(const Model& model, const Matrix4& place) { Add(model, place, {}, 0); }
    void Add(const Model& model, const Matrix4& place, std::string_view clip, double seconds, ModelTint tint = {});

    // In a pose of its own: a place for each part, as ModelPose finds them.
    void AddPosed(const Model& model, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint = {});

    void Draw(DrawList& list, const Material& material) const;

private:
    // A clip as places of all parts, moment by moment: worked out once for all that play it.
    struct Frames {
        const Clip* clip;
        std::vector<Matrix4> places;
    };
    struct Kind {
        std::vector<Frames> clips;                 // One of them without a clip: the model at rest.
        std::vector<std::vector<Matrix4>> places;  // Of each part.

        // Apart from the others, which need no columns.
        std::vector<std::vector<Matrix4>> tintedPlaces;
        std::vector<Color> tints;
        std::vector<float> opacities;
    };

    static void Put(Kind& kind, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint);
    const Matrix4* PartsOf(const Model& model, Kind& kind, std::string_view clip, double seconds);
    static Frames Unroll(const Model& model, const Clip* clip);

    std::unordered_map<const Model*, Kind> _kinds;
};
