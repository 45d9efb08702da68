#include <fmt/core.h>

#include <algorithm>
#include <span>
#include <stdexcept>

#include "engine/files/folders.h"
#include "engine/model/models.h"
#include "engine/program/program.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "sheet.h"
#include "village.h"

namespace {

constexpr std::string_view Usage = R"(model_sheet: draws models side by side, as a player sees them
  MODELS        the packed models: Models.bin in the build's data folder
  PICTURE       the PNG file to write
  [NAME...]     draws only the models whose names begin like this
  --clip CLIP   draws eight moments of this animation clip of each model
  --village     draws a village made of the models instead
  --night       draws that village at night
  --distance N  the distance from the camera to the village; 44 by default)";

using Arguments = std::span<const std::string>;

struct Scene {
    DrawList list;
    Camera camera;
    Surroundings air;
    ShaderValues globals;
};

bool Save(Scene& scene, int width, int height, const std::string& picture) {
    const auto screen = OpenOffScreen(width, height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    Renderer renderer(*screen, PackedDataFolder() / "shaders");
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
    for (const std::string& start : names) {
        if (std::ranges::none_of(models.Names(), [&](const std::string& name) { return name.starts_with(start); }))
            throw std::invalid_argument("no model's name begins with " + start);
    }
    Sheet sheet;
    bool clipFound = false;
    for (const std::string& name : models.Names()) {
        const auto wanted = [&](const std::string& start) { return name.starts_with(start); };
        if (!names.empty() && std::ranges::none_of(names, wanted)) continue;
        const Model& model = models.Get(name);
        ModelPose pose(model);
        if (clip.empty()) {
            sheet.Add(model, pose);
        } else if (const Clip* found = model.FindClip(clip)) {
            clipFound = true;
            for (int moment = 0; moment < 8; ++moment) {
                pose.Show(*found, float(moment) / 8);
                sheet.Add(model, pose);
            }
        }
        fmt::print("{}: {} triangles\n", name, TrianglesOf(model));
    }
    if (!clip.empty() && !clipFound) throw std::invalid_argument("none of these models has the clip " + clip);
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

Models ReadModels(const std::string& file) {
    try {
        return Models(file);
    } catch (const std::exception& failure) {
        throw std::runtime_error(fmt::format("cannot read the models in {}: {}", file, failure.what()));
    }
}

int Run(const Options& options) {
    Models models = ReadModels(options.Text("MODELS"));
    const std::string picture = options.Text("PICTURE");
    const bool night = options.Has("--night");
    const float distance = float(options.Number("--distance", 44, 1, 500));
    const bool saved = night || options.Has("--village")
                           ? SaveVillage(models, picture, night, distance)
                           : SaveSheet(models, picture, options.Text("--clip"), options.FurtherArguments());
    return saved ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
