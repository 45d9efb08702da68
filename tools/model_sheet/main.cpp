// Draws models side by side, to judge them as a player sees them.
//
//     model_sheet MODELS PICTURE [NAME...]     those whose names begin so; all of them without a name
//     model_sheet MODELS PICTURE --village [DISTANCE]     a village made of them, or --night, the same one later
#include <fmt/core.h>

#include <algorithm>

#include "engine/model/models.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "village.h"

namespace {

struct Placed {
    const Model* model;
    Matrix4 place;
};

float WidthOf(const Model& model) {
    float width = 0.3f;
    const std::vector<Matrix4> places = ModelPose(model).Places();
    for (size_t i = 0; i < places.size(); ++i) {
        for (const Vertex& vertex : model.parts[i].mesh.Data().vertices) {
            const Vector3 corner = places[i].Point(vertex.position);
            width = std::max({width, std::abs(corner.x), std::abs(corner.z)});
        }
    }
    return 2 * width;
}

size_t TrianglesOf(const Model& model) {
    size_t indices = 0;
    for (const Model::Part& part : model.parts) indices += part.mesh.Data().indices.size();
    return indices / 3;
}

int DrawVillage(Models& models, const char* picture, bool night, float distance) {
    const auto screen = OpenOffScreen(1600, 900);
    if (!screen) return 1;
    Renderer renderer(*screen, SOURCE_DIR "/content/shaders");
    const Village village(models);
    DrawList list;
    village.Draw(list);
    Camera camera;
    camera.fieldOfView = 30;
    camera.rotation = Quaternion::FromEuler({45, 20, 0});
    camera.position = village.Center() - camera.rotation * Vector3{0, 0, distance};
    Surroundings air;
    air.fogStart = 1.4f * distance;
    air.fogEnd = 4 * distance;
    if (night) {
        air.sunColor = Color::Hex(0x6F8BC8);
        air.sunIntensity = 0.5f;
        air.skyColor = Color::Hex(0x4A5E94);
        air.equatorColor = Color::Hex(0x44547E);
        air.groundColor = Color::Hex(0x333C58);
        air.fogColor = camera.background = Color::Hex(0x33426B);
        renderer.globals.Set("LampLight", Color::Hex(0xFFBE62, 0.9f));
    }
    renderer.DrawScene(list, camera, air);
    fmt::print("{} triangles\n", renderer.TriangleCount());
    return SavePng(renderer.Picture(), picture) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return fmt::print("model_sheet MODELS PICTURE [NAME...]\n"), 2;
    Models models(arguments[1]);
    const std::string_view option = count > 3 ? arguments[3] : "";
    if (option == "--village" || option == "--night") {
        const float distance = count > 4 ? std::strtof(arguments[4], nullptr) : 44;
        return DrawVillage(models, arguments[2], option == "--night", distance);
    }
    std::vector<const Model*> chosen;
    float area = 0;
    for (const std::string& name : models.Names()) {
        const auto wanted = [&](const char* start) { return name.starts_with(start); };
        if (count > 3 && std::none_of(arguments + 3, arguments + count, wanted)) continue;
        chosen.push_back(&models.Get(name));
        area += std::pow(WidthOf(*chosen.back()) + 0.4f, 2.0f);
        fmt::print("{}: {} triangles\n", name, TrianglesOf(*chosen.back()));
    }

    const float rowWidth = std::clamp(std::sqrt(area) * 2.1f, 1.5f, 22.0f);
    const Quaternion turn = Quaternion::FromEuler({0, 32, 0});
    std::vector<Placed> sheet;
    float x = 0, z = 0, depth = 0;
    for (const Model* model : chosen) {
        const float width = WidthOf(*model) * 1.2f + 0.2f;
        if (x > 0 && x + width > rowWidth) {
            x = 0;
            z -= depth + 0.2f;
            depth = 0;
        }
        depth = std::max(depth, width + model->height * 0.8f);
        // Buildings have their door on the near side, figures look to the far one.
        const bool looksAway = model->FindPart("figure");
        sheet.push_back({model, Matrix4::Placed({x + width / 2, 0, z - width / 2 - model->height * 0.8f},
                                                looksAway ? Quaternion::FromEuler({0, 212, 0}) : turn)});
        x += width;
    }
    z -= depth;

    const float margin = 0.3f, seenDepth = -z * 0.7071f + 2 * margin;
    const int width = 1560, height = int(float(width) * seenDepth / (rowWidth + 2 * margin));
    const auto screen = OpenOffScreen(width, height);
    if (!screen) return 1;
    Renderer renderer(*screen, SOURCE_DIR "/content/shaders");
    renderer.shadowMapSize = 4096;
    renderer.shadowDistance = 120;
    DrawList list;
    const Material solid("standard");
    MeshData ground;
    ground.AddFace({{-40, 0, z - 40}, {-40, 0, 40}, {60, 0, 40}, {60, 0, z - 40}}, Color::Hex(0x94AB58));
    const Mesh grass(std::move(ground));
    list.Draw(grass, solid, {});
    for (const auto& [model, place] : sheet) {
        const std::vector<Matrix4> places = ModelPose(*model).Places();
        for (size_t i = 0; i < places.size(); ++i) list.Draw(model->parts[i].mesh, solid, place * places[i]);
    }
    Camera camera;
    camera.rotation = Quaternion::FromEuler({45, 0, 0});
    camera.orthographicSize = seenDepth / 2;
    camera.position = Vector3{rowWidth / 2, 0, z / 2} - camera.rotation * Vector3{0, 0, 60};
    camera.far = 200;
    Surroundings air;
    air.fogStart = 1000;
    air.fogEnd = 2000;
    renderer.DrawScene(list, camera, air);
    SavePng(renderer.Picture(), arguments[2]);
}
