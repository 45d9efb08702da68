#include "meta/start/start_failure.h"

#include <filesystem>

#include "engine/base/scope.h"
#include "engine/files/folder_lock.h"
#include "engine/files/folders.h"
#include "engine/text/rich_text.h"
#include "online/platform/kit/storage/disk_space.h"
#include "online/services/api_exception.h"
#include "online/services/service_settings.h"
#include "online/updates/request_result.h"
#include "sim/data/localization.h"

std::string StartFailureText(const Scope& app, const std::exception_ptr& failure) {
    const auto& folders = app.Need<Folders>();
    if (IsDiskFull(folders)) return "磁盘空间不足，请清理后重试。";
    std::string reason;
    try {
        if (failure) std::rethrow_exception(failure);
    } catch (const FolderInUse&) {
        return "另一个正在运行的游戏占用了此文件夹。请关闭它后重试，或用 --data 另选一个文件夹。";
    } catch (const std::filesystem::filesystem_error& error) {
        return app.Need<Localization>().Translate("无法读写游戏文件夹，请检查权限后重试。") + '\n' +
               Miscs::EscapeMarkup(folders.persistent.string() + ": " + error.code().message());
    } catch (const Errors::ApiException& call) {
        if (call.FailedBy(HttpFailure::Kind::Untrusted))
            return "服务器的证书不符。请用该服务器显示的地址和 --pin 启动游戏，或不带 --server 启动。";
    } catch (const std::exception& other) {
        reason = '\n' + Miscs::EscapeMarkup(other.what());
    }
    const auto* server = app.Find<ServiceSettings>();
    if (!server) return RequestOutcome().errorInfo;
    const auto& texts = app.Need<Localization>();
    if (server->IsEmbedded())  // The network is not involved.
        return texts.Translate("游戏自带的服务器出了问题，请重试。{0}", {reason});
    return texts.Translate("{0} 没有正常应答。请检查该地址、网络和服务器后重试，或不带 --server 启动游戏。",
                           {Miscs::EscapeMarkup(server->endpoint)});
}
