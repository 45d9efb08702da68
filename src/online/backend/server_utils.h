#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/error_kind.h"
#include "online/services/api_exception.h"

class WallClock;

// The result of a call: the reply, or an error and an empty reply.
template <typename Reply>
struct CallOutcome {
    Reply reply{};
    ErrorKind error = ErrorKind::SUCCESS;

    bool Succeeded() const { return error == ErrorKind::SUCCESS; }
};

// Whether the player is told about a failed call. NoAnswer hides the backend's refusals from him.
enum class Hints { Hidden, Shown, NoAnswer };

// Turns failed calls to the backend into ErrorKinds, and can explain them to the player.
class ServerUtils : public Owner {
public:
    explicit ServerUtils(Scope& app);

    template <typename Reply>
    Task<CallOutcome<Reply>> ToCommonObservable(Task<ApiResult<Reply>> call, Hints hints) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return CallOutcome<Reply>{std::move(result.Data())};
        co_return CallOutcome<Reply>{{}, Explain(result.Error(), hints)};
    }

    // For services other than the backend. Every failure becomes TEMPORARY_UNAVAILABLE.
    template <typename Reply>
    Task<CallOutcome<Reply>> ToCommonObservableOfService(Task<ApiResult<Reply>> call, Hints hints) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return CallOutcome<Reply>{std::move(result.Data())};
        co_return CallOutcome<Reply>{{}, ExplainNoAnswer(result.Error(), hints)};
    }

    // If the service refuses the call, returns the result of `errorHandler` instead.
    template <typename Reply, typename Handler>
    static Task<ApiResult<Reply>> CatchErrorResponse(Task<ApiResult<Reply>> call, Handler errorHandler) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk() || !result.Error().IsRefusal) co_return std::move(result);
        co_return co_await errorHandler(result.Error());
    }

    // After a failure, tells the player and the log, and returns a default reply.
    template <typename Reply>
    Task<Reply> WithCommonServerErrorCatch(Task<ApiResult<Reply>> call) {
        ApiResult<Reply> result = co_await std::move(call);
        if (result.IsOk()) co_return std::move(result.Data());
        ExplainNoAnswer(result.Error(), Hints::Shown);
        co_return Reply();
    }

    // The current Unix time. `first` is true if it is the server's, false if it is the device's.
    Task<std::pair<bool, int64_t>> GetCurrentTimeStamp(Hints hints = Hints::Shown);
    Task<std::pair<bool, int64_t>> GetCurrentTimeStampMillisecond();
    int64_t GetCurrentTimeStampLocal() const;
    int64_t GetCurrentTimeStampMillisecondLocal() const;

    // Returns a text that tells the player why a call has failed: `usualReason`, or that the disk is full if the server
    // runs inside the game.
    std::string_view WhyNoAnswer(std::string_view usualReason) const;

    // Shows the text to the player, unless it is empty.
    void Tell(std::string_view text);

    // A short message for the player. The argument is the key of its translation.
    Event<std::string> OnHint;

private:
    ErrorKind Explain(const Errors::ApiException& failure, Hints hints);
    ErrorKind ExplainNoAnswer(const Errors::ApiException& failure, Hints hints);
    bool HasBeenSignedOut() const;

    Scope& _app;
    const WallClock& _clock;
};
