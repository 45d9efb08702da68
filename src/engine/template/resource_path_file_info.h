#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// The indexes that tell in which folder a template or a sound lies. Each is a file of that name with ".json".
namespace ResourcePathFileInfo {

inline constexpr std::string_view PrefabPathConfigFileName = "prefab_paths";
inline constexpr std::string_view SfxPathConfigFileName = "sfx_paths";

struct ResourcePathUnit {
    std::string FileName;  // Without its ending: the key.
    std::string Path;      // Without a "/" at the end.
    RECORD(ResourcePathUnit, FileName, Path)
};

struct ResourcePathData {
    std::vector<ResourcePathUnit> content;
    RECORD(ResourcePathData, content)
};

}  // namespace ResourcePathFileInfo
