/*
 * Looks up the named things of a model and turns clips into placements of its parts. A pose holds
 * one change per part, in the order of the model's parts. Show and the setters from FindField
 * write these changes through ForEachNumber, and FindPlaces combines them with the placements at
 * rest.
 */
#include "engine/model/model.h"

#include <algorithm>
#include <optional>

namespace {

template <typename T>
const T* FindByName(const std::vector<T>& things, std::string_view name) {
    // With duplicate names, the first one wins. The result points into the list, so it is valid
    // only until the list changes.
    const auto found = std::ranges::find(things, name, [](const T& thing) { return std::string_view(thing.name); });
    return found == things.end() ? nullptr : &*found;
}

}  // namespace

const Model::Part* Model::FindPart(std::string_view part) const { return FindByName(parts, part); }
const Clip* Model::FindClip(std::string_view clip) const { return FindByName(clips, clip); }
const Model::Spot* Model::FindSpot(std::string_view spot) const { return FindByName(spots, spot); }

ModelPose::ModelPose(const Model& model) : _model(model), _moved(model.parts.size()) {}

void ModelPose::Rest() { std::ranges::fill(_moved, Moved()); }

// Splits "sails.turnZ" into the part "sails", the kind "turn" and the axis "Z", and visits that
// number in every part of that name. Only "scale" may omit the axis, and then means all three. An
// unknown field visits nothing.
template <typename Visit>
void ModelPose::ForEachNumber(std::string_view field, Visit visit) {
    constexpr std::pair<std::string_view, Vector3 Moved::*> Kinds[] = {
        {"move", &Moved::move}, {"turn", &Moved::turn}, {"scale", &Moved::scale}};
    constexpr float Vector3::*Axes[] = {&Vector3::x, &Vector3::y, &Vector3::z};

    const std::string_view part = field.substr(0, field.find('.'));
    // Without a dot, `part` is the whole field. The limit then gives an empty change instead of a
    // start beyond the end, which would throw.
    const std::string_view change = field.substr(std::min(part.size() + 1, field.size()));
    for (size_t i = 0; i < _moved.size(); ++i) {
        if (_model.parts[i].name != part) continue;
        for (const auto& [name, kind] : Kinds) {
            if (!change.starts_with(name)) continue;
            const std::string_view axis = change.substr(name.size());
            for (int number = 0; number < 3; ++number) {
                const bool all = axis.empty() && name == "scale";
                if (all || (axis.size() == 1 && axis[0] == "XYZ"[number])) visit(_moved[i].*kind.*Axes[number]);
            }
        }
    }
}

std::function<void(float)> ModelPose::FindField(const std::string& field) {
    std::vector<float*> numbers;
    ForEachNumber(field, [&](float& number) { numbers.push_back(&number); });
    if (numbers.empty()) return {};
    // The setter holds pointers into `_moved`, so it must not outlive the pose, and the list must
    // not be resized.
    return [numbers](float value) {
        for (float* number : numbers) *number = value;
    };
}

void ModelPose::Show(const Clip& clip, float time, float weight) {
    for (const ClipTrack& track : clip.tracks) {
        const float value = track.curve.At(time);
        // Blends from the current number, so clips can be layered: 10 with a curve at 30 and a
        // weight of 0.25 becomes 15. Fields without a track keep their value until Rest.
        ForEachNumber(track.field, [&](float& number) { number = Lerp(number, value, weight); });
    }
}

std::vector<Matrix4> ModelPose::Places() const {
    std::vector<Matrix4> places;
    FindPlaces(places);
    return places;
}

void ModelPose::FindPlaces(std::vector<Matrix4>& places) const {
    places.clear();
    for (size_t i = 0; i < _moved.size(); ++i) {
        const Model::Part& part = _model.parts[i];
        const auto& [move, turn, scale] = _moved[i];
        const Matrix4 place = Matrix4::Placed(part.position + move, part.rotation * Quaternion::FromEuler(turn), scale);
        // The parent's placement is already complete because parents come first. Children thus
        // inherit its movement, turn and scale.
        places.push_back(part.above < 0 ? place : places[part.above] * place);
    }
}
