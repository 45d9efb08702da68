#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <limits>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "online/platform/kit/err.h"
#include "online/realname/net/base_api.h"

class TimeFixer;

// The requests of the identity check. Without an answer from the server, they return an empty result.
// An empty Identity has the error ConnectError.
class RealNameApi : public Owner {
public:
    static constexpr int64_t NoBirth = std::numeric_limits<int64_t>::min();

    struct Identity {
        Err err{};
        int64_t birthUnix = 0;
        uint8_t remainModifyTimes = 0;
        uint32_t hashResult = 0;
        std::string personName;  // "***", or empty after an error.
        bool isPending = false;
    };
    struct PlayedTime {
        int day = 0;  // In days since the start of 2000.
        int playedSeconds = 0;
        float purchaseAmount = 0;  // The total for the month of `day`.
    };
    using Failed = std::function<void(const std::exception_ptr&)>;

    // Whether the time is between 1900 and `now`.
    static bool IsPossibleBirth(int64_t birthUnix, int64_t now);

    explicit RealNameApi(Scope& app);

    Task<Identity> SetRealNameInfo(std::string name, std::string identyNumber, std::string accountIdOrDeviceId,
                                   bool isForce, Failed failed, int tries);
    Task<Identity> GetRealNameInfo(std::string accountIdOrDeviceId, Failed failed, int tries);
    Task<Identity> SetRealNameInfoByAccountIdOrDeviceId(std::string from, std::string to, Failed failed, int tries);

    Task<> SetPlayedTime(std::string accountIdOrDeviceId, PlayedTime played, Failed failed, int tries);
    Task<PlayedTime> GetPlayedTime(std::string accountIdOrDeviceId, Failed failed, int tries);
    Task<> HeartBeat(std::string accountIdOrDeviceId, Failed failed, int tries);

    // For logs. Empty if the id is an account's number.
    static std::string GetAccountIdOrDeviceIdHash(const std::string& accountIdOrDeviceId);

private:
    BaseApi::Write ThenGame(BaseApi::Write write) const;
    Task<Identity> AskForIdentity(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries);
    Identity ReadIdentity(RpcEnum rpcId, NetPack& reply) const;
    Task<> Tell(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries);

    BaseApi& _calls;
    CommonAgent& _common;
    TimeFixer& _clock;
    KitLog& _log;
};
