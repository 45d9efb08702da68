/*
 * Finds the texts of the identity check and turns a dialog into a task that can be awaited. Ask
 * calls Show, which ties the dialog's callbacks to one shared event and returns the task for its
 * first answer. Messages and dialogs take `parent` as their owner at the moment they are shown, so
 * it has to be set before.
 */
#include "online/realname/engine/real_name_messages.h"

#include <chrono>
#include <memory>
#include <utility>

#include "engine/base/absent_error.h"
#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "engine/task/main_thread.h"
#include "online/platform/kit/net_localization.h"
#include "online/platform/kit/readable_time.h"

RealNameMessages::RealNameMessages(Scope& app)
    : _ui(app.Get<CommonUiUtil>()),
      _mainThread(app.Need<MainThread>()),
      _texts(app.Get<NetLocalization>()),
      _translations(app.Get<Localization>()) {}

std::string RealNameMessages::Text(std::string_view key, std::string_view chinese,
                                   const Localization::Arguments& arguments) const {
    return _texts.Format(key, chinese, arguments);
}

std::string RealNameMessages::Fill(std::string_view text, const Localization::Arguments& arguments) const {
    return _translations.Translate(text, arguments);
}

std::string RealNameMessages::ReadableTime(int64_t seconds) const {
    return TimeUtil::ToReadableString(_translations, std::chrono::seconds(seconds));
}

void RealNameMessages::ShowMsg(std::string message, float seconds) {
    _ui.ShowMsg({.owner = parent, .msg = std::move(message), .seconds = seconds});
}

Task<RealNameMessages::Answer> RealNameMessages::Ask(DialogRequest dialog) {
    try {
        // Awaited inside the try block, so that an AbsentError is caught whether Show throws it at
        // once or the task delivers it later.
        co_return co_await Show(std::move(dialog));
    } catch (const AbsentError&) {  // There is no window for dialogs.
        co_return Answer::None;
    }
}

Task<RealNameMessages::Answer> RealNameMessages::Show(DialogRequest dialog) {
    // Shared by the callbacks, because Show returns long before the player answers.
    const auto answered = std::make_shared<Event<Answer>>();
    // Taken before the dialog is shown, so that an answer given during ShowNewDialogWindow is not
    // missed.
    const Task<Answer> answer = answered->Next();
    dialog.owner = parent;
    dialog.onConfirm = [answered] { answered->Raise(Answer::Confirm); };
    dialog.onCancel = [answered] { answered->Raise(Answer::Cancel); };
    // Answers None in the next frame. There is no answer if the app is ending.
    dialog.onUnanswered = [answered, &frames = _mainThread] {
        frames.Post([answered] { answered->Raise(Answer::None); });
    };
    _ui.ShowNewDialogWindow(std::move(dialog));
    return answer;
}
