#pragma once

#include "engine/base/scope.h"

class EUIViewManager;

// Shows the loading window while it exists, for at most `time` seconds.
//
//     UILoadingScope loading(scope, 10);
//     co_await shop.Buy(item);
class UILoadingScope : private Owner {
public:
    UILoadingScope(Scope& scope, float time);
    ~UILoadingScope() { Dispose(); }
    UILoadingScope(const UILoadingScope&) = delete;
    UILoadingScope& operator=(const UILoadingScope&) = delete;

    // Both end this scope's wait early.
    void Dispose();
    void CloseScope();

private:
    EUIViewManager& _views;
    const OwnerRef _viewsLife;  // A task that still waits may end after the app.
    bool _disposed = false;
};
