#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/object/object.h"
#include "engine/template/pattern.h"
#include "engine/template/pattern_reader.h"

// Objects as data. A template is a JSON file, which is read on first use:
//
//     {
//         "base": "common_view",
//         "name": "confirm_view", "active": false, "tag": "view", "layer": "UI",
//         "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//         "components": [{"ConfirmView": {"lifetime": 2, "title": "top/title"}}],
//         "children": [{"name": "top", "children": [...]}]
//     }
//
// All members are optional. Children are written like the template itself. With a base, an object starts as a copy of
// that template: a component of the same class or a child of the same name is changed, others are added. FieldReader
// describes the fields of components. In short form, a component is itself a member (the RectTransform is "rect"), and
// a member's name can begin with the path to an existing object:
//
//     {"base": "kit_button", "rect": ["bottom", 0, 24, 200, 56], "Image": "button_danger", "icon/active": true}
class Templates {
public:
    // Gives the text of a resource by its path, or nullopt.
    using ReadText = std::function<std::optional<std::string>(const std::string& path)>;

    explicit Templates(Scope& app);  // Reads from the app's read-only folder.
    Templates(Scope& app, ReadText readText);

    // Reads the list of templates again. The index "prefab_paths.json" contains the templates of each folder in their
    // order. Names are unique. Here, "wolf" is the file "Prefabs/Enemies/wolf.json":
    //
    //     {"content": [{"FileName": "wolf", "Path": "Prefabs/Enemies"}]}
    void ReadIndex();

    // Reads all templates in and below a folder now.
    void Preload(std::string_view folder);

    // The template itself, which is inactive. Absent if it is unknown or invalid.
    Ref<Object> Find(const std::string& name);

    // Adds a copy as the parent's last child. If the copy is active, its components' Created has run when this returns.
    // A missing template is logged once and replaced by the template "missing".
    Ref<Object> Instantiate(const std::string& name, Object& parent);

    // Logs an error if the template does not exist.
    void Expect(const std::string& name) const;

    // The names in and below a folder, or in all folders. Sorted.
    std::vector<std::string> Names(std::string_view folder = {}) const;

    // NamesIn returns the templates of a folder, in their order. IndexOf returns a template's index there, or -1.
    std::span<const std::string> NamesIn(const std::string& folder) const;
    int IndexOf(const std::string& name) const;

    // Forgets all templates that were read. Their copies stay.
    void Unload() { _patterns.clear(); }

private:
    struct File {
        std::string path;
        int index;
    };

    const Pattern* PatternOf(const std::string& name);
    std::optional<Pattern> CopyOf(const std::string& name);

    ReadText _readText;
    PatternReader::Surroundings _surroundings;
    std::unordered_map<std::string, std::vector<std::string>> _folders;
    std::unordered_map<std::string, File> _files;
    std::unordered_map<std::string, std::unique_ptr<Pattern>> _patterns;  // Null for an invalid or unknown template.
    std::unordered_set<std::string> _missing;
};
