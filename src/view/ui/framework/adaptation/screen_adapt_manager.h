#pragma once

#include <vector>

#include "engine/object/component.h"
#include "engine/record/record.h"

// What has one look for a phone and one for a pad. It gets the right one when it starts, and at each change.
class ScreenAdaptBase : public Component {
public:
    virtual void SetMobileLayout() = 0;
    virtual void SetPadLayout() = 0;

protected:
    virtual void CaptureMobileConfig() {}  // Where the template itself is the phone's layout.

private:
    void Started() final;
};

// Sorts the screen into the phone's layout, or the pad's: 16:9 and all that is narrower.
class ScreenAdaptManager : public Component {
public:
    bool isLockPadLayout = false;
    bool isLockMobileLayout = false;  // Wins over the other.

    // The last one that was created. A scene without one gets one.
    static ScreenAdaptManager& Of(Scope& scope);

    bool IsPadLayout() const { return _isPadLayout; }

    // One that has ended leaves by itself.
    void Add(ScreenAdaptBase& adapter);
    void Remove(ScreenAdaptBase& adapter);

    RECORD(ScreenAdaptManager, isLockPadLayout, isLockMobileLayout)

private:
    void Created() override;
    void Updated() override { CheckUpdate(); }

    void CheckUpdate();
    void Apply(ScreenAdaptBase& adapter) const { _isPadLayout ? adapter.SetPadLayout() : adapter.SetMobileLayout(); }

    bool _isPadLayout = false;
    std::vector<Ref<ScreenAdaptBase>> _uiList;
};
