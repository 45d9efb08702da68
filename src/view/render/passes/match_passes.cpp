/*
 * Gives a match's camera its effects with fixed looks, then leaves it to one closure to switch
 * them on and off. The closure runs once at the end and again after each change of the settings.
 */
#include "view/render/passes/match_passes.h"

#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "view/render/passes/ambient_occlusion.h"
#include "view/render/passes/camera_effect.h"
#include "view/render/passes/outline_feature.h"
#include "view/settings/settings_util.h"

void AddMatchPasses(Object& camera) {
    const Ref<AmbientOcclusion> occlusion = camera.Add<AmbientOcclusion>();
    occlusion->intensity = 2;
    occlusion->color = Color::Hex(0x1E2433);
    occlusion->radius = 1.2f;
    occlusion->bias = 0.15f;
    occlusion->blurSharpness = 4;

    const Ref<OutlineFeature> outline = camera.Add<OutlineFeature>();
    outline->lineColor = Color::Hex(0x2B2118, 0.45f);

    const Ref<HeatDistortion> heat = camera.Add<HeatDistortion>();
    heat->key = "heat";

    Scope& scene = camera.GetScope();
    // The refs are copied because the closure outlives this call.
    const auto apply = [&scene, occlusion, outline, heat] {
        const SettingsUtil::Settings& settings = scene.Need<SettingsUtil>().GetUserSettings();
        // On a software renderer all three effects stay off unless HasChosenPicture() holds. On
        // any other renderer it makes no difference.
        const bool isAffordable = scene.Need<SettingsUtil>().HasChosenPicture() || !scene.Need<Renderer>().IsSoftware();
        occlusion->SetEnabled(settings.AOOn && isAffordable);
        outline->SetEnabled(settings.OutlineOn && isAffordable);
        heat->SetEnabled(isAffordable);
    };
    scene.Need<SettingsUtil>().GameSettingsChangedAction.Listen(camera, apply);
    // Listening alone would leave the settings unapplied until their first change.
    apply();
}
