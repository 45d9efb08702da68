/*
 * Reads vectors out of recipe JSON, walks the recipes of one file and checks the range of numbers.
 * Wrong values are thrown as CellError. ForEachRecipe catches them recipe by recipe, so the
 * recipes after a faulty one are still read.
 */
#include "packer/recipe_values.h"

namespace {

std::vector<float> RecipeNumbers(const rapidjson::Value& json, size_t count) {
    // The size is checked first, so callers may index up to count - 1.
    if (!json.IsArray() || json.Size() != count)
        throw CellError(fmt::format("should be {} numbers, not {}", count, ToText(json)));
    std::vector<float> numbers;
    ReadRecipeValue(json, numbers);
    return numbers;
}

}  // namespace

void ReadRecipeValue(const rapidjson::Value& json, Vector2& vector) {
    const std::vector<float> numbers = RecipeNumbers(json, 2);
    vector = {numbers[0], numbers[1]};
}

void ReadRecipeValue(const rapidjson::Value& json, Vector3& vector) {
    const std::vector<float> numbers = RecipeNumbers(json, 3);
    vector = {numbers[0], numbers[1], numbers[2]};
}

void ForEachRecipe(const std::filesystem::path& folder, const std::filesystem::path& path, Problems& problems,
                   const std::function<void(const std::string& name, const rapidjson::Value& json)>& read) {
    const std::string file = path.lexically_relative(folder).generic_string();
    const rapidjson::Document json = ReadSource(path, problems);
    // ReadSource lets a list through, so it is refused here. A file with neither an object nor a
    // list has been reported there.
    if (json.IsArray()) problems.Add(file, "", "", "write it as {{ name: ..., ... }}");
    if (!json.IsObject()) return;
    for (const auto& [name, value] : json.GetObject()) {
        try {
            read(name.GetString(), value);
        } catch (const CellError& error) {
            problems.Add(file, name.GetString(), "", "{}", error.what());
        }
    }
}

void ExpectWithin(std::string_view field, float value, float least, float most) {
    // The negated test also refuses NaN, which fails both comparisons. The ends themselves are
    // allowed.
    if (!(least <= value && value <= most))
        throw CellError(fmt::format("{}: should be from {} to {}, not {}", field, least, most, value));
}

void ExpectWithin(std::string_view field, Vector3 vector, float least, float most) {
    for (const float value : {vector.x, vector.y, vector.z}) ExpectWithin(field, value, least, most);
}
