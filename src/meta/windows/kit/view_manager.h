#pragma once

#include <vector>

#include "view/ui/framework/screens/screen_stack.h"

// Keys of a remote control or a phone. Not used by the game yet.
enum class NavigationEvent { Back, Home, Click, Left, Right, Up, Down };

// A screen that handles navigation events itself. Any other screen closes at Back, and blocks all other events.
class NavigationListener {
public:
    // True if the event is handled and goes no further.
    virtual bool OnEvent(NavigationEvent event) = 0;

protected:
    ~NavigationListener() = default;
};

// The open windows of one part of the app, such as the account windows.
class ViewManager {
public:
    ScreenStack ShowingViews;

    // Persistent views get the events that no open window has handled.
    void AddPersistView(ScreenBase& view);
    void RemovePersistView(const ScreenBase& view);
    bool ExistPersistView(const ScreenBase& view) const;

    // Offers the event to the windows, the newest first, until one handles it. False if none does.
    bool RunNavigationEvent(NavigationEvent event) const;

private:
    std::vector<Ref<ScreenBase>> _persistViews;
};
