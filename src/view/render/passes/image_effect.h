#pragma once

#include <list>
#include <memory>

#include "engine/object/component.h"
#include "engine/screen/renderer.h"

// A full-screen pass over the scene's picture. Effects of one stage are drawn in the order in which they were
// created.
class ImageEffect : public Component {
public:
    RenderFeature::Stage renderPassEvent;  // The stage in which the effect is drawn.
    int cameraType = GameCamera;           // The cameras that draw the effect, as bits of CameraType.
    int renderPassInput = DepthInput;      // Add NormalsInput if the effect reads the scene's normals.

    virtual bool CheckCanExecute() const { return true; }

protected:
    using Target = std::shared_ptr<const Texture>;

    explicit ImageEffect(RenderFeature::Stage stage) : renderPassEvent(stage) {}

    // Returns the target, and creates it anew if its size differs.
    static const Target& Fit(Target& target, int width, int height);

    // Sets the values that "depth.glsl" needs.
    static void ProvideDepth(Material& material, ScenePicture& picture);

private:
    virtual void Execute(ScenePicture& picture) = 0;
    virtual void ReleaseTargets() {}

    void Created() final;
    void LateUpdated() final;
    void Disabled() final;
    void Destroyed() final;

    std::list<RenderFeature>::iterator _feature;
};
