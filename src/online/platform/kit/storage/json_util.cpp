#include "online/platform/kit/storage/json_util.h"

#include "engine/base/log.h"

bool JsonUtil::IsEmptyContent(std::string_view content, const std::filesystem::path& path) {
    if (content.empty()) LogError("File content is empty:{}", path.native());
    return content.empty();
}
