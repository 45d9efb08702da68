#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// The indexes of the folders that contain templates and sounds. The constants are the names of their files, without
// ".json".
namespace ResourcePathFileInfo {

inline constexpr std::string_view PrefabPathConfigFileName = "prefab_paths";
inline constexpr std::string_view SfxPathConfigFileName = "sfx_paths";

struct ResourcePathUnit {
    std::string FileName;  // The key: the name without its extension.
    std::string Path;      // Without a "/" at the end.
    RECORD(ResourcePathUnit, FileName, Path)
};

struct ResourcePathData {
    std::vector<ResourcePathUnit> content;
    RECORD(ResourcePathData, content)
};

}  // namespace ResourcePathFileInfo
