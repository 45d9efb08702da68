#pragma once

#include <type_traits>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/result.h"
#include "engine/task/task.h"

// Chains of tasks that return results. Not used by the game yet.
// The next task is passed as a function that makes it, because a task starts as soon as it is made.

// After a success, runs the task that `step` makes from the data. An error is passed on.
template <typename D, typename E, typename Step>
std::invoke_result_t<Step&, D> AndThen(const Owner&, Task<Result<D, E>> source, Step step) {
    using Next = decltype(step(std::declval<D>()).Answer());
    Result<D, E> result = co_await std::move(source);
    if (!result.IsOk()) co_return Next::Err(std::move(result.Error()));
    co_return co_await step(std::move(result.Data()));
}

// If `source` succeeds, returns its data. If it fails, runs the task that `recover` makes from the error.
template <typename D, typename E, typename Step>
std::invoke_result_t<Step&, E> OrElse(const Owner&, Task<Result<D, E>> source, Step recover) {
    using Next = decltype(recover(std::declval<E>()).Answer());
    Result<D, E> result = co_await std::move(source);
    if (result.IsOk()) co_return Next::Ok(std::move(result.Data()));
    co_return co_await recover(std::move(result.Error()));
}

template <typename D, typename E, typename Convert>
Task<Result<std::invoke_result_t<Convert&, D>, E>> Map(const Owner&, Task<Result<D, E>> source, Convert convert) {
    const Result<D, E> result = co_await std::move(source);
    co_return result.Map(convert);
}

template <typename D, typename E, typename Convert>
Task<Result<D, std::invoke_result_t<Convert&, E>>> MapErr(const Owner&, Task<Result<D, E>> source, Convert convert) {
    using Mapped = Result<D, std::invoke_result_t<Convert&, E>>;
    Result<D, E> result = co_await std::move(source);
    Mapped mapped =
        result.IsOk() ? Mapped::Ok(std::move(result.Data())) : Mapped::Err(convert(std::move(result.Error())));
    LogInfo("MapErr: result is null? False");
    co_return mapped;
}
