#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <atomic>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "online/platform/bridge/native_runtime.h"

// Plays a phone that has every class and method except those in `missing`.
class ScriptedBridge : public NativeRuntime {
public:
    bool IsAndroid() const override { return true; }
    NativeHandle Activity() override { return Named("activity"); }
    NativeHandle FindClass(std::string_view name) override {
        return missing.contains(std::string(name)) ? nullptr : Named(std::string(name));
    }

    NativeHandle Named(std::string name) { return std::make_shared<Recorder>(*this, std::move(name)); }
    std::vector<std::string> TakeCalls() { return std::exchange(_calls, {}); }  // Such as "activity.toast(hello)".

    std::map<std::string, NativeValue> answers;        // By method or field. All others return null.
    std::set<std::string> missing;                     // Missing classes and methods.
    std::map<std::string, NativeArguments> arguments;  // Of the last call to each method.
    std::atomic<int> attachments = 0, detachments = 0;

private:
    struct Recorder : NativeObject {
        Recorder(ScriptedBridge& owner, std::string ownName) : bridge(owner), name(std::move(ownName)) {}

        NativeValue Invoke(std::string_view method, const NativeArguments& given) override {
            if (bridge.missing.contains(std::string(method))) throw NativeError("no such method");
            std::vector<std::string> texts;
            for (const NativeValue& value : given)
                texts.push_back(std::visit([](auto& one) { return TextOf(one); }, value));
            bridge._calls.push_back(fmt::format("{}.{}({})", name, method, fmt::join(texts, ", ")));
            bridge.arguments[std::string(method)] = given;
            return Field(method);
        }
        NativeValue Field(std::string_view field) override { return bridge.answers[std::string(field)]; }
        void Set(std::string_view field, NativeValue value) override { bridge.answers[std::string(field)] = value; }
        NativeHandle Class() override { return bridge.Named(name + ".class"); }

        ScriptedBridge& bridge;
        std::string name;
    };

    template <typename T>
    static std::string TextOf(const T& value) {
        if constexpr (std::is_same_v<T, NativeHandle>) {
            const auto* recorder = dynamic_cast<const Recorder*>(value.get());
            return recorder ? recorder->name : value ? "listener" : "null";
        } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
            return fmt::format("[{}]", fmt::join(value, "|"));
        } else if constexpr (std::is_same_v<T, std::monostate>) {
            return "null";
        } else {
            return fmt::format("{}", value);
        }
    }

    bool AttachCurrentThread() override { return ++attachments; }
    void DetachCurrentThread() override { ++detachments; }

    std::vector<std::string> _calls;
};
