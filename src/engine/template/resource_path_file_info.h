#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// The JSON files that list all templates and all sounds, each with its folder.
namespace ResourcePathFileInfo {

// Names of JSON files, without the extension.
inline constexpr std::string_view PrefabPathConfigFileName = "prefab_paths";
inline constexpr std::string_view SfxPathConfigFileName = "sfx_paths";

struct ResourcePathUnit {
    std::string FileName;  // Without the extension. The game finds a template or sound by this name.
    std::string Path;      // Without a "/" at the end.
    RECORD(ResourcePathUnit, FileName, Path)
};

struct ResourcePathData {
    std::vector<ResourcePathUnit> content;
    RECORD(ResourcePathData, content)
};

}  // namespace ResourcePathFileInfo
