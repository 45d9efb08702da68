#pragma once

#include <rapidjson/document.h>

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/motion/clip.h"
#include "engine/record/record.h"

// How many tiles a model may reach from its origin: the packed file holds no more.
inline constexpr float ModelReach = 30;

// Types that have a short form in recipes.
struct Words : std::vector<std::string> {};  // "plaster" means ["plaster"].
struct Turn : Vector3 {};                    // 90 means [0, 90, 0].
struct Stretch : Vector3 {};                 // 2 means [2, 2, 2].

// A part of a model, as written in a recipe. Units are tiles and degrees; x points right, y up, z forward. Boxes, roofs
// and balls stand on y = 0, centred on the vertical axis, before `at`, `turn` and `scale` apply.
struct PartRecipe {
    // Exactly one of these says what the part is.
    std::optional<Vector3> box;     // Size. `top` narrows its upper end, `peak` ends it in a gable.
    std::optional<Vector3> roof;    // Size. The ridge runs along x.
    std::optional<Vector3> ball;    // Size.
    std::vector<Vector2> lathe;     // Radius and height, from the bottom up; turned around the vertical axis.
    std::vector<Vector2> outline;   // A convex outline in x and y; `depth` is its thickness.
    std::vector<Vector3> beam;      // A beam through these points; `thick` is its width.
    std::vector<Vector3> sheet;     // A face that is visible from both sides.
    std::vector<PartRecipe> parts;  // A group.
    std::string use;                // The name of another model.
    std::string spot;               // The name of a place; it has no shape.

    Vector2 top = {1, 1};
    float peak = 0;
    float bevel = 0;
    float inset = 0;      // How far each end of a roof's ridge lies inside the eaves.
    float flare = 0;      // How strongly the slopes of a roof sag.
    int rows = 1;         // Rows of tiles on a roof.
    float thick = 0.08f;  // Width of beams and of the edges of roofs.
    float depth = 0.1f;
    int sides = 6;
    bool fine = false;  // For a ball: 80 faces instead of 20.
    float rough = 0;    // The largest random shift of a corner along each axis.
    float soft = 0;     // How strongly the edges are smoothed, from 0 to 1.

    Vector3 at;
    Turn turn;
    Stretch scale = {{1, 1, 1}};
    int copies = 1;
    Vector3 step;        // The offset from one copy to the next.
    int ring = 1;        // The number of copies around the parent's vertical axis.
    std::string mirror;  // Adds mirrored copies: "x", "z" or "xz".
    float vary = 0;      // How much copies differ in size and rotation.
    std::string moving;  // The name by which clips move the part around its own origin.

    Words color;       // One for each kind of face, from walls to tops and edges. Further kinds have the last colour.
    std::string fade;  // The colour of its upper end; the colours blend from bottom to top.
    float glow = 0;    // How strongly it glows at night.
    float sway = 0;    // How far the wind moves a point one tile above the ground.
    std::map<std::string, std::string> colors;  // Replaces colours of the model that `use` names.

    RECORD(PartRecipe, box, roof, ball, lathe, outline, beam, sheet, parts, use, spot, top, peak, bevel, inset, flare,
           rows, thick, depth, sides, fine, rough, soft, at, turn, scale, copies, step, ring, mirror, vary, moving,
           color, fade, glow, sway, colors)
};

// Fields of parts over time, such as "sails.turnZ": [0, 360]. The values are evenly spaced.
struct ClipRecipe {
    float seconds = 1;
    bool loop = true;
    std::map<std::string, std::vector<float>> tracks;
    std::vector<ClipEvent> events;
};

struct ModelRecipe {
    std::vector<PartRecipe> parts;
    std::map<std::string, ClipRecipe> clips;
    std::string file;  // Its source file.
};

// Reads a list of parts, or { "parts": [...], "clips": {...} }. Throws CellError, which names the part and the mistake.
ModelRecipe ReadModelRecipe(const rapidjson::Value& json);
