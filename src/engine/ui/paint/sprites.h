#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/sprite_entry.h"
#include "engine/ui/paint/sprite.h"

// All pictures of the interface, read on first use. The app has one Sprites.
class Sprites {
public:
    // `data` is the folder of the pictures and of their index, "Sprites.json".
    explicit Sprites(const std::filesystem::path& data);

    // Finds a picture by its name, "home", or its path, "Icons/InGame/Common/home". Null if it is missing.
    SpriteRef Find(std::string_view name);

    // Like Find, but a missing picture is logged once and replaced by the sprite "missing".
    SpriteRef Get(std::string_view name);

    // Finds a sprite to show within a text. "food" also finds a sprite whose name ends in "_icon_food".
    SpriteRef GetInline(std::string_view name);

    // The paths of the pictures in a folder, without its subfolders. Sorted.
    std::vector<std::string> PathsIn(std::string_view folder) const;

    void UnloadUnused();

private:
    struct Known {
        SpriteEntry entry;
        SpriteRef sprite;
    };

    SpriteRef Load(Known& known);

    const std::filesystem::path _data;
    std::map<std::string, Known, std::less<>> _byPath;
    std::map<std::string, Known*, std::less<>> _byName, _byInlineName;
    std::set<std::string, std::less<>> _reported;
    SpriteRef _standIn;
};
