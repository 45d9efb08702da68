#pragma once

#include <deque>
#include <functional>

#include "engine/app/app.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// Screens that the menu opens by itself. Each waits until nothing else is open.
class UnaskedScreens : public Owner {
public:
    explicit UnaskedScreens(Scope& app) : _views(app.Need<EUIViewManager>()) {}

    // Returns the opened screen, or null if there is nothing left to show.
    using Open = std::function<Ref<EUIBaseView>()>;
    void Add(Open open) { _waiting.push_back(std::move(open)); }
    void AddFirst(Open open) { _waiting.push_front(std::move(open)); }  // Opens before all waiting screens.
    void Clear() { _waiting.clear(); }                                  // Called on the way back to the start scene.

    // Call this in each frame of the menu.
    void ShowNext();

private:
    EUIViewManager& _views;
    std::deque<Open> _waiting;
};

// Belongs on the menu's canvas. While it is disabled, rewards wait and no screen opens by itself.
class BarePage : public Component {
private:
    void Updated() override;
    void Disabled() override { GetScope().Need<EUIViewManager>().HoldRewards(true); }
};
