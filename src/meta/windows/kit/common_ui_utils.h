#pragma once

#include <functional>
#include <string>

#include "engine/base/scope.h"
#include "meta/windows/kit/ui_window_dialog.h"

// The windows in front of everything, which outlive the scenes: of privacy, and of whatever else runs beside the game.
// The app has one.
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

    // One loading window at a time, until it is hidden. It stands on this canvas, or under a parent of the caller's.
    void ShowLoading(Ref<Object> parent = {});
    void HideLoading();

private:
    Scope& _app;
    int _canvasSortingOrder = 32767;
    Ref<Object> _canvas, _loadingParent;
};
