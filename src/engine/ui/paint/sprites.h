#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/sprite_entry.h"
#include "engine/ui/paint/sprite.h"

// All pictures of the interface, read when they are first asked for. The app has one.
class Sprites {
public:
    // `data` holds the pictures and their index, "Sprites.json".
    explicit Sprites(const std::filesystem::path& data);

    // By its file's name, "home", or its whole path, "Icons/InGame/Common/home". Null when there is no such picture.
    SpriteRef Find(std::string_view name);

    // As Find, but what is missing is logged once and stands in as the sprite "missing".
    SpriteRef Get(std::string_view name);

    // For a text's <sprite name=food>: the sprite of that name, or else the one that ends in "_icon_food". Likewise
    // "bond_flame" finds "bond_icon_flame".
    SpriteRef GetInline(std::string_view name);

    // The paths of those in a folder, by the alphabet.
    std::vector<std::string> PathsIn(std::string_view folder) const;

    // Frees the pictures that are not in use.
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
