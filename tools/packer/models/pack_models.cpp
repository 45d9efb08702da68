#include "packer/models/pack_models.h"

#include <atomic>
#include <thread>

#include "engine/model/models.h"
#include "engine/record/math_json.h"
#include "packer/cells.h"
#include "packer/models/builder.h"

namespace {

// Where a model is described.
struct Origin {
    std::string file, model;
};

std::vector<Origin> ReadRecipes(const std::filesystem::path& folder, RecipeBook& book, Problems& problems) {
    std::vector<Origin> finished;
    for (const std::filesystem::path& path : JsonFilesIn(folder)) {
        const std::string file = path.lexically_relative(folder).generic_string();
        const rapidjson::Document json = ReadSource(path, problems);
        if (!json.IsObject()) continue;
        for (const auto& member : json.GetObject()) {
            const std::string name = member.name.GetString();
            try {
                if (file == "palette.json") {
                    ReadJson(ToText(member.value), book.palette[name], "");
                    continue;
                }
                if (book.models.contains(name)) throw CellError("the name stands twice");
                book.models[name] = ReadModelRecipe(member.value);
                if (!file.starts_with("pieces/")) finished.push_back({file, name});
            } catch (const std::runtime_error& error) {
                problems.Add(file, name, "", "{}", error.what());
            }
        }
    }
    return finished;
}

}  // namespace

void PackModels(const std::filesystem::path& source, const std::filesystem::path& file, Problems& problems) {
    RecipeBook book;
    const std::vector<Origin> origins = ReadRecipes(source, book, problems);
    std::vector<Model> built(origins.size());
    std::vector<std::string> errors(origins.size());
    {
        std::atomic<size_t> next = 0;
        std::vector<std::jthread> builders(std::max(1u, std::thread::hardware_concurrency()));
        for (std::jthread& builder : builders) {
            builder = std::jthread([&] {
                for (size_t i = next++; i < origins.size(); i = next++) {
                    try {
                        built[i] = BuildModel(book, origins[i].model);
                    } catch (const CellError& error) {
                        errors[i] = error.what();
                    }
                }
            });
        }
    }
    std::map<std::string, Model> models;
    for (size_t i = 0; i < origins.size(); ++i) {
        if (!errors[i].empty()) problems.Add(origins[i].file, origins[i].model, "", "{}", errors[i]);
        models[origins[i].model] = std::move(built[i]);
    }
    if (problems.Lines().empty()) WriteModels(file, models);
}
