#pragma once

#include <span>

#include "engine/model/animation_library.h"
#include "packer/models/skinned_mesh.h"

// Computes where every vertex of a model is in every frame of some clips. Bake() takes one level of detail.
class AnimationBaker {
public:
    // A clip that the model lacks becomes one frame of the model at rest.
    AnimationBaker(const Model& model, std::span<const std::string> clips, int fps);

    const std::vector<VA_AnimationData>& Animations() const { return _animations; }
    BakedShape Bake(const MeshSimplifier::IndexedMesh& mesh) const;

private:
    using Frame = std::vector<Matrix4>;  // For each bone, the matrix from its rest position to its current one.

    static std::vector<Frame> Sample(const Model& model, const Clip* clip, int fps);

    std::vector<std::vector<Frame>> _clips;
    std::vector<VA_AnimationData> _animations;
};
