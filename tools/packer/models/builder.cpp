/*
 * Builds a model from its recipe and the recipes that this one uses. Add() walks down the recipes
 * and collects painted faces, moving parts, spots and clips, all faces in the coordinates of the
 * whole model. The Surroundings are copied on the way down, so what a part changes reaches its
 * children but not its neighbours. Finish() then shades the faces and moves them into the
 * coordinates of their parts, and CheckClips() tests the clips against the result. Mistakes are
 * thrown as CellError.
 */
#include "packer/models/builder.h"

#include <algorithm>
#include <cmath>

#include "packer/models/shading.h"
#include "packer/models/shadow_shape.h"
#include "packer/models/shapes.h"
#include "packer/recipe_values.h"

namespace {

// Limits for one model, including the models that it uses. Painting the shadows takes quadratic time.
constexpr size_t MostModelFaces = 4000;
constexpr uint32_t MostPartCopies = 4000;

using Renamed = std::map<std::string, std::string>;

// May return a reference to `name` itself, so the argument has to outlive the result.
const std::string& ValueOr(const Renamed& names, const std::string& name) {
    const auto found = names.find(name);
    return found == names.end() ? name : found->second;
}

// A pseudo-random number from 0 to 1, always the same for the same argument.
float Chance(uint32_t number) {
    // Mixes the bits so that neighbouring numbers give unrelated results. The remainder is between
    // 0 and 10006, so both 0 and 1 can come out.
    number = (number ^ (number >> 16)) * 0x45d9f3bu;
    number = (number ^ (number >> 16)) * 0x45d9f3bu;
    return float((number ^ (number >> 16)) % 10007) / 10006;
}

// Good for a single Build(), since Finish() moves the collected spots and clips away. The counters
// cover the whole model with everything it uses.
class Builder {
public:
    // Part 0 is the fixed root without a name. It must exist from the start, because Surroundings
    // refer to part 0 by default.
    explicit Builder(const RecipeBook& book) : _book(book) { _parts.emplace_back(); }

    Model Build(const std::string& name) {
        Add(name, {});
        if (_faces == 0) throw CellError("there is nothing to see");
        Model model = Finish();
        CheckClips(model);
        return model;
    }

private:
    // A rigid part of the model. Its position and rotation are relative to the whole model, not to the part above.
    struct Part {
        std::string name;
        // An index into _parts, or -1 for the root. A part is added after the one above it, so
        // this is always smaller than its own index.
        int above = -1;
        Vector3 position;
        Quaternion rotation;
        std::vector<PaintedFace> faces;
    };

    // What the parts of a recipe inherit from the place where the recipe is used.
    struct Surroundings {
        Matrix4 place;  // From the recipe's coordinates to the model's.
        int part = 0;
        // The strongest sway of the part and of those around it.
        float sway = 0;
        Renamed colors;
        // The recipes being added, outermost first. Needed to find a recipe that uses itself.
        std::vector<std::string> models;
    };

    void Add(const std::string& name, Surroundings around) {
        const auto model = _book.models.find(name);
        if (model == _book.models.end()) throw CellError(fmt::format("use: there is no model called {}", name));
        if (std::ranges::find(around.models, name) != around.models.end())
            throw CellError(fmt::format("use: {} uses itself", name));
        // `around` is a copy, so this entry lasts only for the current branch: a recipe may be
        // used twice side by side, but not within itself.
        around.models.push_back(name);
        Add(model->second.parts, around);
        // Recipes used by the parts have added their clips by now. The outer recipe therefore has
        // the last word on length and looping in AddClip().
        for (const auto& [clip, recipe] : model->second.clips) AddClip(clip, recipe);
    }

    void Add(const std::vector<PartRecipe>& parts, const Surroundings& around) {
        for (size_t i = 0; i < parts.size(); ++i) {
            InRecipePlace(fmt::format("part {}, ", i + 1), [&] {
                for (const Matrix4& place : PlacesOf(parts[i])) {
                    Surroundings copied = around;
                    copied.place = around.place * place;
                    Add(parts[i], std::move(copied));
                }
            });
        }
    }

    // The places of all copies of the part, relative to its parent.
    std::vector<Matrix4> PlacesOf(const PartRecipe& recipe) {
        std::vector<Matrix4> places;
        // Turns the row of copies around the y axis: a ring of 4 with 3 copies gives 12 places.
        // Each mirror then doubles them, so both together give 48.
        for (int turned = 0; turned < recipe.ring; ++turned) {
            const float degrees = 360 * float(turned) / float(recipe.ring);
            const Matrix4 ring = Matrix4::Placed({}, Quaternion::FromEuler({0, degrees, 0}));
            for (int copy = 0; copy < recipe.copies; ++copy) places.push_back(ring * PlaceOf(recipe, copy));
        }
        const auto mirror = [&](char axis, Vector3 scale) {
            if (recipe.mirror.find(axis) == std::string::npos) return;
            // Counts down from the old size, so the mirrored places being appended are not
            // mirrored again.
            for (size_t i = places.size(); i-- > 0;) places.push_back(Matrix4::Placed({}, {}, scale) * places[i]);
        };
        mirror('x', {-1, 1, 1});
        mirror('z', {1, 1, -1});
        return places;
    }

    Matrix4 PlaceOf(const PartRecipe& recipe, int copy) {
        // The running number seeds the variation. The same recipes thus give the same model each
        // time, but inserting a part changes the variation of those after it. Mirrored copies take
        // no number and repeat the variation of their original.
        const uint32_t number = _copies++;
        if (_copies > MostPartCopies) throw CellError(fmt::format("the model has more than {} parts", MostPartCopies));
        // Each number owns three separate chances. With `vary` at 0.2, the turn is within 18
        // degrees either way, the width between 0.9 and 1.1, and the height between 0.8 and 1.2.
        const float turn = recipe.vary * 180 * (Chance(3 * number) - 0.5f);
        const float wide = 1 + recipe.vary * (Chance(3 * number + 1) - 0.5f);
        const float high = 1 + recipe.vary * 2 * (Chance(3 * number + 2) - 0.5f);
        // The right matrix applies first, so the variation acts in the part's own coordinates,
        // before the recipe's scale, turn and position.
        return Matrix4::Placed(recipe.at + recipe.step * float(copy), Quaternion::FromEuler(recipe.turn),
                               recipe.scale) *
               Matrix4::Placed({}, Quaternion::FromEuler({0, turn, 0}), {wide, high, wide});
    }

    void Add(const PartRecipe& recipe, Surroundings around) {
        around.sway = std::max(around.sway, recipe.sway);
        // Comes before the spot, the shape and the children, so that all of them are attached to
        // the new moving part.
        if (!recipe.moving.empty()) around.part = AddMovingPart(recipe.moving, around);
        if (!recipe.spot.empty()) AddSpot(recipe.spot, around);
        AddShape(recipe, around);
        Add(recipe.parts, around);
        if (recipe.use.empty()) return;
        Renamed colors = around.colors;
        // Replacements are looked up in the outer names, not in the map being filled. If the place
        // outside turns roof into red and this part turns trim into roof, then trim becomes red.
        // The names apply only to the used recipe, not to the part's own shape or children.
        for (const auto& [name, replacement] : recipe.colors) colors[name] = ValueOr(around.colors, replacement);
        around.colors = std::move(colors);
        Add(recipe.use, std::move(around));
    }

    int AddMovingPart(const std::string& name, const Surroundings& around) {
        const auto [position, rotation] = Pose(around.place);
        _parts.push_back({name, around.part, position, rotation, {}});
        return int(_parts.size()) - 1;
    }

    void AddSpot(const std::string& name, const Surroundings& around) {
        const auto [position, rotation] = Pose(around.place);
        const Part& part = _parts[around.part];
        const Quaternion back = part.rotation.Inverse();
        // Undoes the part's position and rotation, so the spot is stored relative to its part and
        // follows it.
        _spots.push_back({name, around.part, back * (position - part.position), back * rotation});
    }

    // Keeps only the position and the directions of z and y. Scale and mirroring are dropped,
    // since a quaternion can't express them.
    static std::pair<Vector3, Quaternion> Pose(const Matrix4& place) {
        return {place.Point({}), Quaternion::Look(place.Direction({0, 0, 1}), place.Direction({0, 1, 0}))};
    }

    void AddShape(const PartRecipe& recipe, const Surroundings& around) {
        const std::vector<Face> shape = ShapeOf(recipe);
        // A part may have no shape and just hold others, so this comes before the check for a
        // colour.
        if (shape.empty()) return;
        _faces += shape.size();
        if (_faces > MostModelFaces) throw CellError(fmt::format("the model has more than {} faces", MostModelFaces));
        if (recipe.color.empty()) throw CellError("color: is missing");
        std::vector<Color> colors;
        for (const std::string& name : recipe.color) colors.push_back(ColorOf(name, around));
        const bool fades = !recipe.fade.empty();
        const Color fade = fades ? ColorOf(recipe.fade, around) : Color{};
        const auto [low, high] = HeightsOf(shape);

        // All faces of one shape share this number.
        ++_shapes;
        for (const Face& face : shape) {
            PaintedFace painted{.soft = recipe.soft, .shape = _shapes, .glow = recipe.glow, .sway = around.sway};
            // Kinds beyond the list take the last colour: with two colours, kinds 0, 1 and 2 get
            // the first, second and second. The list can't be empty here, or the subtraction would
            // wrap around.
            const Color base = colors[std::min(face.kind, colors.size() - 1)];
            for (const Vector3 corner : face.corners) {
                // Fades by height in the shape's own coordinates, from the base colour at the
                // lowest corner to `fade` at the highest. The lower limit avoids dividing by zero
                // for a flat shape.
                const Color color = fades ? Lerp(base, fade, (corner.y - low) / std::max(high - low, 0.001f)) : base;
                painted.colors.push_back(Lerp({0, 0, 0}, color, face.shade));
                painted.corners.push_back(around.place.Point(corner));
                ExpectWithin("a corner", painted.corners.back(), -ModelReach, ModelReach);
            }
            // Mirroring reverses the order in which corners run around a face, which would turn
            // its front to the inside. Reversing them restores it; the colours must follow to stay
            // with their corners.
            if (IsMirrored(around.place)) {
                std::ranges::reverse(painted.corners);
                std::ranges::reverse(painted.colors);
            }
            _parts[around.part].faces.push_back(std::move(painted));
        }
    }

    static std::pair<float, float> HeightsOf(const std::vector<Face>& shape) {
        // Needs at least one face, which AddShape() has made sure of.
        float low = shape[0].corners[0].y, high = low;
        for (const Face& face : shape) {
            for (const Vector3 corner : face.corners) {
                low = std::min(low, corner.y);
                high = std::max(high, corner.y);
            }
        }
        return {low, high};
    }

    // Compares the cross product of the placed x and y axes with the placed z axis. Unmirrored,
    // they point the same way; with x negated, the product is (0, 0, -1) and the result negative.
    // Two mirrorings cancel out.
    static bool IsMirrored(const Matrix4& place) {
        const Vector3 forward = Cross(place.Direction({1, 0, 0}), place.Direction({0, 1, 0}));
        return Dot(forward, place.Direction({0, 0, 1})) < 0;
    }

    Color ColorOf(const std::string& name, const Surroundings& around) const {
        const std::string& replaced = ValueOr(around.colors, name);
        const auto found = _book.palette.find(replaced);
        if (found == _book.palette.end()) throw CellError(fmt::format("the palette has no {}", replaced));
        return found->second;
    }

    void AddClip(const std::string& name, const ClipRecipe& recipe) {
        auto clip = std::ranges::find(_clips, name, &Clip::name);
        if (clip == _clips.end()) clip = _clips.insert(clip, {.name = name});
        clip->length = recipe.seconds;
        clip->loop = recipe.loop;
        // Without events of its own, the recipe keeps those that an inner recipe gave to this
        // clip.
        if (!recipe.events.empty()) clip->events = recipe.events;
        for (const auto& [field, values] : recipe.tracks) {
            // The first track for a field wins, so an inner recipe's movement stays. Its keys run
            // from 0 to 1 and therefore fit any length set above.
            if (std::ranges::find(clip->tracks, field, &ClipTrack::field) != clip->tracks.end()) continue;
            clip->tracks.push_back({field, SmoothCurve(values, recipe.loop)});
        }
    }

    // A smooth curve through evenly spaced values. If a loop ends at its first value, it is smooth there, too.
    static Curve SmoothCurve(const std::vector<float>& values, bool loop) {
        const int last = int(values.size()) - 1;
        if (last < 1) throw CellError("a clip needs two values to move between");
        const bool closed = loop && values.front() == values.back();
        Curve curve;
        for (int i = 0; i <= last; ++i) {
            // The slope at a key comes from its neighbours. An open end has one neighbour only, so
            // it divides by one step, not two: the values 0, 1, 4 get the slopes 2, 4 and 6. In a
            // closed loop the first and last key are the same point, so its neighbours are the
            // second key and the last but one.
            const int before = i > 0 ? i - 1 : closed ? last - 1 : 0, after = i < last ? i + 1 : closed ? 1 : last;
            const int steps = (i > 0 || closed) + (i < last || closed);
            const float slope = (values[after] - values[before]) * float(last) / float(steps);
            curve.keys.push_back({float(i) / float(last), values[i], slope, slope});
        }
        return curve;
    }

    // Works on the finished model, because only there can a track's field be looked up.
    static void CheckClips(const Model& model) {
        ModelPose pose(model);
        for (const Clip& clip : model.clips) {
            for (const ClipTrack& track : clip.tracks) {
                if (!pose.FindField(track.field))
                    throw CellError(fmt::format("clip {}: {} moves nothing", clip.name, track.field));
            }
        }
    }

    Model Finish() {
        Model model;
        model.spots = std::move(_spots);
        model.clips = std::move(_clips);
        for (const Part& part : _parts) {
            // Shading takes into account the part itself and the fixed root, but no other moving
            // part. For the root both lists are the same, so its faces are not added twice.
            std::vector<PaintedFace> solid = _parts[0].faces;
            if (&part != &_parts[0]) solid.insert(solid.end(), part.faces.begin(), part.faces.end());
            MeshData mesh = Shade(part.faces, solid);
            const Quaternion back = part.rotation.Inverse();
            for (Vertex& vertex : mesh.vertices) {
                // Done only after shading, which needs both lists of faces in the coordinates of
                // the whole model.
                vertex.position = back * (vertex.position - part.position);
                vertex.normal = back * vertex.normal;
            }
            Model::Part finished{part.name, part.above, part.position, part.rotation, Mesh(mesh)};
            finished.mesh.SetShadow(part.above < 0 ? ShadowShapeOf(mesh) : WithoutDetails(mesh));
            if (MeshData far = FarShapeOf(mesh); !far.indices.empty()) finished.mesh.SetFar(std::move(far));
            if (part.above >= 0) {
                const Part& above = _parts[part.above];
                // Model::Part is relative to the part above. The poses are read from _parts, which
                // still holds them relative to the whole model.
                finished.position = above.rotation.Inverse() * (part.position - above.position);
                finished.rotation = above.rotation.Inverse() * part.rotation;
            }
            model.parts.push_back(std::move(finished));
        }
        return model;
    }

    const RecipeBook& _book;
    std::vector<Part> _parts;
    std::vector<Model::Spot> _spots;
    std::vector<Clip> _clips;
    int _shapes = 0;
    size_t _faces = 0;
    uint32_t _copies = 0;
};

}  // namespace

Model BuildModel(const RecipeBook& book, const std::string& name) { return Builder(book).Build(name); }
