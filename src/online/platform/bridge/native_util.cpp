#include "online/platform/bridge/native_util.h"

#include <chrono>
#include <memory>
#include <mutex>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"

namespace {

// Listens to a date picker, whose months count from 0.
class DateCallback : public NativeTable {
public:
    explicit DateCallback(std::function<void(DateTime)> action) : _action(std::move(action)) {
        On("onDateSet", [this](const NativeArguments& arguments) {
            const auto number = [&](size_t place) { return NativeCast<int>(arguments.at(place)); };
            if (const auto onDateSet = Take()) onDateSet(MakeDateTime(number(1), number(2) + 1, number(3)));
        });
    }

    void Dispose() { Take(); }

private:
    std::function<void(DateTime)> Take() {
        std::lock_guard lock(_mutex);
        return std::exchange(_action, {});
    }

    std::mutex _mutex;
    std::function<void(DateTime)> _action;
};

void ShowDatePickerDialog(NativeRuntime& runtime, const NativeHandle& listener, std::chrono::year_month_day date) {
    const int theme = runtime.Class("android.R$style")->Get<int>("Theme_DeviceDefault_Light_Dialog_Alert");
    const int year = int(date.year()), month = int(unsigned(date.month())) - 1, day = int(unsigned(date.day()));
    runtime.Class("android.app.DatePickerDialog")
        ->CallForObject(NativeObject::Constructor, runtime.Activity(), theme, listener, year, month, day)
        ->Call("show");
}

}  // namespace

NativeUtil::NativeUtil(Scope& app) : _bridge(app.Need<NativeBridge>()) {}

std::string NativeUtil::GetCountryCode() const {
    return _bridge.Class("java.util.Locale")->CallForObject("getDefault")->Call<std::string>("getCountry");
}

void NativeUtil::CallShowDatePicker(std::function<void(DateTime)> onDateSet, DateTime openingDate) const {
    const auto listener = std::make_shared<DateCallback>(std::move(onDateSet));
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(openingDate));
    const auto task = NativeTable::Make();
    task->On("run", [runtime = std::weak_ptr(_bridge.Runtime()), listener, date](const NativeArguments&) {
        if (const auto alive = runtime.lock()) ShowDatePickerDialog(*alive, listener, date);
    });
    try {
        _bridge.Activity()->Call("runOnUiThread", task);
    } catch (const NativeError& failure) {
        LogError("[MT] Exception when calling ShowDatePickerAndoird: {}", failure.what());
        listener->Dispose();
    }
}

void NativeUtil::OnTakeScreenShot() const {
    if (OnTakeScreenAction) OnTakeScreenAction();
}

void NativeUtil::OnRecordVideo() const {
    if (OnRecordVideoAction) OnRecordVideoAction();
}

bool NativeUtil::AskGooglePlay(const char* method) const {
    try {
        const NativeHandle agent = _bridge.Runtime()->FindClass("com.pandrel.sdk.agent.GooglePlaySpecialAgent");
        if (agent) return agent->Call<bool>(method);
        LogInfo(
            "[MT] GooglePlaySpecialAgent class not found,api: {} 将默认返回false。如果当前不是谷歌包体实机运行，请忽略",
            method);
    } catch (const NativeError& failure) {
        LogInfo("[MT] Exception when calling {}: {},如果当前不是谷歌包体实机运行。请忽略", method, failure.what());
    }
    return false;
}
