#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/error_kind.h"
#include "online/services/api_exception.h"

class WallClock;

// What a call has come to: the reply, or a default one beside the error.
template <typename Reply>
struct CallOutcome {
    Reply reply{};
    ErrorKind error = ErrorKind::SUCCESS;

    bool Succeeded() const { return error == ErrorKind::SUCCESS; }
};

// Whether the player is told why a call has failed. Some callers explain a refusal better, and leave only a missing
// answer to it.
enum class Hints { Hidden, Shown, NoAnswer };

// The game makes every call of its backend through this, so that it meets no exceptions. The app's scope has it.
class ServerUtils : public Owner {
public:
    explicit ServerUtils(Scope& app);

    template <typename Reply>
    Task<CallOutcome<Reply>> ToCommonObservable(Task<ApiResult<Reply>> call, Hints hints) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return CallOutcome<Reply>{std::move(result.Data())};
        co_return CallOutcome<Reply>{{}, Explain(result.Error(), hints)};
    }

    // For another service, whose error numbers are its own: every failure is TEMPORARY_UNAVAILABLE.
    template <typename Reply>
    Task<CallOutcome<Reply>> ToCommonObservableOfService(Task<ApiResult<Reply>> call, Hints hints) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return CallOutcome<Reply>{std::move(result.Data())};
        co_return CallOutcome<Reply>{{}, ExplainNoAnswer(result.Error(), hints)};
    }

    // A refusal goes to the handler, whose task then gives the result.
    template <typename Reply, typename Handler>
    static Task<ApiResult<Reply>> CatchErrorResponse(Task<ApiResult<Reply>> call, Handler errorHandler) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk() || !result.Error().IsRefusal) co_return std::move(result);
        co_return co_await errorHandler(result.Error());
    }

    // A default reply after any failure, of which the player and the log are told.
    template <typename Reply>
    Task<Reply> WithCommonServerErrorCatch(Task<ApiResult<Reply>> call) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return std::move(result.Data());
        ExplainNoAnswer(result.Error(), Hints::Shown);
        co_return Reply();
    }

    // Unix time, and whether it is the server's. Without an answer it is this device's.
    Task<std::pair<bool, int64_t>> GetCurrentTimeStamp(Hints hints = Hints::Shown);
    Task<std::pair<bool, int64_t>> GetCurrentTimeStampMillisecond();
    int64_t GetCurrentTimeStampLocal() const;
    int64_t GetCurrentTimeStampMillisecondLocal() const;

    // Says it to the player, if it is anything.
    void Tell(std::string_view text);

    // A short message for him. It is in Chinese, which is its own key, and is translated where hints are shown.
    Event<std::string> OnHint;

private:
    ErrorKind Explain(const Errors::ApiException& failure, Hints hints);
    ErrorKind ExplainNoAnswer(const Errors::ApiException& failure, Hints hints);
    bool IsOwnDiskFull() const;
    bool HasBeenSignedOut() const;

    Scope& _app;
    const WallClock& _clock;
};
