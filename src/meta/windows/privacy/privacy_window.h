#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/ui/core/canvas.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// Opens a window that outlives the scenes. An open window of the same class closes first.
template <std::derived_from<EUIBaseView> T>
Ref<T> OpenPrivacyWindow(Scope& scope, const std::string& key, int sortingOrder, std::function<void()> closed) {
    auto& views = scope.Need<EUIViewManager>();
    const Ref<T> window = views.ShowUIView<T>(key, views.KeptCanvas());
    window->GetObject().template Get<Canvas>()->SetSortingOrder(sortingOrder);
    if (closed) window->OnCloseAction.Listen(*window, std::move(closed));
    return window;
}
