#pragma once

#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/object/object.h"
#include "engine/record/record.h"
#include "engine/task/event.h"
#include "view/ui/framework/animation/ui_animation.h"

// What panels, views and the menu's screens share: they come with an animation, close once, and go with another.
// A new screen derives from PanelBase, UIViewBase, EUIBaseView or EUIBasePanel.
class ScreenBase : public Component {
public:
    Ref<UIAnimation> uiAnim;  // That of its own object, unless the template names another.

    // From here on it takes no input. A screen that is destroyed while it is open closes, too.
    void Close();
    bool IsClosed() const { return _closed; }

    // Raised before anything else of the closing, for the stacks that keep track of open screens.
    Event<> closing;

    // On the scene's bus, until the screen is destroyed.
    template <typename Event>
    void ListenEvent(typename Event::Callback callback) {
        GetScope().Need<EventBus>().Listen<Event>(*this, std::move(callback));
    }

    RECORD(ScreenBase, uiAnim)
    HANDLERS(ScreenBase, Close)

protected:
    virtual void OnAwake() {}  // While it is made, before its opener fills it.
    virtual void OnStart() {}  // In its first frame.
    virtual void OnParentDestroy() {}

    void PlayBirth();
    void DieAndDestroy();

    // Behind all that the screen shows. It catches the taps beside that, and may close the screen and pass them on.
    Object& AddBlocker(const std::string& key, bool closes, bool passesTaps);

    void Started() override { OnStart(); }
    void Destroyed() override;

private:
    virtual void FinishClosing() = 0;
    bool IsTapped() const;  // By the last press, which was for nothing else.
    void CloseUnlessHit();

    bool _closed = false;
    bool _destroyed = false;
};
