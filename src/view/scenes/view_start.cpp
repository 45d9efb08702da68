#include "view/scenes/view_start.h"

#include "engine/app/engine_components.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/model/models.h"
#include "engine/record/math_json.h"
#include "engine/template/component_types.h"
#include "engine/template/templates.h"
#include "sim/core/consts.h"
#include "sim/data/configurator.h"
#include "sim/data/localization.h"
#include "view/effects/particle_source.h"
#include "view/render/weather/scene_object_random_moveable.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/render/weather/tornado_field.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/input/input_components.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/units/unit_components.h"

namespace {

// What templates may name.
void RegisterComponents(ComponentTypes& components) {
    components.Register<ParticleRotate>("ParticleRotate");
    components.Register<ParticleSource>("ParticleSource");
    components.Register<SceneObjectRandomMoveable>("SceneObjectRandomMoveable");
    components.Register<ScreenEffectSwitch>("ScreenEffectSwitch");
    components.Register<TornadoField>("TornadoField");
}

}  // namespace

void StartView(Scope& app) {
    const std::filesystem::path data = app.Need<Folders>().readOnly;
    app.Make<Configurator>().Load(data / Consts::CommonConfigName);
    app.Make<Localization>().Load(data / "Localization.json");
    app.Make<Models>(data / "Models.bin");
    RegisterComponents(app.Get<ComponentTypes>());
    RegisterEngineComponents(app.Get<ComponentTypes>());
    RegisterInputComponents(app.Get<ComponentTypes>());
    RegisterUnitComponents(app.Get<ComponentTypes>(), app.Get<Handlers>());
    app.Make<Templates>(app, [data](const std::string& path) { return ReadFile(data / "templates" / path); });
    app.Get<TouchEventsListener>();
    DescribeMatchScene(app.Need<Scenes>());
}
