#pragma once

#include <exception>
#include <string_view>
#include <type_traits>
#include <typeinfo>

// Logs a caught exception as an error, such as "Preferences are not saved: no space left". For a type, the heading is
// "TYPE failed". Ignores a WorkerEnded, which is not a failure.
void LogFailure(std::string_view heading, const std::exception_ptr& failure);
void LogFailure(const std::type_info& failed, const std::exception_ptr& failure);

// Runs a step whose failure must not stop the caller. If the step throws, logs the exception and returns false. The
// heading is a text, a type, or a function that composes the text after a failure.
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
