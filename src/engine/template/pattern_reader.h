#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/layers.h"
#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "engine/template/pattern.h"

// Builds a Pattern from a template's file. Throws JsonError if the file is invalid.
class PatternReader {
public:
    struct Surroundings {
        Scenes& scenes;
        Layers& layers;
        ComponentTypes& components;
        const Handlers& handlers;
        std::function<std::optional<Pattern>(const std::string& name)> copyTemplate;  // Null for a missing template.
    };

    explicit PatternReader(const Surroundings& surroundings) : _surroundings(surroundings) {}

    Pattern Read(JsonReader json, const std::string& name);

private:
    // A component's fields are read after the whole tree is built, so that links can point anywhere.
    struct PendingFields {
        JsonReader json;
        const ComponentType& type;
        Component& component;
    };

    std::unique_ptr<Object> Begin(const JsonReader& json);
    void ReadObject(JsonReader& json, Object& object);
    void ReadMember(JsonReader& json, std::string_view member, Object& object);
    void ReadComponents(JsonReader& json, Object& object);
    void ReadComponent(JsonReader& json, std::string_view name, Object& object, std::vector<Ref<Component>>& inherited);
    void ReadChildren(JsonReader& json, Object& object);

    const Surroundings& _surroundings;
    Pattern _pattern;
    std::vector<PendingFields> _fields;
};
