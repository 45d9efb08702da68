#pragma once

#include <vector>

#include "view/ui/framework/screens/screen_stack.h"

// Keys of a remote control or a phone, sent to the open windows.
enum class NavigationEvent { Back, Home, Click, Left, Right, Up, Down };

// A screen that handles these events itself. Other screens close at Back, and block all other events.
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

    // Persistent views get the events that no open window has handled, even while they are closed.
    void AddPersistView(ScreenBase& view);
    void RemovePersistView(const ScreenBase& view);
    bool ExistPersistView(const ScreenBase& view) const;

    // Offers the event to each window, the newest first. True if one has handled it.
    bool RunNavigationEvent(NavigationEvent event) const;

private:
    std::vector<Ref<ScreenBase>> _persistViews;
};
