#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/ui/core/canvas.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// Opens a window about the privacy document, after closing an open one of that class. The window outlives the scenes.
template <std::derived_from<EUIBaseView> T>
Ref<T> OpenPrivacyWindow(Scope& scope, const std::string& key, int sortingOrder, std::function<void()> closed) {
    auto& views = scope.Need<EUIViewManager>();
    const Ref<T> window = views.ShowUIView<T>(key, views.KeptCanvas());
    window->GetObject().template Get<Canvas>()->SetSortingOrder(sortingOrder);
    if (closed) window->OnCloseAction.Listen(*window, std::move(closed));
    return window;
}
