#pragma once

#include <exception>
#include <string_view>
#include <type_traits>
#include <typeinfo>

// Logs a caught exception as an error, except WorkerEnded, which is not a failure.
void LogFailure(std::string_view heading, const std::exception_ptr& failure);
// Uses the name of the type and "failed" as the heading.
void LogFailure(const std::type_info& failed, const std::exception_ptr& failure);

// Runs a step. If it throws, calls LogFailure and returns false.
//
//     Guarded(typeid(*controller), [&] { controller->OnStart(); });
template <typename Heading, typename Step>
bool Guarded(const Heading& heading, Step&& step) {
    try {
        step();
        return true;
    } catch (...) {
        if constexpr (std::is_invocable_v<Heading>) {
            LogFailure(heading(), std::current_exception());
        } else {
            LogFailure(heading, std::current_exception());
        }
        return false;
    }
}
