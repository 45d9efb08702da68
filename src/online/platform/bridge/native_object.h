#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

class NativeObject;
using NativeHandle = std::shared_ptr<NativeObject>;

// The values that can cross the bridge in either direction. A null text becomes an empty one.
using NativeValue =
    std::variant<std::monostate, bool, int, int64_t, std::string, std::vector<std::string>, NativeHandle>;
using NativeArguments = std::vector<NativeValue>;

// A missing class, method or field, a value of the wrong type, or a failure on the platform's side.
struct NativeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template <typename T>
T NativeCast(const NativeValue& value) {
    if constexpr (!std::is_void_v<T>) {
        if (const T* held = std::get_if<T>(&value)) return *held;
        if (std::holds_alternative<std::monostate>(value) && std::is_class_v<T>) return T();
        throw NativeError("the native side has answered with a value of another type");
    }
}

// An object or a class of the platform's side. Failures throw NativeError.
class NativeObject {
public:
    static constexpr const char* Constructor = "<init>";

    virtual ~NativeObject() = default;

    template <typename T = void, typename... Arguments>
    T Call(std::string_view method, Arguments&&... arguments) {
        return NativeCast<T>(Invoke(method, {NativeValue(std::forward<Arguments>(arguments))...}));
    }
    template <typename T>
    T Get(std::string_view field) {
        return NativeCast<T>(Field(field));
    }

    // Like Call, but throws if the result is null.
    template <typename... Arguments>
    NativeHandle CallForObject(std::string_view method, Arguments&&... arguments) {
        if (auto object = Call<NativeHandle>(method, std::forward<Arguments>(arguments)...)) return object;
        throw NativeError(std::string(method) + " has answered with no object");
    }

    virtual NativeValue Invoke(std::string_view method, const NativeArguments& arguments) = 0;
    virtual NativeValue Field(std::string_view field) = 0;
    virtual void Set(std::string_view field, NativeValue value) = 0;
    virtual NativeHandle Class() = 0;
};

// A native object written in C++: a listener that the platform calls, or a part of DesktopLayer.
class NativeTable : public NativeObject, public std::enable_shared_from_this<NativeTable> {
public:
    using Method = std::function<NativeValue(const NativeArguments&)>;

    static std::shared_ptr<NativeTable> Make() { return std::make_shared<NativeTable>(); }

    // Defines a method with a result.
    void Answer(const std::string& name, Method method) { _methods[name] = std::move(method); }

    // Defines a method without a result.
    void On(const std::string& name, std::function<void(const NativeArguments&)> action);

    // Defines methods that always return `result`.
    void AnswerAll(std::initializer_list<const char*> names, const NativeValue& result);

    NativeValue Invoke(std::string_view method, const NativeArguments& arguments) override;
    NativeValue Field(std::string_view field) override;
    void Set(std::string_view field, NativeValue value) override { _fields[std::string(field)] = std::move(value); }
    NativeHandle Class() override { return shared_from_this(); }

private:
    std::map<std::string, Method, std::less<>> _methods;
    std::map<std::string, NativeValue, std::less<>> _fields;
};
