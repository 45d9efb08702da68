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

// The calls that the identity check makes. Each is tried so many times; when all have failed the last error goes to
// `failed`, and the answer is ConnectError with nothing in it.
class RealNameApi : public Owner {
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

    // Nobody is born after `now`, nor before 1900.
    static bool IsPossibleBirth(int64_t birthUnix, int64_t now);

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
    BaseApi::Write ThenGame(BaseApi::Write write) const;
    Task<Identity> AskForIdentity(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries);
    Identity ReadIdentity(RpcEnum rpcId, NetPack& reply) const;
    Task<> Tell(RpcEnum rpcId, BaseApi::Write write, Failed failed, int tries);

    BaseApi& _calls;
    CommonAgent& _common;
    TimeFixer& _clock;
    KitLog& _log;
};
