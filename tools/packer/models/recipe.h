#pragma once

#include <rapidjson/document.h>

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/motion/clip.h"
#include "engine/record/record.h"

// How many tiles a model may reach from its origin along each axis.
inline constexpr float ModelReach = 30;

// Types that have a short form in recipes.
struct Words : std::vector<std::string> {};  // "plaster" means ["plaster"].
struct Turn : Vector3 {};                    // 90 means [0, 90, 0].
struct Stretch : Vector3 {};                 // 2 means [2, 2, 2].

// A part of a model, as written in a recipe. Units are tiles and degrees. x points right, y up, z forward.
struct PartRecipe {
    // Exactly one of these says what the part is.
    std::optional<Vector3> box;     // Size. `top` scales its upper end, `peak` ends it in a gable.
    std::optional<Vector3> roof;    // Size. The ridge runs along x.
    std::optional<Vector3> ball;    // Size.
    std::vector<Vector2> lathe;     // Radius and height, from the bottom up; turned around the vertical axis.
    std::vector<Vector2> outline;   // A convex outline in x and y; `depth` is its thickness.
    std::vector<Vector3> beam;      // A beam through these points; `thick` is its width.
    std::vector<Vector3> sheet;     // A face that is visible from both sides.
    std::vector<PartRecipe> parts;  // A group.
    std::string use;                // The name of another model.
    std::string spot;               // The name of a particle effect, or of a place such as "lamp".

    Vector2 top = {1, 1};
    float peak = 0;
    float bevel = 0;
    float inset = 0;      // How far each end of a roof's ridge lies inside the eaves.
    float flare = 0;      // How strongly the slopes of a roof sag.
    int rows = 1;         // Rows of tiles on a roof.
    float thick = 0.08f;  // The thickness of beams, and of a roof at its edges.
    float depth = 0.1f;
    int sides = 6;
    bool fine = false;  // For a ball: 80 faces instead of 20.
    float rough = 0;    // The largest random shift of a corner along each axis.
    float soft = 0;     // How strongly the edges are smoothed, from 0 to 1.

    Vector3 at;  // For a box, a roof or a ball: the middle of its base.
    Turn turn;
    Stretch scale = {{1, 1, 1}};
    int copies = 1;
    Vector3 step;        // The offset from one copy to the next.
    int ring = 1;        // The number of copies around the parent's vertical axis.
    std::string mirror;  // Adds mirrored copies: "x", "z" or "xz".
    float vary = 0;      // How much copies differ in size and rotation.
    std::string moving;  // Clips can move the part by this name. It turns around its own origin.

    Words color;       // One for each kind of face, such as walls and tops. If there are too few, the last one repeats.
    std::string fade;  // The colour of the part's upper end. The colours blend from bottom to top.
    float glow = 0;    // How strongly it glows at night.
    float sway = 0;    // For wild plants: how strongly the wind moves the part. Its higher points move more.
    std::map<std::string, std::string> colors;  // Replaces colours of the model named in `use`.

    RECORD(PartRecipe, box, roof, ball, lathe, outline, beam, sheet, parts, use, spot, top, peak, bevel, inset, flare,
           rows, thick, depth, sides, fine, rough, soft, at, turn, scale, copies, step, ring, mirror, vary, moving,
           color, fade, glow, sway, colors)
};

// An animation. Each track has a part's field and its values at even intervals, such as "sails.turnZ": [0, 360].
struct ClipRecipe {
    float seconds = 1;
    bool loop = true;
    std::map<std::string, std::vector<float>> tracks;
    std::vector<ClipEvent> events;
};

struct ModelRecipe {
    std::vector<PartRecipe> parts;
    std::map<std::string, ClipRecipe> clips;
    std::string file;  // The recipe's source file.
};

// Reads a list of parts, or { "parts": [...], "clips": {...} }. Throws CellError.
ModelRecipe ReadModelRecipe(const rapidjson::Value& json);
