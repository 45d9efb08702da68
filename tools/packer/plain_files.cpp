/*
 * Handles content that is kept as plain files. Templates are rewritten as strict JSON and listed
 * in an index of names and folders, texts are copied with their subfolders, and scripts are only
 * checked against the tables. The three functions share no state. Mistakes in templates and
 * scripts are collected, and the work goes on with the next file.
 */
#include "packer/plain_files.h"

#include <fmt/format.h>

#include <map>

#include "engine/files/files.h"
#include "engine/record/json.h"
#include "engine/template/resource_path_file_info.h"
#include "packer/source_file.h"
#include "sim/script/script.h"

void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems) {
    // Creates the folder even if there are no templates. Otherwise, the old templates would stay.
    std::filesystem::create_directories(data / "Prefabs");
    ResourcePathFileInfo::ResourcePathData index;
    std::map<std::string, std::string> folderOf;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string name = path.stem().string();
        const std::filesystem::path file = path.lexically_relative(source);
        const std::string folder = file.parent_path().generic_string();
        const auto [first, isNew] = folderOf.emplace(name, folder);
        // The index lists templates by bare name, so a name must be unique across folders. The map
        // keeps the first folder: for a/x.json and b/x.json, the problem is reported at b/x.json
        // and names a.
        if (!isNew) problems.Add(file.generic_string(), "", "", "{} has a template of this name, too", first->second);
        const std::filesystem::path packed = "Prefabs" / file;
        index.content.push_back({name, packed.parent_path().generic_string()});
        if (ReadSource(path, problems).IsNull()) continue;
        WriteFile(data / packed, StrictJson(ReadSourceText(path)));
    }
    WriteFile(data / fmt::format("{}.json", ResourcePathFileInfo::PrefabPathConfigFileName), WriteJson(index));
}

void CopyTexts(const std::filesystem::path& source, std::string_view extension, const std::filesystem::path& target) {
    std::filesystem::create_directories(target);
    for (const std::filesystem::path& path : FilesIn(source, extension))
        WriteFile(target / path.lexically_relative(source), ReadSourceText(path));
}

void CheckScripts(const std::filesystem::path& folder, const Configurator& tables, Problems& problems) {
    // Expects each problem to begin with the script's path. Cuts off `folder` and the separator
    // after it, so `folder` must not end in a separator itself.
    const auto add = [&](std::string_view problem) { problems.AddLine(problem.substr(folder.native().size() + 1)); };
    for (const std::filesystem::path& path : FilesIn(folder, ".txt")) {
        try {
            for (const std::string& problem : Script(path).Check(tables)) add(problem);
        } catch (const std::runtime_error& error) {
            add(error.what());
        }
    }
}
