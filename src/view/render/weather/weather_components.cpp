/*
 * Registers the weather component types in one call, passing both registries on to RegisterAll; a
 * further component type must join the template arguments and have its header included to be
 * registered here.
 */
#include "engine/template/register_all.h"
#include "view/render/weather/funnel.h"
#include "view/render/weather/haze.h"
#include "view/render/weather/precipitation.h"
#include "view/render/weather/scene_object_random_moveable.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/render/weather/sky.h"
#include "view/render/weather/tornado_field.h"
#include "view/render/weather/weather_base.h"
#include "view/view_components.h"

void RegisterWeatherComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<Funnel, Haze, Precipitation, SceneObjectRandomMoveable, ScreenEffectSwitch, Sky, TornadoField,
                WeatherBase>(components, handlers);
}
