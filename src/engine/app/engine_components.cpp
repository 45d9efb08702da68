#include "engine/app/engine_components.h"

#include "engine/geometry/colliders.h"
#include "engine/object/auto_destroy.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/template/component_types.h"
#include "engine/ui/ui_components.h"

void RegisterEngineComponents(ComponentTypes& components) {
    RegisterColliders(components);
    RegisterToolkitComponents(components);
    components.Register<AudioListenerUtil>("AudioListenerUtil");
    components.Register<AutoDestroy>("AutoDestroy");
}
