#pragma once

#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/object/object.h"
#include "engine/record/record.h"
#include "engine/task/event.h"
#include "view/ui/framework/animation/ui_animation.h"

// Derive new screens from PanelBase, UIViewBase, EUIBaseView or EUIBasePanel.
class ScreenBase : public Component {
public:
    Ref<UIAnimation> uiAnim;  // By default, the UIAnimation of the screen's own object.

    // A closed screen takes no input. Destroying an open screen closes it, too.
    void Close();
    bool IsClosed() const { return _closed; }

    // Raised at the beginning of Close. The stacks of open screens listen to it.
    Event<> closing;

    // Listens to the scene's bus until the screen is destroyed.
    template <typename Event>
    void ListenEvent(typename Event::Callback callback) {
        GetScope().Need<EventBus>().Listen<Event>(*this, std::move(callback));
    }

    RECORD(ScreenBase, uiAnim)
    HANDLERS(ScreenBase, Close)

protected:
    virtual void OnAwake() {}  // When the screen's template is built, before any Init.
    virtual void OnStart() {}  // In its first frame.
    virtual void OnParentDestroy() {}

    void PlayBirth();
    void DieAndDestroy();

    // Adds a blocker behind the content. It catches taps beside the content.
    Object& AddBlocker(const std::string& key, bool closes, bool passesTaps);

    void Started() override { OnStart(); }
    void Destroyed() override;

private:
    virtual void FinishClosing() = 0;
    bool IsTapped() const;  // Whether the last press hit this screen and was not passed to anything behind it.
    void CloseUnlessHit();

    bool _closed = false;
    bool _destroyed = false;
};
