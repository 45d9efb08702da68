#include "packer/models/pack_models.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/model/models.h"
#include "packer/recipe_values.h"

namespace {

// A model's spot has the name of a particle effect, or one of these names.
constexpr std::string_view PlacesInModels[] = {"labor_idle", "muzzle", "lamp"};

void CheckSpotsOf(const std::vector<PartRecipe>& parts, const ParticleEffects& effects) {
    for (size_t i = 0; i < parts.size(); ++i) {
        InRecipePlace(fmt::format("part {}, ", i + 1), [&] {
            const std::string& spot = parts[i].spot;
            if (!spot.empty() && !effects.Find(spot) && std::ranges::count(PlacesInModels, spot) == 0)
                throw CellError(
                    fmt::format("spot: {} is no effect, and none of {}", spot, fmt::join(PlacesInModels, ", ")));
            CheckSpotsOf(parts[i].parts, effects);
        });
    }
}

}  // namespace

RecipeBook ReadRecipeBook(const std::filesystem::path& source, Problems& problems) {
    RecipeBook book;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string file = path.lexically_relative(source).generic_string();
        ForEachRecipe(source, path, problems, [&](const std::string& name, const rapidjson::Value& json) {
            if (file == "palette.json") return ReadRecipeValue(json, book.palette[name]);
            if (book.models.contains(name)) throw CellError("the name stands twice");
            book.models[name] = ReadModelRecipe(json);
            book.models[name].file = file;
            if (!file.starts_with("pieces/")) book.finished.insert(name);
        });
    }
    return book;
}

void CheckSpots(const RecipeBook& book, const ParticleEffects& effects, Problems& problems) {
    for (const auto& [name, model] : book.models) {
        try {
            CheckSpotsOf(model.parts, effects);
        } catch (const CellError& error) {
            problems.Add(model.file, name, "", "{}", error.what());
        }
    }
}

void PackModels(const RecipeBook& book, const std::filesystem::path& file, Problems& problems) {
    const std::vector<std::string> names(book.finished.begin(), book.finished.end());
    std::vector<Model> built(names.size());
    std::vector<std::string> errors(names.size());
    {
        std::atomic<size_t> next = 0;
        std::vector<std::jthread> builders(std::max(1u, std::thread::hardware_concurrency()));
        for (std::jthread& builder : builders) {
            builder = std::jthread([&] {
                for (size_t i = next++; i < names.size(); i = next++) {
                    try {
                        built[i] = BuildModel(book, names[i]);
                    } catch (const CellError& error) {
                        errors[i] = error.what();
                    }
                }
            });
        }
    }
    std::map<std::string, Model> models;
    for (size_t i = 0; i < names.size(); ++i) {
        if (!errors[i].empty()) problems.Add(book.models.at(names[i]).file, names[i], "", "{}", errors[i]);
        models[names[i]] = std::move(built[i]);
    }
    if (problems.Lines().empty()) WriteModels(file, models);
}
