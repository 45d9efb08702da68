#pragma once

#include "engine/draw/draw_list.h"

// Cover is for full-screen passes and the interface. It has no depth test.
enum class Pass { Shadow, Normals, Opaque, Transparent, Cover };

// A mesh that the GPU draws `count` times at once.
struct Batch {
    const Mesh* mesh;
    const Material* material;
    const ShaderValues* values;
    size_t count;
    size_t firstInput, inputCount;
};

// A shader input that differs between instances, such as their places.
struct BatchInput {
    ValueName name;
    size_t offset;  // Where the first instance's value is in BatchList::Data().
    size_t valueBytes;
};

// How far a shadow reaches for each unit of height above `ground`.
struct ShadowFall {
    Vector3 reach;
    float ground = 0;
};

// A draw list that is sorted and culled for one pass.
class BatchList {
public:
    // `toPicture` is the view-projection matrix.
    void Build(const DrawList& list, Pass pass, const Matrix4& toPicture, ShadowFall shadows = {});

    std::span<const Batch> Batches() const { return _batches; }
    std::span<const BatchInput> Inputs(const Batch& batch) const {
        return std::span(_inputs).subspan(batch.firstInput, batch.inputCount);
    }
    std::span<const std::byte> Data() const { return _data; }

private:
    class Frustum;
    using Item = DrawList::Item;

    struct SortKey {
        int layer;
        float nearness;   // For transparent items, which are drawn back to front.
        uint32_t leader;  // The first of the items that are drawn together.
        uint32_t item;

        auto operator<=>(const SortKey&) const = default;
    };

    struct Instance {
        float distance;
        uint32_t item, index;
        const Matrix4* place;

        auto operator<=>(const Instance&) const = default;
    };

    void MakeSortKeys(const DrawList& list, Pass pass, const Matrix4& toPicture);
    void JoinAlike(const DrawList& list);
    void AddBatches(const DrawList& list, std::span<const SortKey> alike, Pass pass, const Frustum& frustum);
    void AddBatch(const DrawList& list, const Item& first, const Mesh& mesh, std::span<const Instance> instances);
    void FindVisible(const DrawList& list, std::span<const SortKey> alike, const Frustum& frustum);
    void Append(std::span<const std::byte> value) { _data.insert(_data.end(), value.begin(), value.end()); }

    std::vector<SortKey> _keys;
    std::vector<Instance> _visible;
    std::vector<Batch> _batches;
    std::vector<BatchInput> _inputs;
    std::vector<std::byte> _data;
};
