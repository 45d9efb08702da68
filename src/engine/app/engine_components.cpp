/*
 * Registers the toolkit's components first and then three engine components, all in the tables
 * that the caller passes in.
 */
#include "engine/app/engine_components.h"

#include "engine/geometry/colliders.h"
#include "engine/object/auto_destroy.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/template/register_all.h"
#include "engine/ui/ui_components.h"

void RegisterEngineComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterToolkitComponents(components, handlers);
    RegisterAll<AudioListenerUtil, AutoDestroy, BoxCollider>(components, handlers);
}
