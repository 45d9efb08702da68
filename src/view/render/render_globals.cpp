#include "view/render/render_globals.h"

#include "engine/app/app.h"
#include "engine/screen/renderer.h"

void ShaderGlobalVariableUpdater::Updated() {
    GetScope().Need<Renderer>().globals.Set("UnscaledTime", float(GetScope().Need<FrameClock>().UnscaledTime()));
}

void DefaultRenderQualityHelper::Created() {
    GetScope().Need<Renderer>().renderScale = 1;
    GetScope().Need<Screen>().SetVerticalSync(false);
    GetScope().Need<App>().SetFrameRate(60);
}
