/*
 * Reads and writes all models as one binary file, and hands them out by name. WriteModels packs
 * the meshes into one run of bytes while it gathers their sizes for the JSON. The constructor
 * takes the JSON first and then walks the run in the same order, as no offsets are stored. The
 * order of models, parts and meshes must therefore agree on both sides. Get fills in a box for an
 * unknown name.
 */
#include "engine/model/models.h"

#include <fmt/format.h>

#include <cmath>
#include <cstring>
#include <limits>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/record/math_json.h"

namespace {

// The file's format: the length of the JSON, the contents as JSON, then the vertices and triangles of all meshes.
struct StoredMesh {
    // Only the counts are in the JSON. They tell the reader how many bytes of the run belong to
    // this mesh.
    uint32_t corners = 0, indices = 0;
    RECORD(StoredMesh, corners, indices)
};

struct StoredPart {
    std::string name;
    int above = -1;
    Vector3 position;
    Quaternion rotation;
    StoredMesh mesh, shadow, far;  // `far` is empty if `mesh` also serves from afar.
    RECORD(StoredPart, name, above, position, rotation, mesh, shadow, far)
};

struct StoredModel {
    std::string name;
    std::vector<StoredPart> parts;
    std::vector<Model::Spot> spots;
    std::vector<Clip> clips;
    RECORD(StoredModel, name, parts, spots, clips)
};

// Written to the file as it lies in memory, so a change to the fields or their order changes the
// format.
struct StoredCorner {
    std::array<int16_t, 3> position;  // In 1/1024 of a tile.
    std::array<int8_t, 3> normal;
    std::array<uint8_t, 3> color;
    uint8_t glow, sway;
};
// 6 bytes of position, 3 of normal, 3 of colour and 2 more. Padding would put undefined bytes in
// the file.
static_assert(sizeof(StoredCorner) == 14);

constexpr float PositionSteps = 1024;

template <typename Integer>
Integer InSteps(float value, float steps) {
    using Limits = std::numeric_limits<Integer>;
    // Clamps before rounding, so values out of range stop at the limit instead of wrapping around.
    // For positions the limit is just under 32 tiles: 32767 / 1024.
    return Integer(std::lround(std::clamp(value * steps, float(Limits::min()), float(Limits::max()))));
}

// 1.25 tiles become 1280 steps, and a normal of -1 becomes -127. The alpha of the colour is not
// stored.
StoredCorner Pack(const Vertex& vertex) {
    const auto& [position, normal, color, uv] = vertex;
    const auto place = [](float value) { return InSteps<int16_t>(value, PositionSteps); };
    const auto direction = [](float value) { return InSteps<int8_t>(value, 127); };
    const auto share = [](float value) { return InSteps<uint8_t>(value, 255); };
    return {{place(position.x), place(position.y), place(position.z)},
            {direction(normal.x), direction(normal.y), direction(normal.z)},
            {share(color.r), share(color.g), share(color.b)},
            share(uv.x),
            share(uv.y)};
}

Vertex Unpack(const StoredCorner& stored) {
    const auto& [place, direction, color, glow, sway] = stored;
    return {Vector3{float(place[0]), float(place[1]), float(place[2])} / PositionSteps,
            Normalized(Vector3{float(direction[0]), float(direction[1]), float(direction[2])}),
            Color{float(color[0]) / 255, float(color[1]) / 255, float(color[2]) / 255},
            Vector2{float(glow), float(sway)} / 255};
}

template <typename T>
void Append(std::string& bytes, const T& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// Reads values from a file that may be damaged.
class Bytes {
public:
    // Keeps only a view, so the text must outlive this object and all views that Take returns.
    explicit Bytes(std::string_view bytes) : _left(bytes) {}

    template <typename T>
    T Take() {
        T value;
        // Copying works at any address, while values in the file need not be aligned.
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }

    std::string_view Take(size_t count) {
        if (count > _left.size()) throw std::runtime_error("the file of the models is cut off");
        const std::string_view taken = _left.substr(0, count);
        _left.remove_prefix(count);
        return taken;
    }

private:
    std::string_view _left;
};

StoredMesh PackMesh(const MeshData& mesh, std::string_view model, std::string& bytes) {
    // Indices are stored in 16 bits, so more corners could not all be addressed.
    if (mesh.vertices.size() > std::numeric_limits<uint16_t>::max())
        throw std::runtime_error(fmt::format("{} has too many corners", model));
    for (const Vertex& vertex : mesh.vertices) Append(bytes, Pack(vertex));
    for (const uint32_t index : mesh.indices) Append(bytes, uint16_t(index));
    return {uint32_t(mesh.vertices.size()), uint32_t(mesh.indices.size())};
}

// Reads exactly what PackMesh appends: all corners, then all indices.
MeshData UnpackMesh(StoredMesh stored, Bytes& bytes) {
    MeshData mesh;
    // Grows the list as it reads instead of reserving `corners` first. A false count then ends in
    // the exception from Take, not in a huge allocation.
    for (uint32_t i = 0; i < stored.corners; ++i) mesh.vertices.push_back(Unpack(bytes.Take<StoredCorner>()));
    for (uint32_t i = 0; i < stored.indices; ++i) {
        mesh.indices.push_back(bytes.Take<uint16_t>());
        // Keeps an index from pointing past the corners.
        if (mesh.indices.back() >= stored.corners) throw std::runtime_error("the file of the models is damaged");
    }
    return mesh;
}

// Covers the main meshes at rest. Shadows, far meshes and the reach of clips are not included.
Bounds ExtentOf(const Model& model) {
    Bounds extent;
    const std::vector<Matrix4> places = ModelPose(model).Places();
    for (size_t i = 0; i < places.size(); ++i) {
        for (const Vertex& vertex : model.parts[i].mesh.Data().vertices)
            extent.Include(places[i].Point(vertex.position));
    }
    return extent;
}

Model Unpack(const StoredModel& stored, Bytes& bytes) {
    Model model{.spots = stored.spots, .clips = stored.clips};
    for (const StoredPart& part : stored.parts) {
        // A parent must come before its children, because FindPlaces looks it up in the places
        // found so far. The third part may name 0, 1 or none.
        if (part.above >= int(model.parts.size())) throw std::runtime_error("the file of the models is damaged");
        Mesh mesh(UnpackMesh(part.mesh, bytes));
        mesh.SetShadow(UnpackMesh(part.shadow, bytes));
        if (part.far.indices > 0) mesh.SetFar(UnpackMesh(part.far, bytes));
        model.parts.push_back({part.name, part.above, part.position, part.rotation, std::move(mesh)});
    }
    // Needs all parts in place, so it comes last.
    model.extent = ExtentOf(model);
    return model;
}

// Four quarter turns of one side and a top make a box 0.8 wide and high, standing on the ground
// without a bottom.
Model MissingModel() {
    constexpr Color Alarming = Color::Hex(0xFF3DBB);
    MeshData box;
    for (int side = 0; side < 4; ++side) {
        const Quaternion turn = Quaternion::FromEuler({0, 90.0f * float(side), 0});
        box.AddFace({turn * Vector3{-0.4f, 0, -0.4f}, turn * Vector3{-0.4f, 0.8f, -0.4f},
                     turn * Vector3{0.4f, 0.8f, -0.4f}, turn * Vector3{0.4f, 0, -0.4f}},
                    Alarming);
    }
    box.AddFace({{-0.4f, 0.8f, -0.4f}, {-0.4f, 0.8f, 0.4f}, {0.4f, 0.8f, 0.4f}, {0.4f, 0.8f, -0.4f}}, Alarming);
    Model model;
    model.parts.push_back({.mesh = Mesh(std::move(box))});
    model.extent = ExtentOf(model);
    return model;
}

}  // namespace

Models::Models(const std::filesystem::path& file) {
    const std::optional<std::string> content = ReadFile(file);
    if (!content) throw std::runtime_error(fmt::format("there is no {}", file.string()));
    Bytes bytes(*content);
    std::vector<StoredModel> models;
    // The inner Take reads the length, and the outer one that many bytes. `bytes` then stands at
    // the first mesh.
    ReadJson(bytes.Take(bytes.Take<uint32_t>()), models, file.filename().string());
    for (const StoredModel& model : models) _models[model.name] = Unpack(model, bytes);
}

// Sorted by name, and includes the missing names that Get has filled in.
std::vector<std::string> Models::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, model] : _models) names.push_back(name);
    return names;
}

const Model& Models::Get(const std::string& name) {
    // Inserts an empty model only if the name is new. The box then stays in the map, so the next
    // call finds it and logs nothing. Entries of a std::map do not move, which keeps earlier
    // references valid.
    const auto [model, isMissing] = _models.try_emplace(name);
    if (isMissing) {
        LogError("There is no model called {}.", name);
        model->second = MissingModel();
    }
    return model->second;
}

void WriteModels(const std::filesystem::path& file, const std::map<std::string, Model>& models) {
    std::vector<StoredModel> contents;
    std::string meshes;
    for (const auto& [name, model] : models) {
        // This reference is valid only until the next `emplace_back`, so it must not be kept
        // beyond this round.
        StoredModel& stored = contents.emplace_back(name);
        stored.spots = model.spots;
        stored.clips = model.clips;
        for (const Model::Part& part : model.parts) {
            // Mesh, shadow, far: Unpack reads them in this order.
            const StoredMesh mesh = PackMesh(part.mesh.Data(), name, meshes);
            const StoredMesh shadow = PackMesh(part.mesh.Shadow().Data(), name, meshes);
            // A mesh without a far version returns itself. Its counts then stay 0, which tells the
            // reader to set none.
            const bool hasFar = &part.mesh.Far() != &part.mesh;
            const StoredMesh far = hasFar ? PackMesh(part.mesh.Far().Data(), name, meshes) : StoredMesh();
            stored.parts.push_back({part.name, part.above, part.position, part.rotation, mesh, shadow, far});
        }
    }
    const std::string json = WriteJson(contents);
    std::string bytes;
    Append(bytes, uint32_t(json.size()));
    WriteFile(file, bytes + json + meshes);
}
