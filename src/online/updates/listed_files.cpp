#include "online/updates/listed_files.h"

#include <chrono>
#include <utility>

#include "engine/base/scope.h"
#include "online/backend/pandrel_service.h"

ServerDynamicConfig ListOfServer(Scope& app) {
    return PandrelService::GetSdk(app).DynamicConfig.value_or(ServerDynamicConfig());
}

RequestOutcome WrongList() { return {RequestResult::Failed, "动态配置信息有误！"}; }

Task<HttpOutcome> FetchListedFile(Scope& app, HttpRequest request) {
    HttpClient client = PandrelService::GetSdk(app).Core.Http();
    client.Timeout = request.timeout = std::chrono::minutes(5);
    co_return co_await client.Send(std::move(request));  // The client must exist until the end of the call.
}
