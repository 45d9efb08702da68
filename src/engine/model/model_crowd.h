#pragma once

#include <span>
#include <string_view>
#include <unordered_map>

#include "engine/draw/draw_list.h"
#include "engine/model/model.h"

// The colours of a single model in a crowd. Shaders read them as `_Tint` and `_Opacity`.
struct ModelTint {
    Color color = {0, 0, 0, 0};  // Blended over the model's own colours by its alpha.
    float opacity = 1;           // Only for a material that blends.

    bool operator==(const ModelTint&) const = default;
};

// Collects models, and draws all that look alike at once.
class ModelCrowd {
public:
    void Clear();

    // Adds a model at rest, or `seconds` into a clip. A model that lacks the clip is at rest.
    void Add(const Model& model, const Matrix4& place) { Add(model, place, {}, 0); }
    void Add(const Model& model, const Matrix4& place, std::string_view clip, double seconds, ModelTint tint = {});

    // `parts` has a placement for each part, as ModelPose returns them.
    void AddPosed(const Model& model, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint = {});

    void Draw(DrawList& list, const Material& material) const;

private:
    // A clip as the placements of all parts, frame by frame.
    struct Frames {
        const Clip* clip;
        std::vector<Matrix4> places;
    };
    struct Kind {
        std::vector<Frames> clips;  // An entry with a null `clip` is the model at rest.
        std::vector<std::vector<Matrix4>> places;

        // The models with a tint. Only these pass colours to the shader.
        std::vector<std::vector<Matrix4>> tintedPlaces;
        std::vector<Color> tints;
        std::vector<float> opacities;
    };

    static void Put(Kind& kind, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint);
    const Matrix4* PartsOf(const Model& model, Kind& kind, std::string_view clip, double seconds);
    static Frames Unroll(const Model& model, const Clip* clip);

    std::unordered_map<const Model*, Kind> _kinds;
};
