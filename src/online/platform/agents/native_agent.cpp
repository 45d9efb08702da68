#include "online/platform/agents/native_agent.h"

#include "engine/base/scope.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/storage/data_helper.h"

BaseNativeAgent::BaseNativeAgent(Scope& app) : SdkAgent(app.Need<AgentHub>()), _hub(app.Need<AgentHub>()) {
    Accept("recvOnCreate", &BaseNativeAgent::recvOnCreate);
    Accept("recvConfirmExit", &BaseNativeAgent::recvConfirmExit);
    Accept("recvScreenShotNoPermission", &BaseNativeAgent::recvScreenShotNoPermission);
    Accept("recvDetectScreenShot", &BaseNativeAgent::recvDetectScreenShot);
    Accept("recvMediaChange", &BaseNativeAgent::recvMediaChange);
    Setup({});
}

void BaseNativeAgent::onStartGame(const std::string&) {
    const auto& files = Hub.app.Get<DataHelper>();
    files.WriteFile(files.PersistentPath("/order_restore_times"), "0");
}

void BaseNativeAgent::InitScreenShotUtil(bool needRequestPermission) {
    Hub.bridge.Class("com.pandrelsdk.sdkbridge.util.ScreenShotUtil")->Call("Init", needRequestPermission);
}

void BaseNativeAgent::recvConfirmExit(const std::string&) { Hub.app.Get<CommonUiUtil>().OnApplicationQuit(); }
