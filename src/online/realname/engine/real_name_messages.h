#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object/ref.h"
#include "engine/task/task.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/data/localization.h"

class MainThread;
class NetLocalization;
class Object;
class Scope;

struct RealNameOutcome {
    bool ok = false;
    std::string message;
    bool wasUnreachable = false;  // The server did not answer.
    bool isUnknown = false;       // The server has no identity stored for this account or device.
};

class RealNameMessages {
public:
    enum class Answer { None, Confirm, Cancel };

    explicit RealNameMessages(Scope& app);

    Ref<Object> parent;  // The parent of all messages and dialogs.

    // Returns the text for `key`. If there is none, translates `chinese`. The arguments replace {0}, {1} and so on.
    std::string Text(std::string_view key, std::string_view chinese,
                     const Localization::Arguments& arguments = {}) const;
    std::string Fill(std::string_view text, const Localization::Arguments& arguments = {}) const;
    std::string ReadableTime(int64_t seconds) const;

    RealNameOutcome Accepted() const { return {true, Text("realname/set_real_name_success", "设置实名成功")}; }
    RealNameOutcome Refused(std::string_view key = "realname/set_real_name_fail",
                            std::string_view chinese = "设置实名失败") const {
        return {false, Text(key, chinese)};
    }

    void ShowMsg(std::string message, float seconds = 4);
    void ShowLoading() { _ui.ShowLoadingWindow({.owner = parent, .destoryTime = 3}); }
    void HideLoading() { _ui.HideLoadingWindow(parent); }

    // Returns None if the dialog closes without an answer.
    Task<Answer> Ask(DialogRequest dialog);

private:
    Task<Answer> Show(DialogRequest dialog);

    CommonUiUtil& _ui;
    MainThread& _mainThread;
    const NetLocalization& _texts;
    const Localization& _translations;
};
