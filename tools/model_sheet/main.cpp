#include <fmt/format.h>

#include <algorithm>
#include <span>
#include <stdexcept>

#include "engine/files/folders.h"
#include "engine/model/models.h"
#include "engine/program/program.h"
#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "sheet.h"

namespace {

constexpr std::string_view Usage = R"(model_sheet: draws models side by side, as a player sees them
  MODELS        the packed models: Models.bin in the build's data folder
  PICTURE       the PNG file to write
  [NAME...]     draws only the models whose names begin like this
  --clip CLIP   draws eight moments of this animation clip of each model)";

using Arguments = std::span<const std::string>;

bool Save(const Sheet& sheet, const std::string& picture) {
    constexpr int Width = 1560;
    const auto screen = OpenOffScreen(Width, int(Width / sheet.Aspect()));
    if (!screen) throw std::runtime_error("nothing to draw on");
    DrawList list;
    sheet.Draw(list);
    Renderer renderer(*screen, PackedDataFolder() / "shaders");
    renderer.shadowMapSize = 4096;
    renderer.shadowDistance = 120;
    renderer.DrawScene(list, sheet.View(), {.fogStart = 1000, .fogEnd = 2000});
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
    return Save(sheet, picture);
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
    return SaveSheet(models, options.Text("PICTURE"), options.Text("--clip"), options.FurtherArguments()) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
