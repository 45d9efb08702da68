#pragma once

#include <string>

#include "engine/record/edges_json.h"

// A line of "Sprites.json", the index of the interface's pictures that the packer writes. Sprite explains the members.
struct SpriteEntry {
    std::string path;
    Edges border, overhang;

    RECORD(SpriteEntry, path, border, overhang)
};
