#include "view/scenes/view_start.h"

#include "engine/app/engine_components.h"
#include "engine/device/device.h"
#include "engine/draw/particle_effects.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/model/animation_library.h"
#include "engine/model/models.h"
#include "engine/random/random.h"
#include "engine/template/component_types.h"
#include "engine/template/templates.h"
#include "online/loading/loading_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/render/render_globals.h"
#include "view/resources/prefab_manager.h"
#include "view/scenes/event_tracking.h"
#include "view/scenes/match_scene.h"
#include "view/settings/settings_util.h"
#include "view/sound/sound_start.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/transitions/intro_look.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/view_components.h"

namespace {

void RegisterAllComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterEngineComponents(components, handlers);
    RegisterAdaptationComponents(components, handlers);
    RegisterAlerts(components, handlers);
    RegisterAnimationComponents(components, handlers);
    RegisterArmyHud(components, handlers);
    RegisterBattleCardComponents(components, handlers);
    RegisterBondComponents(components, handlers);
    RegisterBossComponents(components, handlers);
    RegisterBuildingHazards(components, handlers);
    RegisterBuildingHud(components, handlers);
    RegisterChoiceComponents(components, handlers);
    RegisterDialogComponents(components, handlers);
    RegisterEffectComponents(components, handlers);
    RegisterEndComponents(components, handlers);
    RegisterGuideComponents(components, handlers);
    RegisterInputComponents(components, handlers);
    RegisterLargeEnemyComponents(components, handlers);
    RegisterLayoutWidgets(components, handlers);
    RegisterMapHud(components, handlers);
    RegisterPlacingComponents(components, handlers);
    RegisterPreviewComponents(components, handlers);
    RegisterRenderComponents(components, handlers);
    RegisterRoomHud(components, handlers);
    RegisterScreenComponents(components, handlers);
    RegisterSettingsPanels(components, handlers);
    RegisterShotComponents(components, handlers);
    RegisterStartComponents(components, handlers);
    RegisterStatusComponents(components, handlers);
    RegisterTextWidgets(components, handlers);
    RegisterTransitionComponents(components, handlers);
    RegisterUnitComponents(components, handlers);
    RegisterWeatherComponents(components, handlers);
    RegisterWidgets(components, handlers);
}

}  // namespace

void StartView(Scope& app) {
    const std::filesystem::path data = app.Need<Folders>().readOnly;
    app.Make<Configurator>().Load(data / Consts::CommonConfigName);
    app.Make<Localization>().LoadPacked(data);
    app.Get<Device>();
    app.Get<Random>();
    app.Make<LanguageSetting>(app);
    app.Make<Models>(data / "Models.bin");
    app.Make<VA_AnimationLibrary>(data / "Figures.bin");
    app.Make<ParticleEffects>(data / "Effects.json");
    RegisterAllComponents(app.Get<ComponentTypes>(), app.Get<Handlers>());
    app.Get<Templates>();
    app.Make<PrefabManager>(app).LoadResourcePaths();
    app.Get<SettingsUtil>();
    StartSound(app);
    app.Make<EUIViewManager>(app);
    app.Make<BackKey>(app);
    HintView::ShowRefusals(app);
    TrackInterface(app);
    app.Make<LoadingManager>(app);
    app.Get<IntroLook>();
    app.Get<TouchEventsListener>();
    app.Need<Scenes>().KeptRoot().Add<ShaderGlobalVariableUpdater>();
    DescribeMatchScene(app.Need<Scenes>());
}

void ReadPreferencesAgain(Scope& app) {
    app.Need<Preferences>().ReadAgain();
    app.Need<LanguageSetting>().ReadAgain();
    app.Need<SettingsUtil>().GameSettingsChangedAction.Raise();
}
