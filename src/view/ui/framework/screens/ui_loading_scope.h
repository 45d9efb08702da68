#pragma once

#include "engine/base/scope.h"

class EUIViewManager;

// Shows the loading window while it exists, for at most `time` seconds.
class UILoadingScope : private Owner {
public:
    UILoadingScope(Scope& scope, float time);
    ~UILoadingScope() { Dispose(); }
    UILoadingScope(const UILoadingScope&) = delete;
    UILoadingScope& operator=(const UILoadingScope&) = delete;

    // These hide the window early, unless somebody else still needs it.
    void Dispose();
    void CloseScope();

private:
    EUIViewManager& _views;
    const OwnerRef _viewsLife;  // The views may end first, if a waiting task holds this scope.
    bool _disposed = false;
};
