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

// Builds the pattern that a template's file describes. Throws JsonError for what it cannot build.
class PatternReader {
public:
    struct Surroundings {
        Scenes& scenes;
        Layers& layers;
        ComponentTypes& components;
        const Handlers& handlers;
        std::function<std::optional<Pattern>(const std::string& name)> copyTemplate;  // For bases.
    };

    explicit PatternReader(const Surroundings& surroundings) : _surroundings(surroundings) {}

    Pattern Read(JsonReader json, const std::string& name);

private:
    // The fields of a component are read when the whole tree stands, so that links can lead anywhere.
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
