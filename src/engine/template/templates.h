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

// Objects as data. A template is a JSON file, read when it is first asked for:
//
//     {
//         "base": "common_view",
//         "name": "confirm_view", "active": false, "tag": "view", "layer": "UI",
//         "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//         "components": [{"ConfirmView": {"lifetime": 2, "title": "top/title"}}],
//         "children": [{"name": "top", "children": [...]}]
//     }
//
// Every member may be missing. Children are written like the template itself. With a base, an object starts as a copy
// of that template; what this has already, a component of the class or a child of the name, is changed, the rest added.
// The fields of components are FieldReader's. To keep a line short, a component may stand among the members, its
// RectTransform as "rect", and a member may reach down to an object that is there already:
//
//     {"base": "kit_button", "rect": ["bottom", 0, 24, 200, 56], "Image": "button_danger", "icon/active": true}
class Templates {
public:
    // Gives the text of a resource by its path, or nullopt.
    using ReadText = std::function<std::optional<std::string>(const std::string& path)>;

    explicit Templates(Scope& app);  // From its read-only folder.
    Templates(Scope& app, ReadText readText);

    // Reads anew which templates there are, as the constructor does. The index "prefab_paths.json" lists those of each
    // folder in their order, and a name stands once in it. "wolf" is the file "Prefabs/Enemies/wolf.json" here:
    //
    //     {"content": [{"FileName": "wolf", "Path": "Prefabs/Enemies"}]}
    void ReadIndex();

    // Reads the templates in and below a folder now, so that no later frame waits for them.
    void Preload(std::string_view folder);

    // The template itself, which sleeps, to read what its components hold. Absent when it is unknown or broken.
    Ref<Object> Find(const std::string& name);

    // A copy as the parent's last child, whose components are created when this returns. What is missing is logged once
    // and stands in as the template "missing".
    Ref<Object> Instantiate(const std::string& name, Object& parent);

    // Logs an error unless there is such a template. For one that is made only later, at a tap.
    void Expect(const std::string& name) const;

    // In and below a folder, or in all; by the alphabet.
    std::vector<std::string> Names(std::string_view folder = {}) const;

    // The templates of a folder in their order, and the place that one has in it, or -1.
    std::span<const std::string> NamesIn(const std::string& folder) const;
    int IndexOf(const std::string& name) const;

    // Forgets what was read. The copies stay.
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
    std::unordered_map<std::string, std::unique_ptr<Pattern>> _patterns;  // Null for a broken template.
    std::unordered_set<std::string> _missing;
};
