#include "view/render/weather/weather_components.h"

#include "engine/template/component_types.h"
#include "view/render/weather/scene_object_random_moveable.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/render/weather/tornado_field.h"

void RegisterWeatherComponents(ComponentTypes& components) {
    components.Register<SceneObjectRandomMoveable>("SceneObjectRandomMoveable");
    components.Register<ScreenEffectSwitch>("ScreenEffectSwitch");
    components.Register<TornadoField>("TornadoField");
}
