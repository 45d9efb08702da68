#include "view/render/render_components.h"

#include "engine/template/component_types.h"
#include "view/render/frozen_screen_effect.h"
#include "view/render/meshes/average_mesh_normals.h"
#include "view/render/meshes/mesh_filter.h"
#include "view/render/meshes/ring_effect.h"
#include "view/render/meshes/water_mesh_generator.h"
#include "view/render/passes/ambient_occlusion.h"
#include "view/render/passes/camera_effect.h"
#include "view/render/passes/outline_feature.h"
#include "view/render/passes/post_effect_height_fog.h"
#include "view/render/passes/scene_resolution_scaler.h"
#include "view/render/passes/sun_shine.h"
#include "view/render/render_globals.h"

void RegisterRenderComponents(ComponentTypes& components) {
    components.Register<AmbientOcclusion>("AmbientOcclusion");
    components.Register<AverageMeshNormals>("AverageMeshNormals");
    components.Register<CameraAmbientOcclusion>("CameraAmbientOcclusion");
    components.Register<DefaultRenderQualityHelper>("DefaultRenderQualityHelper");
    components.Register<FrozenScreenEffect>("FrozenScreenEffect");
    components.Register<HeatDistortion>("HeatDistortion");
    components.Register<MeshFilter>("MeshFilter");
    components.Register<OutlineFeature>("OutlineFeature");
    components.Register<PostEffectHeightFog>("PostEffectHeightFog");
    components.Register<RingEffect>("RingEffect");
    components.Register<SceneResolutionScaler>("SceneResolutionScaler");
    components.Register<SunShine>("SunShine");
    components.Register<WaterMeshGenerator>("WaterMeshGenerator");
}
