/*
 * Ties the life of a component to one entry in the renderer's feature list. The entry is inserted
 * inactive, refreshed from the public fields at each late update, switched off when the component
 * is disabled and erased when it is destroyed.
 */
#include "view/render/passes/image_effect.h"

#include <algorithm>

#include "engine/base/scope.h"

const ImageEffect::Target& ImageEffect::Fit(Target& target, int width, int height) {
    // Callers may divide a small picture's size down to 0, so each side is raised to at least 1.
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (!target || target->Width() != width || target->Height() != height)
        target = std::make_shared<const Texture>(width, height, TextureOptions{TextureFilter::Smooth});
    return target;
}

void ImageEffect::ProvideDepth(Material& material, ScenePicture& picture) {
    material.Set("_Depth", picture.Depth());
    material.Set("_Lens", Vector4{picture.camera.near, picture.camera.far, picture.camera.orthographicSize, 0});
}

void ImageEffect::Created() {
    auto& features = GetScope().Need<Renderer>().features;
    // A list keeps this iterator valid while other effects insert and erase their entries.
    _feature =
        features.insert(features.end(), {renderPassEvent, [this](ScenePicture& picture) { Execute(picture); }, false});
}

void ImageEffect::LateUpdated() {
    _feature->stage = renderPassEvent;
    _feature->cameraTypes = cameraType;
    _feature->inputs = renderPassInput;
    _feature->active = CheckCanExecute();
}

void ImageEffect::Disabled() {
    _feature->active = false;
    ReleaseTargets();
}

void ImageEffect::Destroyed() { GetScope().Need<Renderer>().features.erase(_feature); }
