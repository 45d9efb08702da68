/*
 * Turns a DrawList into batches for one pass. Build makes a sort key for each item that belongs to
 * the pass, lets alike items share a leader, and sorts. Each run of keys with the same leader is
 * then culled, split into near and distant instances, and written out. A batch refers to its
 * inputs by position in _inputs, and these refer to bytes in _data by offset, so both arrays can
 * grow meanwhile. The next Build overwrites the results.
 */
#include "engine/draw/batch_list.h"

#include <algorithm>
#include <cmath>
#include <tuple>

// The six planes around the picture, which face inwards: a point's distance from a plane is
// negative when it lies outside. Unit length makes these distances count in world units.
class BatchList::Frustum {
public:
    Frustum(const Matrix4& toPicture, ShadowFall shadows) : _shadows(shadows) {
        const auto row = [&](int i) {
            const auto& c = toPicture.columns;
            return Vector4{(&c[0].x)[i], (&c[1].x)[i], (&c[2].x)[i], (&c[3].x)[i]};
        };
        const Vector4 w = row(3);
        // A point is in the picture while x, y and z lie between -w and w, so each axis gives the
        // two planes w + row and w - row. The near plane ends up at index 4, where Distance
        // expects it.
        for (int axis = 0; axis < 3; ++axis) {
            _planes[2 * axis] = UnitPlane(w + row(axis));
            _planes[2 * axis + 1] = UnitPlane(w - row(axis));
        }
        _zoom = Length(Vector3{row(1).x, row(1).y, row(1).z});
    }

    // Whether the mesh's bounding box, or the shadow of that box, reaches into the picture.
    bool Sees(const Mesh& mesh, const Matrix4& place) const {
        const auto& c = place.columns;
        const Vector3 middle = mesh.Extent().Center(), half = mesh.Extent().Size() / 2;
        const Vector4 center = c[0] * middle.x + c[1] * middle.y + c[2] * middle.z + c[3];
        // The signed distance of the box's farthest corner along the plane's normal. The absolute
        // values pick that corner for turned and mirrored boxes too.
        const auto farthestAlong = [&](Vector4 plane) {
            return Dot(plane, center) + std::abs(Dot(plane, c[0])) * half.x + std::abs(Dot(plane, c[1])) * half.y +
                   std::abs(Dot(plane, c[2])) * half.z;
        };
        // The shadow's offset grows with the height of the box's top above the ground. With a
        // reach of 0.5 along x and a top 3 units up, it is 1.5.
        const Vector3 reach = _shadows.reach * std::max(0.0f, farthestAlong({0, 1, 0, -_shadows.ground}));
        return std::ranges::all_of(_planes, [&](const Vector4& plane) {
            const float nearer = Dot(Vector3{plane.x, plane.y, plane.z}, reach);
            // A box that ends 1 unit outside a plane still counts if its shadow reaches 1.5 units
            // inwards, as -1 + 1.5 >= 0. The test can keep a box that is just out of sight near a
            // corner.
            return farthestAlong(plane) + std::max(0.0f, nearer) >= 0;
        });
    }

    // The distance from the near plane.
    float Distance(const Matrix4& place) const { return Dot(_planes[4], place.columns[3]); }

    // The distance beyond which Mesh::Far is drawn.
    float FarFrom() const {
        constexpr float TilesSeen = 16;
        // In a perspective view, about 2 * distance / _zoom units fit into the picture's height,
        // which makes 16 at this distance. At 60 degrees, _zoom is about 1.73 and the result about
        // 13.9.
        return TilesSeen * _zoom / 2;
    }

private:
    static Vector4 UnitPlane(Vector4 plane) { return plane / Length(Vector3{plane.x, plane.y, plane.z}); }

    std::array<Vector4, 6> _planes;
    float _zoom;
    ShadowFall _shadows;
};

namespace {

bool BelongsTo(const Material& material, Pass pass) {
    // Opaque materials that stay on top count as not solid, so they are drawn in the transparent
    // pass.
    const bool solid = material.blend == Blend::Opaque && !material.alwaysOnTop;
    switch (pass) {
        case Pass::Shadow:
            return solid && material.castsShadow;
        case Pass::Normals:
        case Pass::Opaque:
            return solid;
        case Pass::Transparent:
            return !solid;
        case Pass::Cover:
            return true;
    }
    return false;
}

}  // namespace

void BatchList::Build(const DrawList& list, Pass pass, const Matrix4& toPicture, ShadowFall shadows) {
    _batches.clear();
    _inputs.clear();
    _data.clear();
    MakeSortKeys(list, pass, toPicture);
    // Relies on the order of the enum. Transparent and Cover items stay single, since joining them
    // would change the order in which they are drawn.
    if (pass < Pass::Transparent) JoinAlike(list);
    std::ranges::sort(_keys);

    const Frustum frustum(toPicture, shadows);
    for (auto first = _keys.begin(); first != _keys.end();) {
        // Items with one leader share a material and have nearness 0, so the sort has put them
        // next to each other.
        const auto last = std::find_if(first, _keys.end(), [&](SortKey key) { return key.leader != first->leader; });
        AddBatches(list, {first, last}, pass, frustum);
        first = last;
    }
}

void BatchList::MakeSortKeys(const DrawList& list, Pass pass, const Matrix4& toPicture) {
    constexpr int OnTop = 1 << 20;
    _keys.clear();
    for (uint32_t i = 0; i < list._items.size(); ++i) {
        const Item& item = list._items[i];
        if (!BelongsTo(*item.material, pass)) continue;
        // At first, each item is its own leader.
        SortKey key = {item.material->order, 0, i, i};
        if (pass == Pass::Transparent) {
            if (item.material->alwaysOnTop) key.layer += OnTop;
            if (item.firstPlace != DrawList::None) {
                // The first place stands for the whole item, however many instances it has.
                const Vector3 center = list._places[item.firstPlace].Point(item.mesh->Extent().Center());
                const float distance = toPicture.Point(center).z;
                // Negated, so that the farther item sorts first: depth 0.9 becomes -0.9 and comes
                // before -0.2.
                if (!std::isnan(distance)) key.nearness = -distance;  // NaN would break the sort order.
            }
        }
        _keys.push_back(key);
    }
}

void BatchList::JoinAlike(const DrawList& list) {
    const auto kind = [&](SortKey key) {
        const Item& item = list._items[key.item];
        const bool alone = item.columnCount > 0 || item.firstPlace == DrawList::None;
        // Meshes, materials and values are compared by address. An item with columns or without
        // places gets a number of its own, because AddBatch reads columns and the lack of places
        // from the first item alone. The + 1 keeps item 0 apart from the 0 that joinable items
        // share.
        return std::tuple(item.mesh, item.material, item.values, alone ? key.item + 1 : 0);
    };
    // Only brings equal draws together. Build then sorts them into the order in which they are drawn.
    std::ranges::sort(_keys, {}, [&](SortKey key) { return std::tuple(kind(key), key.item); });
    for (size_t i = 1; i < _keys.size(); ++i) {
        // Passes the leader down the run. If items 2, 5 and 7 are alike, all three get leader 2.
        if (kind(_keys[i]) == kind(_keys[i - 1])) _keys[i].leader = _keys[i - 1].leader;
    }
}

void BatchList::FindVisible(const DrawList& list, std::span<const SortKey> alike, const Frustum& frustum) {
    _visible.clear();
    for (const SortKey key : alike) {
        const Item& item = list._items[key.item];
        for (uint32_t i = 0; i < item.count; ++i) {
            const Matrix4* place = item.firstPlace == DrawList::None ? nullptr : &list._places[item.firstPlace + i];
            if (!place || frustum.Sees(*item.mesh, *place)) {
                // Instances without a place cannot be culled, so they are kept with distance 0.
                _visible.push_back({place ? frustum.Distance(*place) : 0, key.item, i, place});
            }
        }
    }
}

// Adds a batch of near instances, and one of distant instances if they have a simpler shape.
void BatchList::AddBatches(const DrawList& list, std::span<const SortKey> alike, Pass pass, const Frustum& frustum) {
    const Item& first = list._items[alike.front().item];
    const Mesh& mesh = pass == Pass::Shadow ? first.mesh->Shadow() : *first.mesh;
    if (mesh.Data().indices.empty()) return;
    FindVisible(list, alike, frustum);
    const bool hasFar = &mesh.Far() != &mesh;
    if (pass == Pass::Opaque || hasFar)
        std::ranges::sort(_visible);  // Near things first: they hide others, and `far` needs this order.
    // Splits the sorted instances at the first one that is at least FarFrom away. Without a
    // simpler shape, the second part is empty and AddBatch skips it.
    const auto far =
        hasFar ? std::ranges::lower_bound(_visible, frustum.FarFrom(), {}, &Instance::distance) : _visible.end();
    AddBatch(list, first, mesh, {_visible.begin(), far});
    AddBatch(list, first, mesh.Far(), {far, _visible.end()});
}

void BatchList::AddBatch(const DrawList& list, const Item& first, const Mesh& mesh,
                         std::span<const Instance> instances) {
    if (instances.empty()) return;
    Batch batch = {&mesh, first.material, first.values, instances.size(), _inputs.size(), 0};
    if (first.firstPlace != DrawList::None) {
        // The offset is noted before the values are appended, so it points at the first of them.
        _inputs.push_back({"Place", _data.size(), sizeof(Matrix4)});
        for (const Instance& instance : instances) Append(std::as_bytes(std::span(instance.place, 1)));
    }
    for (const auto& column : std::span(list._columns).subspan(first.firstColumn, first.columnCount)) {
        _inputs.push_back({column.name, _data.size(), column.valueBytes});
        const auto values = std::span(list._columnData).subspan(column.data);
        for (const Instance& instance : instances) {
            // Copies the values of visible instances only, in their order, so that the same
            // position in each input belongs to the same instance. With 16-byte values and
            // instances 0 and 3 visible, bytes 0 to 15 and 48 to 63 end up side by side.
            Append(values.subspan(instance.index * column.valueBytes, column.valueBytes));
        }
    }
    batch.inputCount = _inputs.size() - batch.firstInput;
    _batches.push_back(batch);
}
