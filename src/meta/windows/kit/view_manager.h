#pragma once

#include <vector>

#include "view/ui/framework/screens/screen_stack.h"

// What the keys of a remote control or a phone ask of the open windows.
enum class NavigationEvent { Back, Home, Click, Left, Right, Up, Down };

// A screen that answers them itself. Others close at Back, and keep the rest from what lies below.
class NavigationListener {
public:
    // Whether nothing else needs to hear of it.
    virtual bool OnEvent(NavigationEvent event) = 0;

protected:
    ~NavigationListener() = default;
};

// The windows of one package.
class ViewManager {
public:
    ScreenStack ShowingViews;

    // These hear of what no open window has taken, whether they are open or not.
    void AddPersistView(ScreenBase& view);
    void RemovePersistView(const ScreenBase& view);
    bool ExistPersistView(const ScreenBase& view) const;

    // From the newest window down. Whether one has taken it.
    bool RunNavigationEvent(NavigationEvent event) const;

private:
    std::vector<Ref<ScreenBase>> _persistViews;
};
