/*
 * Puts dialogs and loading windows above the game on a shared canvas, which is built when
 * something first needs it. Both dialog methods only fill in the options of UIWindowDialog, and
 * the canvas is their parent. For loading windows, the last parent is remembered, because hiding
 * needs the same object as showing.
 */
#include "meta/windows/kit/common_ui_utils.h"

#include <utility>

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "view/ui/framework/screens/ui_loading.h"

namespace {

// Makes a dialog do nothing if it closes without an answer, for example when the app ends.
void AnswerNothing() {}

}  // namespace

// Creates the canvas on the first call and returns the same one later. The sorting order is read
// only at that moment, so changing it afterwards has no effect on an existing canvas.
Object& CommonUIUtils::GetSDKCanvas() {
    if (!_canvas) {
        _canvas = _app.Need<Templates>().Instantiate("SDKCanvas", _app.Need<Scenes>().KeptRoot());
        _canvas->Get<Canvas>()->SetSortingOrder(_canvasSortingOrder);
    }
    return *_canvas;
}

// The callback belongs to the confirm button alone. If the dialog closes unanswered, AnswerNothing
// runs instead.
UIWindowDialog& CommonUIUtils::ShowWindowOneButton(std::string title, std::string content, std::string confirmText,
                                                   std::function<void()> callback) {
    return UIWindowDialog::Show(GetSDKCanvas(), {.content = std::move(content),
                                                 .hideCancel = true,
                                                 .confirmCall = std::move(callback),
                                                 .confirmText = std::move(confirmText),
                                                 .title = std::move(title),
                                                 .unansweredCall = AnswerNothing});
}

// Each button has its own callback; closing without an answer counts as neither confirming nor
// cancelling.
UIWindowDialog& CommonUIUtils::ShowWindowTwoButton(std::string title, std::string content, std::string confirmText,
                                                   std::string cancelText, std::function<void()> confirmCallback,
                                                   std::function<void()> cancelCallback) {
    return UIWindowDialog::Show(GetSDKCanvas(), {.content = std::move(content),
                                                 .confirmCall = std::move(confirmCallback),
                                                 .cancelCall = std::move(cancelCallback),
                                                 .confirmText = std::move(confirmText),
                                                 .cancelText = std::move(cancelText),
                                                 .title = std::move(title),
                                                 .unansweredCall = AnswerNothing});
}

void CommonUIUtils::ShowLoading(Ref<Object> parent) {
    constexpr float UntilHidden = -1;
    // Must come before _loadingParent is replaced. Otherwise a window shown on parent A would stay
    // up once B is stored, since HideLoading would look only at B.
    HideLoading();
    _loadingParent = parent ? parent : GetSDKCanvas();
    UILoading::ShowLoadingWindow(*_loadingParent, UntilHidden, UILoading::PlainWindow);
}

void CommonUIUtils::HideLoading() {
    // Does nothing if no loading window was ever shown, so ShowLoading can call it the first time,
    // too.
    if (_loadingParent) UILoading::HideLoadingWindow(*_loadingParent, UILoading::PlainWindow);
}
