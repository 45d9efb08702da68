#pragma once

#include <functional>
#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/ui_window_dialog.h"

// Windows in front of everything, which outlive the scenes: for the consent to the privacy document, and for what a
// phone's own side would ask. The app has one.
class CommonUIUtils : public Owner {
public:
    explicit CommonUIUtils(Scope& app) : _app(app) {}

    // For the canvas that is made when it is first needed.
    void SetCanvasSortingOrder(int order) { _canvasSortingOrder = order; }
    Object& GetSDKCanvas();

    UIWindowDialog& ShowWindowOneButton(std::string title, std::string content, std::string confirmText,
                                        std::function<void()> callback);
    UIWindowDialog& ShowWindowTwoButton(std::string title, std::string content, std::string confirmText,
                                        std::string cancelText, std::function<void()> confirmCallback,
                                        std::function<void()> cancelCallback);

    // One loading window at a time, until it is hidden. Without a parent it stands on this canvas.
    void ShowLoading(Ref<Object> parent = {});
    void HideLoading();

private:
    Scope& _app;
    int _canvasSortingOrder = 32767;
    Ref<Object> _canvas, _loadingParent;
};
