#pragma once

#include <string>

#include "engine/record/edges_json.h"

// An entry of "Sprites.json", the index of the interface's pictures. Sprite explains the fields.
struct SpriteEntry {
    std::string path;
    Edges border, overhang;

    RECORD(SpriteEntry, path, border, overhang)
};
