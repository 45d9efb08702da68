#pragma once

#include "meta/meta_start.h"
#include "view/ui/framework/screens/screens_fixture.h"

// The app with all screens, in a scene that has a canvas and no match.
class WindowsFixture : public MenuScreensFixture {
public:
    static constexpr double UntilTapsCount = 0.3;

    WindowsFixture() { StartMeta(app); }

    // Whatever is in front of it gets the tap.
    void TapIn(const Object& window, std::string_view path) {
        TapAt(RectTransform::Of(*window.FindWithin(path)).WorldRect().Center());
    }
};
