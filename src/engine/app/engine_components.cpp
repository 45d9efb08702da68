#include "engine/app/engine_components.h"

#include "engine/geometry/colliders.h"
#include "engine/object/auto_destroy.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/template/component_types.h"

void RegisterEngineComponents(ComponentTypes& components) {
    RegisterColliders(components);
    components.Register<AudioListenerUtil>("AudioListenerUtil");
    components.Register<AutoDestroy>("AutoDestroy");
}
