#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/object/object.h"

class CommonUiUtil;
class FrameClock;

// Keeps the loading window open until the last wait has ended or run out of time.
class LoadingWaits {
public:
    explicit LoadingWaits(Scope& app);

    // End stops the latest wait with the same `waiter`, which can be empty.
    void Begin(const OwnerRef& waiter, float seconds, Object& parent);
    void End(const OwnerRef& waiter);
    bool IsAnyLeft() const;

private:
    struct Wait {
        OwnerRef waiter;
        double endTime;
    };

    void Refresh();

    CommonUiUtil& _windows;
    const FrameClock& _clock;
    std::vector<Wait> _waits;
    Ref<Object> _parent;
};
