#include "view/guide/guide_components.h"

#include "engine/template/component_types.h"
#include "view/guide/guide_mark.h"

void RegisterGuideComponents(ComponentTypes& components) { components.Register<GuideMark>("GuideMark"); }
