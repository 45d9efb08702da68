#pragma once

#include <deque>
#include <functional>

#include "engine/app/app.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// What the menu opens by itself: the gifts of the day, a change of division, a question. Each waits until nothing else
// is open, and none closes another. The app has one queue.
//
//     app.Get<UnaskedScreens>().Add([&views] { return views.Show<AttendancePanel>("attendance_panel"); });
class UnaskedScreens : public Owner {
public:
    explicit UnaskedScreens(Scope& app) : _views(app.Need<EUIViewManager>()) {}

    // It gives what it has opened, or null when there is nothing to show any more.
    using Open = std::function<Ref<EUIBaseView>()>;
    void Add(Open open) { _waiting.push_back(std::move(open)); }
    void AddFirst(Open open) { _waiting.push_front(std::move(open)); }  // What belongs to the one that is open.
    void Clear() { _waiting.clear(); }                                  // When the player signs out.

    // In each frame in which the menu stands there.
    void ShowNext();

private:
    EUIViewManager& _views;
    std::deque<Open> _waiting;
};

// Stands on the menu's canvas: only there rewards are presented, and screens open by themselves.
class BarePage : public Component {
private:
    void Updated() override;
    void Disabled() override { GetScope().Need<EUIViewManager>().HoldRewards(true); }
};
