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

// Objects as data. A template is a JSON file, which is parsed on first use:
//
//     {
//         "base": "common_view",
//         "name": "confirm_view", "active": false, "tag": "view", "layer": "UI",
//         "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//         "components": [{"ConfirmView": {"lifetime": 2, "title": "top/title"}}],
//         "children": [{"name": "top", "children": [...]}]
//     }
//
// All members are optional. With a base, the object starts as a copy of that template. A component of the same class or
// a child of the same name is then changed. Others are added. FieldReader describes the fields of components. A
// component can also be a direct member of its object, outside "components". A member's name can begin with the path to
// another object:
//
//     {"base": "kit_button", "rect": ["bottom", 0, 24, 200, 56], "Image": "button_danger", "icon/active": true}
class Templates {
public:
    // Gives the text of a resource by its path, or nullopt.
    using ReadText = std::function<std::optional<std::string>(const std::string& path)>;

    explicit Templates(Scope& app);  // Reads from the app's read-only folder.
    Templates(Scope& app, ReadText readText);

    // Reads the list of templates again. Names must be unique. This list contains "Prefabs/Enemies/wolf.json":
    //
    //     {"content": [{"FileName": "wolf", "Path": "Prefabs/Enemies"}]}
    void ReadIndex();

    // Reads all templates in and below a folder now.
    void Preload(std::string_view folder);

    // The template itself, which is inactive. Absent if it is unknown or invalid.
    Ref<Object> Find(const std::string& name);

    // Adds a copy as the parent's last child. A missing template is logged and replaced by a stand-in.
    // If the copy is active, its components' Created has run when this returns.
    Ref<Object> Instantiate(const std::string& name, Object& parent);

    // Logs an error if the template does not exist.
    void Expect(const std::string& name) const;

    // The sorted names of the templates in and below a folder. Without a folder, those of all templates.
    std::vector<std::string> Names(std::string_view folder = {}) const;

    // The names of the templates in a folder, in the order in which ReadIndex has read them.
    std::span<const std::string> NamesIn(const std::string& folder) const;
    // The template's index in its folder, or -1.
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
