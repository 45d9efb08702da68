#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <limits>
#include <string>

#include "engine/task/task.h"
#include "online/platform/kit/err.h"

class BaseApi;
class CommonAgent;
class KitLog;
class Scope;

// The calls that the identity check makes. Each is tried so many times; when all have failed the last error goes to
// `failed`, and the answer is ConnectError with nothing in it.
class RealNameApi {
public:
    static constexpr int64_t NoBirth = std::numeric_limits<int64_t>::min();

    struct Identity {
        Err err{};
        int64_t birthUnix = 0;
        uint8_t remainModifyTimes = 0;
        uint32_t hashResult = 0;
        std::string personName;  // "***", whatever the server knows.
        bool isPending = false;
    };
    struct PlayedTime {
        int day = 0;  // Since the start of 2000.
        int playedSeconds = 0;
        float purchaseAmount = 0;  // Of that month.
    };
    using Failed = std::function<void(const std::exception_ptr&)>;

    explicit RealNameApi(Scope& app);

    Task<Identity> SetRealNameInfo(std::string name, std::string identyNumber, std::string accountIdOrDeviceId,
                                   bool isForce, Failed failed, int tries);
    Task<Identity> GetRealNameInfo(std::string accountIdOrDeviceId, Failed failed, int tries);
    Task<Identity> SetRealNameInfoByAccountIdOrDeviceId(std::string from, std::string to, Failed failed, int tries);

    Task<> SetPlayedTime(std::string accountIdOrDeviceId, PlayedTime played, Failed failed, int tries);
    Task<PlayedTime> GetPlayedTime(std::string accountIdOrDeviceId, Failed failed, int tries);
    Task<> HeartBeat(std::string accountIdOrDeviceId, Failed failed, int tries);

    // For logs: empty for an account's number.
    static std::string GetAccountIdOrDeviceIdHash(const std::string& accountIdOrDeviceId);

private:
    BaseApi& _calls;
    CommonAgent& _common;
    KitLog& _log;
};
