/*
 * Turns the clips of a model into maps of vertex positions. The constructor samples the bones once
 * for all clips; Bake() then applies these matrices to the vertices of one mesh, so several levels
 * of detail share the same samples. Each texel holds a position and, packed into its fourth
 * number, the normal.
 */
#include "packer/models/animation_baker.h"

#include <algorithm>

#include "engine/model/animation_info.h"
#include "packer/models/vector_utils.h"

namespace {

constexpr int WidestPositionMap = 1024;

Vector4 BakedTexel(const SkinnedVertex& vertex, const Matrix4& bone) {
    const Vector3 position = bone.Point(vertex.position), turned = bone.Direction(vertex.normal);
    // A bone that shrinks its part to almost nothing leaves no direction to normalize, so the
    // unturned normal is used.
    const Vector3 normal = Length(turned) > 0.001f ? Normalized(turned) : vertex.normal;
    // The encoding is coarse around -z. Swapping y and z moves this to normals that point down, which are never seen.
    return {position.x, position.y, position.z, VectorUtils::EncodeFloat3ToFloat1({normal.x, normal.z, normal.y})};
}

}  // namespace

AnimationBaker::AnimationBaker(const Model& model, std::span<const std::string> clips, int fps) {
    size_t longest = 1;
    // All clips are sampled before any animation is described, because each description needs the
    // frame count derived from the longest clip.
    for (const std::string& clip : clips)
        longest = std::max(longest, _clips.emplace_back(Sample(model, model.FindClip(clip), fps)).size());
    const int maxFrames = AnimationInfo(1, int(longest), 1).maxFrames;
    for (size_t i = 0; i < clips.size(); ++i)
        _animations.push_back(VA_AnimationData::Of(clips[i], int(_clips[i].size()), maxFrames, fps, int(i)));
}

// Samples a clip at even steps, from its start to its end.
std::vector<AnimationBaker::Frame> AnimationBaker::Sample(const Model& model, const Clip* clip, int fps) {
    ModelPose pose(model);
    const std::vector<Matrix4> rest = pose.Places();
    const int steps = clip ? std::max(1, int(clip->length * float(fps))) : 1;
    // One frame more than steps, so that both ends are included: 2 seconds at 15 frames per second
    // give 30 steps and 31 frames.
    std::vector<Frame> frames(clip ? steps + 1 : 1);
    for (size_t i = 0; i < frames.size(); ++i) {
        if (clip) pose.Show(*clip, float(i) / float(steps));
        frames[i] = pose.Places();
        // The vertices are already placed as in the rest pose. Undoing that pose first makes the
        // matrix the identity for a bone at rest.
        for (size_t bone = 0; bone < rest.size(); ++bone) frames[i][bone] = frames[i][bone] * rest[bone].Inverse();
    }
    return frames;
}

// Needs at least one clip, as it reads the first animation. Each map lists all vertices of the
// first frame, then those of the next, in the order of the mesh.
BakedShape AnimationBaker::Bake(const MeshSimplifier::IndexedMesh& mesh) const {
    const int count = int(mesh.vertices.size());
    const AnimationInfo info(count, _animations.front().maxFrames, std::min(count, WidestPositionMap));
    BakedShape shape = {{{mesh.vertices.begin(), mesh.vertices.end()}, mesh.indices}, info.textureWidth, {}};
    for (int i = 0; i < count; ++i) shape.mesh.vertices[i].uv = info.PositionUV(i);
    for (const std::vector<Frame>& clip : _clips) {
        std::vector<Vector4>& map = shape.positionMaps.emplace_back();
        for (const Frame& frame : clip) {
            for (const SkinnedVertex& vertex : mesh.vertices) map.push_back(BakedTexel(vertex, frame[vertex.bone]));
        }
    }
    return shape;
}
