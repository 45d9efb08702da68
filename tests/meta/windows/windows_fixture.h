#pragma once

#include "meta/meta_start.h"
#include "view/ui/framework/screens/screens_fixture.h"

// The app with all screens, in a scene with a canvas but without a match.
class WindowsFixture : public MenuScreensFixture {
public:
    static constexpr double UntilTapsCount = 0.3;

    WindowsFixture() { StartMeta(app); }

    // Taps this element of the window, or whatever covers the element.
    void TapIn(const Object& window, std::string_view path) {
        TapAt(RectTransform::Of(*window.FindWithin(path)).WorldRect().Center());
    }
};
