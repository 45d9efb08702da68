/*
 * Overrides the renderer's picture format while the component is enabled and clears it on
 * disabling. The format is built anew at each late update, so a change of the screen's size, the
 * scale or the HDR setting needs no event.
 */
#include "view/render/passes/scene_resolution_scaler.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/renderer.h"
#include "view/settings/settings_util.h"

void SceneResolutionScaler::Disabled() { GetScope().Need<Renderer>().pictureFormat.reset(); }

void SceneResolutionScaler::Apply() {
    Scope& scope = GetScope();
    const auto& screen = scope.Need<Screen>();
    // Rounds down, so 0.5 of 1081 gives 540, but leaves at least one pixel.
    const auto scaled = [this](int size) { return std::max(1, int(renderScale * float(size))); };
    scope.Need<Renderer>().pictureFormat =
        PictureFormat{.width = scaled(screen.Width()),
                      .height = scaled(screen.Height()),
                      // Replaces other filters by Smooth, because the picture has no mipmaps.
                      .filter = filterMode == TextureFilter::Point ? TextureFilter::Point : TextureFilter::Smooth,
                      .hdr = scope.Need<SettingsUtil>().GetUserSettings().HDROn};
}
