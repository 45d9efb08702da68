#pragma once

#include <string>

enum class RequestResult {
    NeedRetry,  // The player is told, and may try again.
    Failed,     // The player is told, and can only quit.
    Succeed,
    Pass,  // The player is told, and goes on.
    Hold,  // The start-up stops here, without a message.
};

struct RequestOutcome {
    RequestResult result = RequestResult::NeedRetry;
    std::string errorInfo = "网络出现异常，请检查网络环境后重试";
};
