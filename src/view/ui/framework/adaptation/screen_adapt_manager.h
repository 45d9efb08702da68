#pragma once

#include <vector>

#include "engine/object/component.h"
#include "engine/record/record.h"

// Base of elements with one layout for phones and one for pads.
class ScreenAdaptBase : public Component {
public:
    virtual void SetMobileLayout() = 0;
    virtual void SetPadLayout() = 0;

protected:
    virtual void CaptureMobileConfig() {}  // Stores the element's first layout as the one for phones.

private:
    void Started() final;
};

// Chooses between the phone's layout and the pad's, which is for 16:9 and narrower screens.
class ScreenAdaptManager : public Component {
public:
    bool isLockPadLayout = false;
    bool isLockMobileLayout = false;  // Overrides isLockPadLayout.

    // Returns the newest manager. Creates one if there is none.
    static ScreenAdaptManager& Of(Scope& scope);

    bool IsPadLayout() const { return _isPadLayout; }

    // Destroyed adapters are removed automatically.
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
