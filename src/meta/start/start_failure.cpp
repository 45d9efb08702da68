#include "meta/start/start_failure.h"

#include <system_error>

#include "engine/files/folder_lock.h"
#include "engine/files/folders.h"
#include "online/services/api_exception.h"
#include "online/updates/request_result.h"

namespace {

// Whoever meets a full disk says so in words of his own, or in none.
bool IsDiskFull(const std::filesystem::path& folder) {
    constexpr uintmax_t LeastSpace = 1 << 20;
    std::error_code unknown;
    return std::filesystem::space(folder, unknown).available < LeastSpace && !unknown;
}

}  // namespace

std::string StartFailureText(const std::exception_ptr& failure, const Folders& folders) {
    if (IsDiskFull(folders.persistent)) return "磁盘空间不足，请清理后重试。";
    try {
        std::rethrow_exception(failure);
    } catch (const FolderInUse&) {
        return "另一个正在运行的游戏占用了此文件夹。请关闭它后重试，或用 --data 另选一个文件夹。";
    } catch (const std::filesystem::filesystem_error&) {
        return "无法读写游戏文件夹，请检查权限后重试。";
    } catch (const Errors::ApiException& call) {
        if (call.FailedBy(HttpFailure::Kind::Untrusted))
            return "服务器的证书不受信任。请用 --pin 指定该服务器显示的指纹，或不带 --server 启动游戏。";
    } catch (...) {  // The usual words will do.
    }
    return RequestOutcome().errorInfo;
}
