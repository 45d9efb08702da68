/*
 * Registers the render components, passes and mesh helpers alike, through a single template call.
 * It includes their headers because the template needs the complete types.
 */
#include "engine/template/register_all.h"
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
#include "view/view_components.h"

void RegisterRenderComponents(ComponentTypes& components, Handlers& handlers) {
    // The names are kept in alphabetical order. CameraEffect is left out because it is abstract
    // and no object of it can be made; its child HeatDistortion is listed instead.
    RegisterAll<AmbientOcclusion, AverageMeshNormals, CameraAmbientOcclusion, DefaultRenderQualityHelper,
                FrozenScreenEffect, HeatDistortion, MeshFilter, OutlineFeature, PostEffectHeightFog, RingEffect,
                SceneResolutionScaler, SunShine, WaterMeshGenerator>(components, handlers);
}
