#pragma once

#include <string_view>

#include "engine/base/log.h"

// Messages for developers: only debug builds log them. Not used by the game yet.
namespace DebugUtil {

inline void LogEditorOnly(LogLevel level, std::string_view message) {
    if (Settings::DebugBuild) LogText(level, message);
}

inline void LogInfoEditorOnly(std::string_view message) { LogEditorOnly(LogLevel::Info, message); }
inline void LogWarningEditorOnly(std::string_view message) { LogEditorOnly(LogLevel::Warning, message); }
inline void LogErrorEditorOnly(std::string_view message) { LogEditorOnly(LogLevel::Error, message); }

}  // namespace DebugUtil
