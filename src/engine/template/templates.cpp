#include "engine/template/templates.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/object/scenes.h"
#include "engine/template/resource_path_file_info.h"

namespace {

// Reads each file only once.
Templates::ReadText KeepTexts(const std::filesystem::path& data) {
    return [data, texts = std::unordered_map<std::string, std::optional<std::string>>()](const auto& path) mutable {
        const auto [text, isNew] = texts.try_emplace(path);
        if (isNew) text->second = ReadFile(data / path);
        return text->second;
    };
}

}  // namespace

// Reads all files now. An update may replace them while the game runs, and the new ones may not fit this game.
Templates::Templates(Scope& app) : Templates(app, KeepTexts(app.Need<Folders>().readOnly)) {
    for (const auto& [name, file] : _files) Guarded(file.path, [&] { _readText(file.path); });
}

Templates::Templates(Scope& app, ReadText readText)
    : _readText(std::move(readText)),
      _surroundings{app.Get<Scenes>(), app.Get<Layers>(), app.Get<ComponentTypes>(), app.Get<Handlers>(),
                    [this](const std::string& name) { return CopyOf(name); }} {
    ReadIndex();
}

void Templates::ReadIndex() {
    const std::string path = fmt::format("{}.json", ResourcePathFileInfo::PrefabPathConfigFileName);
    ResourcePathFileInfo::ResourcePathData index;
    ReadJson(_readText(path).value_or(""), index, path);
    _folders.clear();
    _files.clear();
    for (const auto& [name, folder] : index.content) {
        std::vector<std::string>& names = _folders[folder];
        const File file = {folder + "/" + name + ".json", int(names.size())};
        if (!_files.emplace(name, file).second) LogError("存在同名Prefab: {}", name);
        names.push_back(name);
    }
}

void Templates::Preload(std::string_view folder) {
    for (const std::string& name : Names(folder)) PatternOf(name);
}

Ref<Object> Templates::Find(const std::string& name) {
    const Pattern* pattern = PatternOf(name);
    return pattern ? Ref<Object>(*pattern->object) : Ref<Object>();
}

Ref<Object> Templates::Instantiate(const std::string& name, Object& parent) {
    std::optional<Pattern> copy = CopyOf(name);
    if (!copy) {
        if (_missing.insert(name).second) LogError("The template {} is missing", name);
        copy = CopyOf("missing");
        if (!copy) return parent.AddChild(name);
        copy->object->name = name;
    }
    for (const Pattern::Connection& connection : copy->connections) {
        connection.connect(*connection.source, *connection.target);
    }
    return parent.AddChild(std::move(copy->object));
}

void Templates::Expect(const std::string& name) const {
    if (!_files.contains(name)) LogError("The template {} is missing", name);
}

std::vector<std::string> Templates::Names(std::string_view folder) const {
    const std::string start = folder.empty() ? "" : std::string(folder) + "/";
    std::vector<std::string> names;
    for (const auto& [name, file] : _files) {
        if (file.path.starts_with(start)) names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

std::span<const std::string> Templates::NamesIn(const std::string& folder) const {
    const auto known = _folders.find(folder);
    if (known == _folders.end()) return {};
    return known->second;
}

int Templates::IndexOf(const std::string& name) const {
    const auto file = _files.find(name);
    return file == _files.end() ? -1 : file->second.index;
}

const Pattern* Templates::PatternOf(const std::string& name) {
    const auto [known, isNew] = _patterns.try_emplace(name);
    std::unique_ptr<Pattern>& pattern = known->second;
    const auto file = _files.find(name);
    if (!isNew || file == _files.end()) return pattern.get();
    try {
        const std::string& path = file->second.path;
        const std::string text = _readText(path).value_or("");
        pattern = std::make_unique<Pattern>(PatternReader(_surroundings).Read(JsonReader(text, path), name));
    } catch (const std::exception& error) {
        LogError("{}", error.what());
    }
    return pattern.get();
}

std::optional<Pattern> Templates::CopyOf(const std::string& name) {
    const Pattern* pattern = PatternOf(name);
    if (!pattern) return {};
    return pattern->Copy(_surroundings.scenes, _surroundings.components);
}
