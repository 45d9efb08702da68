#include "view/render/render_globals.h"

#include <cmath>

#include "engine/app/app.h"
#include "engine/screen/renderer.h"

void ShaderGlobalVariableUpdater::Updated() {
    // The shaders' UnscaledTime restarts after this many seconds, because a float gets too coarse after days.
    // A motion that does not repeat in this period would jump.
    constexpr double Period = 1000;
    const double time = std::fmod(GetScope().Need<FrameClock>().UnscaledTime(), Period);
    GetScope().Need<Renderer>().globals.Set("UnscaledTime", float(time));
}

void DefaultRenderQualityHelper::Created() {
    GetScope().Need<Renderer>().renderScale = 1;
    GetScope().Need<Screen>().SetVerticalSync(false);
    GetScope().Need<App>().SetFrameRate(60);
}
