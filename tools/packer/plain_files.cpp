#include "packer/plain_files.h"

#include <map>

#include "engine/files/files.h"
#include "engine/template/templates.h"
#include "packer/source_file.h"
#include "sim/script/script.h"

void PackTemplates(const std::filesystem::path& source, const std::filesystem::path& target, Problems& problems) {
    std::map<std::string, std::vector<std::string>> names;
    std::map<std::string, std::string> folderOf;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string name = path.stem().string();
        const std::filesystem::path file = path.lexically_relative(source);
        const std::string folder = file.parent_path().generic_string();
        const auto [first, isNew] = folderOf.emplace(name, folder);
        if (!isNew) problems.Add(file.generic_string(), "", "", "{} has a template of this name, too", first->second);
        names[folder].push_back(name);
        if (ReadSource(path, problems).IsNull()) continue;
        WriteFile(target / file, PlainJson(ReadSourceText(path)));
    }
    TemplateManifest manifest;
    for (auto& [folder, templates] : names) manifest.folders.push_back({folder, std::move(templates)});
    WriteFile(target / "templates.json", WriteJson(manifest));
}

void CopyTexts(const std::filesystem::path& source, std::string_view extension, const std::filesystem::path& target) {
    std::filesystem::create_directories(target);
    for (const std::filesystem::path& path : FilesIn(source, extension))
        WriteFile(target / path.lexically_relative(source), ReadSourceText(path));
}

void CheckScripts(const std::filesystem::path& folder, const Configurator& tables, Problems& problems) {
    const auto add = [&](std::string_view problem) { problems.AddLine(problem.substr(folder.native().size() + 1)); };
    for (const std::filesystem::path& path : FilesIn(folder, ".txt")) {
        try {
            for (const std::string& problem : Script(path).Check(tables)) add(problem);
        } catch (const std::runtime_error& error) {
            add(error.what());
        }
    }
}
