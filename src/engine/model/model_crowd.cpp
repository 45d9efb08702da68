/*
 * Gathers placements by model and part, so that each part's mesh is drawn once for all its
 * untinted copies and once for the tinted ones. Add takes the parts from clips that are unrolled
 * into frames at first use, while AddPosed takes them from the caller. Clear empties the
 * placements but keeps those frames. Models are known by their address, so they must stay in place
 * and keep their clips while the crowd is in use.
 */
#include "engine/model/model_crowd.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double FramesPerSecond = 30;

}  // namespace

void ModelCrowd::Clear() {
    for (auto& [model, kind] : _kinds) {
        for (std::vector<Matrix4>& places : kind.places) places.clear();
        for (std::vector<Matrix4>& places : kind.tintedPlaces) places.clear();
        kind.tints.clear();
        kind.opacities.clear();
    }
}

void ModelCrowd::Add(const Model& model, const Matrix4& place, std::string_view clip, double seconds, ModelTint tint) {
    Kind& kind = _kinds[&model];
    Put(kind, place, {PartsOf(model, kind, clip, seconds), model.parts.size()}, tint);
}

void ModelCrowd::AddPosed(const Model& model, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint) {
    Put(_kinds[&model], place, parts, tint);
}

void ModelCrowd::Put(Kind& kind, const Matrix4& place, std::span<const Matrix4> parts, ModelTint tint) {
    // A tint equal to the default counts as none.
    const bool isTinted = tint != ModelTint();
    if (isTinted) {
        kind.tints.push_back(tint.color);
        kind.opacities.push_back(tint.opacity);
    }
    std::vector<std::vector<Matrix4>>& places = isTinted ? kind.tintedPlaces : kind.places;
    places.resize(parts.size());
    // Every part's list gets one entry per model, so index i in the tinted lists matches index i
    // in `tints` and `opacities`. All calls for a model must pass the same number of parts.
    for (size_t part = 0; part < parts.size(); ++part) places[part].push_back(place * parts[part]);
}

const Matrix4* ModelCrowd::PartsOf(const Model& model, Kind& kind, std::string_view clip, double seconds) {
    // A model with a single part is always shown at rest, even if it has the clip.
    const Clip* wanted = model.parts.size() > 1 && !clip.empty() ? model.FindClip(clip) : nullptr;
    auto frames = std::ranges::find(kind.clips, wanted, &Frames::clip);
    if (frames == kind.clips.end()) frames = kind.clips.insert(frames, Unroll(model, wanted));

    const size_t count = frames->places.size() / model.parts.size();
    const auto frame = size_t(std::max(0.0, seconds * FramesPerSecond));
    // With 30 frames, 1.5 seconds is frame 45: a loop shows frame 15, and any other clip holds its
    // last, 29. Negative times show frame 0, and the model at rest has just one frame.
    return &frames->places[(wanted && wanted->loop ? frame % count : std::min(frame, count - 1)) * model.parts.size()];
}

ModelCrowd::Frames ModelCrowd::Unroll(const Model& model, const Clip* clip) {
    ModelPose pose(model);
    if (!clip) return {clip, pose.Places()};
    Frames frames{clip, {}};
    const int count = std::max(1, int(std::lround(clip->length * FramesPerSecond)));
    for (int frame = 0; frame < count; ++frame) {
        // A loop stops one step short of 1, since frame 0 follows: 30 frames end at 29/30. Other
        // clips end exactly at 1. The inner maximum avoids 0/0 for a single frame.
        pose.Show(*clip, float(frame) / float(clip->loop ? count : std::max(1, count - 1)));
        const std::vector<Matrix4> places = pose.Places();
        frames.places.insert(frames.places.end(), places.begin(), places.end());
    }
    return frames;
}

void ModelCrowd::Draw(DrawList& list, const Material& material) const {
    for (const auto& [model, kind] : _kinds) {
        for (size_t part = 0; part < kind.places.size(); ++part) {
            if (!kind.places[part].empty()) list.DrawInstances(model->parts[part].mesh, material, kind.places[part]);
        }
        // After Clear the tinted lists still exist but are empty, so this skips them.
        if (kind.tints.empty()) continue;
        for (size_t part = 0; part < kind.tintedPlaces.size(); ++part) {
            list.DrawInstances(model->parts[part].mesh, material, kind.tintedPlaces[part],
                               {{"_Tint", kind.tints}, {"_Opacity", kind.opacities}});
        }
    }
}
