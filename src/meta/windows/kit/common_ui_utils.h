#pragma once

#include <functional>
#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/ui_window_dialog.h"

// Shows dialogs and loading windows, usually on a canvas of its own that outlives the scenes.
class CommonUIUtils : public Owner {
public:
    explicit CommonUIUtils(Scope& app) : _app(app) {}

    // Call it before the canvas is first used.
    void SetCanvasSortingOrder(int order) { _canvasSortingOrder = order; }
    Object& GetSDKCanvas();

    UIWindowDialog& ShowWindowOneButton(std::string title, std::string content, std::string confirmText,
                                        std::function<void()> callback);
    UIWindowDialog& ShowWindowTwoButton(std::string title, std::string content, std::string confirmText,
                                        std::string cancelText, std::function<void()> confirmCallback,
                                        std::function<void()> cancelCallback);

    // Shows a loading window on `parent`, or on the SDK canvas if it is null. Hides the previous one.
    void ShowLoading(Ref<Object> parent = {});
    void HideLoading();

private:
    Scope& _app;
    int _canvasSortingOrder = 32767;
    Ref<Object> _canvas, _loadingParent;
};
