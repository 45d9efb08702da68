#include "view/scenes/view_start.h"

#include "engine/app/engine_components.h"
#include "engine/device/device.h"
#include "engine/draw/particle_effects.h"
#include "engine/files/folders.h"
#include "engine/model/animation_library.h"
#include "engine/model/models.h"
#include "engine/random/random.h"
#include "engine/template/component_types.h"
#include "engine/template/templates.h"
#include "online/loading/loading_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/battle/large_enemies/large_enemy_components.h"
#include "view/battle/shots/shot_components.h"
#include "view/building/building_hazards.h"
#include "view/effects/effect_components.h"
#include "view/guide/guide_components.h"
#include "view/hud/alerts/alert_components.h"
#include "view/hud/army/army_components.h"
#include "view/hud/building/building_hud_components.h"
#include "view/hud/map/map_hud_components.h"
#include "view/hud/placing/placing_components.h"
#include "view/hud/room/room_components.h"
#include "view/hud/status/status_components.h"
#include "view/panels/battle_cards/battle_card_components.h"
#include "view/panels/bonds/bond_components.h"
#include "view/panels/boss/boss_components.h"
#include "view/panels/choices/choice_components.h"
#include "view/panels/dialogs/dialog_components.h"
#include "view/panels/end/end_components.h"
#include "view/panels/settings/settings_panel_components.h"
#include "view/panels/start/start_components.h"
#include "view/render/render_components.h"
#include "view/render/render_globals.h"
#include "view/render/weather/weather_components.h"
#include "view/resources/prefab_manager.h"
#include "view/scenes/event_tracking.h"
#include "view/scenes/match_scene.h"
#include "view/settings/settings_components.h"
#include "view/settings/settings_util.h"
#include "view/sound/sound_start.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/adaptation/adaptation_components.h"
#include "view/ui/framework/animation/animation_components.h"
#include "view/ui/framework/input/input_components.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_components.h"
#include "view/ui/framework/transitions/intro_look.h"
#include "view/ui/framework/transitions/transition_components.h"
#include "view/ui/widgets/common_components.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/layout/layout_widgets.h"
#include "view/ui/widgets/preview/preview_components.h"
#include "view/ui/widgets/text/text_widget_components.h"
#include "view/ui/widgets/widget_components.h"
#include "view/units/unit_components.h"

namespace {

// What templates can name. Each folder has a list of its own.
void RegisterAllComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterEffectComponents(components);
    RegisterWeatherComponents(components);
    RegisterRenderComponents(components);
    RegisterEngineComponents(components);
    RegisterInputComponents(components);
    RegisterAdaptationComponents(components);
    RegisterLayoutWidgets(components);
    RegisterTextWidgets(components);
    RegisterSettingsComponents(components);
    RegisterAnimationComponents(components);
    RegisterPreviewComponents(components);
    RegisterWidgets(components, handlers);
    RegisterScreenComponents(components, handlers);
    RegisterCommonComponents(components, handlers);
    RegisterBuildingHazards(components);
    RegisterLargeEnemyComponents(components);
    RegisterShotComponents(components);
    RegisterUnitComponents(components, handlers);
    RegisterGuideComponents(components);
    RegisterTransitionComponents(components);
    RegisterSettingsPanels(components, handlers);
    RegisterBuildingHud(components, handlers);
    RegisterPlacingComponents(components, handlers);
    RegisterArmyHud(components, handlers);
    RegisterAlerts(components, handlers);
    RegisterRoomHud(components, handlers);
    RegisterBattleCardComponents(components);
    RegisterBondComponents(components);
    RegisterChoiceComponents(components);
    RegisterBossComponents(components, handlers);
    RegisterDialogComponents(components, handlers);
    RegisterStartComponents(components);
    RegisterEndComponents(components, handlers);
    RegisterStatusComponents(components, handlers);
    RegisterMapHud(components, handlers);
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
    HintView::ShowRefusals(app);
    TrackInterface(app);
    app.Make<LoadingManager>(app);
    app.Get<IntroLook>();
    app.Get<TouchEventsListener>();
    app.Need<Scenes>().KeptRoot().Add<ShaderGlobalVariableUpdater>();
    DescribeMatchScene(app.Need<Scenes>());
}
