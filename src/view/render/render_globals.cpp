#include "view/render/render_globals.h"

#include <cmath>

#include "engine/app/app.h"
#include "engine/screen/renderer.h"

void ShaderGlobalVariableUpdater::Updated() {
    // Time wraps at this value, because a float gets too coarse after days. All shader motion repeats within it.
    constexpr double Period = 1000;
    const double time = std::fmod(GetScope().Need<FrameClock>().UnscaledTime(), Period);
    GetScope().Need<Renderer>().globals.Set("UnscaledTime", float(time));
}

void DefaultRenderQualityHelper::Created() {
    GetScope().Need<Renderer>().renderScale = 1;
    GetScope().Need<Screen>().SetVerticalSync(false);
    GetScope().Need<App>().SetFrameRate(60);
}
