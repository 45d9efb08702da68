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

// Forms that people may write shorter.
struct Words : std::vector<std::string> {};  // "plaster" for ["plaster"]
struct Turn : Vector3 {};                    // 90 for [0, 90, 0]
struct Stretch : Vector3 {};                 // 2 for [2, 2, 2]

// A piece of a model as people write it. Units are tiles and degrees; x points right, y up, z forward. A shape stands
// on y = 0 around the vertical, until `at`, `turn` and `scale` say otherwise.
struct PartRecipe {
    // What it is: one of these.
    std::optional<Vector3> box;     // Its size. `top` narrows its upper end, `peak` ends it in a gable.
    std::optional<Vector3> roof;    // Its size; the ridge runs along x.
    std::optional<Vector3> ball;    // Its size.
    std::vector<Vector2> lathe;     // Radius and height from below, turned around the vertical.
    std::vector<Vector2> outline;   // In x and y, without a hollow, and `depth` thick.
    std::vector<Vector3> beam;      // From point to point, `thick`.
    std::vector<Vector3> sheet;     // A face that is seen from both sides.
    std::vector<PartRecipe> parts;  // A group.
    std::string use;                // Another model.
    std::string spot;               // No shape: the name of a place.

    Vector2 top = {1, 1};
    float peak = 0;
    float bevel = 0;
    float inset = 0;      // How far the ridge of a roof ends before its eaves.
    float flare = 0;      // How far its slopes hang through.
    int rows = 1;         // Courses of a roof.
    float thick = 0.08f;  // Of beams and the edges of roofs.
    float depth = 0.1f;
    int sides = 6;
    bool fine = false;  // A ball of 80 faces instead of 20.
    float rough = 0;    // How far each corner strays.
    float soft = 0;     // How far its edges are smoothed away, up to 1.

    Vector3 at;
    Turn turn;
    Stretch scale = {{1, 1, 1}};
    int copies = 1;
    Vector3 step;        // From one copy to the next.
    int ring = 1;        // Copies around the vertical of what it belongs to.
    std::string mirror;  // "x", "z" or "xz".
    float vary = 0;      // How much copies differ in size and turn.
    std::string moving;  // The name by which clips move it, around its own origin.

    Words color;       // For each kind of face, from walls to tops and edges. The last one serves all that follow.
    std::string fade;  // What it turns to towards its upper end.
    float glow = 0;    // How far it shines by itself at night.
    float sway = 0;    // How far the wind moves what is a tile high.
    std::map<std::string, std::string> colors;  // What takes the place of colours in what it uses.

    RECORD(PartRecipe, box, roof, ball, lathe, outline, beam, sheet, parts, use, spot, top, peak, bevel, inset, flare,
           rows, thick, depth, sides, fine, rough, soft, at, turn, scale, copies, step, ring, mirror, vary, moving,
           color, fade, glow, sway, colors)
};

// Fields of parts that change over time: "sails.turnZ": [0, 360]. The values follow each other at even distances.
struct ClipRecipe {
    float seconds = 1;
    bool loop = true;
    std::map<std::string, std::vector<float>> tracks;
    std::vector<ClipEvent> events;
};

struct ModelRecipe {
    std::vector<PartRecipe> parts;
    std::map<std::string, ClipRecipe> clips;
    std::string file;  // Where it stands.
};

// A list of parts, or { "parts": [...], "clips": {...} }. Throws CellError, which says what is wrong in which part.
ModelRecipe ReadModelRecipe(const rapidjson::Value& json);
