/*
 * Holds the loading window for a scope's lifetime, naming itself as the owner when it shows and
 * hides it.
 */
#include "view/ui/framework/screens/ui_loading_scope.h"

#include <utility>

#include "view/ui/framework/screens/eui_view_manager.h"

UILoadingScope::UILoadingScope(Scope& scope, float time) : _views(scope.Need<EUIViewManager>()), _viewsLife(_views) {
    _views.ShowLoadingWindow(time, static_cast<Owner&>(*this));
}

void UILoadingScope::Dispose() {
    // The destructor calls this again after an early Dispose, which then does nothing.
    if (!std::exchange(_disposed, true)) CloseScope();
}

void UILoadingScope::CloseScope() {
    if (_viewsLife.Alive()) _views.HideLoadingWindow(static_cast<Owner&>(*this));
}
