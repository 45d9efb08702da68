// Draws models side by side, to judge them as a player sees them. It runs in the top folder.
//
//     model_sheet MODELS PICTURE [NAME...]                 those whose names begin so; all of them without a name
//     model_sheet MODELS PICTURE --clip CLIP [NAME...]     moments of a clip
//     model_sheet MODELS PICTURE --village [DISTANCE]      a village made of them; --night, the same one later
#include <fmt/core.h>

#include <algorithm>
#include <span>

#include "engine/model/models.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "sheet.h"
#include "village.h"

namespace {

using Arguments = std::span<const std::string>;

struct Scene {
    DrawList list;
    Camera camera;
    Surroundings air;
    ShaderValues globals;
};

bool Save(Scene& scene, int width, int height, const std::string& picture) {
    const auto screen = OpenOffScreen(width, height);
    if (!screen) return false;
    Renderer renderer(*screen, "content/shaders");
    renderer.shadowMapSize = 4096;
    renderer.shadowDistance = 120;
    renderer.globals = scene.globals;
    renderer.DrawScene(scene.list, scene.camera, scene.air);
    fmt::print("{} triangles with their shadows\n", renderer.TriangleCount());
    return SavePng(renderer.Picture(), picture);
}

size_t TrianglesOf(const Model& model) {
    size_t indices = 0;
    for (const Model::Part& part : model.parts) indices += part.mesh.Data().indices.size();
    return indices / 3;
}

bool SaveSheet(Models& models, const std::string& picture, const std::string& clip, Arguments names) {
    Sheet sheet;
    for (const std::string& name : models.Names()) {
        const auto wanted = [&](const std::string& start) { return name.starts_with(start); };
        if (!names.empty() && std::ranges::none_of(names, wanted)) continue;
        const Model& model = models.Get(name);
        ModelPose pose(model);
        if (clip.empty()) {
            sheet.Add(model, pose);
        } else if (const Clip* found = model.FindClip(clip)) {
            for (int moment = 0; moment < 8; ++moment) {
                pose.Show(*found, float(moment) / 8);
                sheet.Add(model, pose);
            }
        }
        fmt::print("{}: {} triangles\n", name, TrianglesOf(model));
    }
    sheet.Arrange();
    Scene scene{.camera = sheet.View(), .air = {.fogStart = 1000, .fogEnd = 2000}};
    sheet.Draw(scene.list);
    constexpr int Width = 1560;
    return Save(scene, Width, int(Width / sheet.Aspect()), picture);
}

bool SaveVillage(Models& models, const std::string& picture, bool night, float distance) {
    const Village village(models);
    Scene scene;
    village.Draw(scene.list);
    scene.camera.fieldOfView = 30;
    scene.camera.rotation = Quaternion::FromEuler({45, 20, 0});
    scene.camera.position = village.Center() - scene.camera.rotation * Vector3{0, 0, distance};
    scene.air.fogStart = 1.4f * distance;
    scene.air.fogEnd = 4 * distance;
    if (night) {
        scene.air.sunColor = Color::Hex(0x6F8BC8);
        scene.air.sunIntensity = 0.5f;
        scene.air.skyColor = Color::Hex(0x4A5E94);
        scene.air.equatorColor = Color::Hex(0x44547E);
        scene.air.groundColor = Color::Hex(0x333C58);
        scene.air.fogColor = scene.camera.background = Color::Hex(0x33426B);
        scene.globals.Set("LampLight", Color::Hex(0xFFBE62, 0.9f));
    }
    return Save(scene, 1600, 900, picture);
}

}  // namespace

int main(int count, char** texts) {
    const std::vector<std::string> all(texts + 1, texts + count);
    if (all.size() < 2) {
        fmt::print("model_sheet MODELS PICTURE [--clip CLIP] [NAME...]\n");
        return 2;
    }
    Models models(all[0]);
    const std::string& picture = all[1];
    const Arguments options = Arguments(all).subspan(2);
    const std::string option = options.empty() ? "" : options[0];
    bool saved;
    if (option == "--village" || option == "--night")
        saved = SaveVillage(models, picture, option == "--night", options.size() > 1 ? std::stof(options[1]) : 44);
    else if (option == "--clip" && options.size() > 1)
        saved = SaveSheet(models, picture, options[1], options.subspan(2));
    else
        saved = SaveSheet(models, picture, "", options);
    return saved ? 0 : 1;
}
