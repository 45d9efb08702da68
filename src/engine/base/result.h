#pragma once

#include <fmt/format.h>

#include <exception>
#include <map>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>

// An empty value, for results without data and calls without a message.
struct Nothing {
    bool operator==(const Nothing&) const = default;
};

template <typename E>
std::string ErrorText(const E& error) {
    if constexpr (requires { error.ToString(); }) {
        return error.ToString();
    } else if constexpr (requires { EnumName(error); }) {
        return std::string(EnumName(error));
    } else if constexpr (std::is_enum_v<E>) {
        return fmt::format("{}", static_cast<long long>(error));
    } else if constexpr (std::is_base_of_v<std::exception, E>) {
        return error.what();
    } else if constexpr (std::is_arithmetic_v<E> || std::is_convertible_v<E, std::string_view>) {
        return fmt::format("{}", error);
    } else {
        return "an error";
    }
}

// Holds what an operation returned, or its error.
template <typename D, typename E>
class Result {
public:
    struct ResultException : std::runtime_error {
        explicit ResultException(E error) : std::runtime_error(ErrorText(error)), Error(std::move(error)) {}
        E Error;
    };

    // These convert implicitly, so that `co_return reply;` and `co_return error;` work.
    Result(D data) : _held(std::in_place_index<0>, std::move(data)) {}                                    // NOLINT
    Result(E error) requires(!std::is_same_v<D, E>) : _held(std::in_place_index<1>, std::move(error)) {}  // NOLINT
    static Result Ok(D data = {}) { return Result(std::in_place_index<0>, std::move(data)); }
    static Result Err(E error) { return Result(std::in_place_index<1>, std::move(error)); }

    bool IsOk() const { return _held.index() == 0; }

    // Throws std::bad_variant_access for an error.
    const D& Data() const { return std::get<0>(_held); }
    D& Data() { return std::get<0>(_held); }
    // Throws std::bad_variant_access for a success.
    const E& Error() const { return std::get<1>(_held); }
    E& Error() { return std::get<1>(_held); }

    D Unwrap() const { return IsOk() ? Data() : throw ResultException(Error()); }
    D UnwrapOr(D defaultValue) const { return IsOk() ? Data() : std::move(defaultValue); }

    template <typename Function>
    auto Map(Function&& convert) const {
        using Mapped = Result<std::decay_t<std::invoke_result_t<Function, const D&>>, E>;
        return IsOk() ? Mapped::Ok(convert(Data())) : Mapped::Err(Error());
    }

private:
    template <size_t Index, typename T>
    Result(std::in_place_index_t<Index> which, T&& held) : _held(which, std::forward<T>(held)) {}

    std::variant<D, E> _held;
};

// The usual error of a result. `Kind` is the type that says what went wrong.
template <typename Kind>
struct Failure {
    Kind Error{};
    std::string Description;
    std::map<std::string, std::string> Details;
    std::exception_ptr Exception;  // The cause, or null.

    std::string ToString() const {
        const std::string heading = "Failure`1: " + ErrorText(Error) + "\r\n";
        try {
            if (Exception) std::rethrow_exception(Exception);
        } catch (const std::exception& cause) {
            return heading + cause.what() + "\r\n";
        }
        return heading;
    }
};
