#include "view/render/weather/weather_components.h"

#include "engine/template/component_types.h"
#include "view/render/weather/funnel.h"
#include "view/render/weather/haze.h"
#include "view/render/weather/precipitation.h"
#include "view/render/weather/scene_object_random_moveable.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/render/weather/sky.h"
#include "view/render/weather/tornado_field.h"
#include "view/render/weather/weather_base.h"

void RegisterWeatherComponents(ComponentTypes& components) {
    components.Register<Funnel>("Funnel");
    components.Register<Haze>("Haze");
    components.Register<Precipitation>("Precipitation");
    components.Register<SceneObjectRandomMoveable>("SceneObjectRandomMoveable");
    components.Register<ScreenEffectSwitch>("ScreenEffectSwitch");
    components.Register<Sky>("Sky");
    components.Register<TornadoField>("TornadoField");
    components.Register<WeatherBase>("WeatherBase");
}
