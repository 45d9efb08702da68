#pragma once

#include <list>
#include <memory>

#include "engine/object/component.h"
#include "engine/screen/renderer.h"

// A full-screen pass over the scene's picture, for as long as its component runs. Effects of one stage are drawn in the
// order in which they were created. One that is off takes no time and holds no render target.
class ImageEffect : public Component {
public:
    virtual bool CheckCanExecute() const { return true; }

protected:
    using Target = std::shared_ptr<const Texture>;

    explicit ImageEffect(RenderFeature::Stage stage) : _stage(stage) {}

    // Makes it anew when it has another size.
    static const Target& Fit(Target& target, int width, int height);

    // What "depth.glsl" needs.
    static void ProvideDepth(Material& material, ScenePicture& picture);

private:
    virtual void Execute(ScenePicture& picture) = 0;
    virtual void ReleaseTargets() {}

    void Created() final;
    void LateUpdated() final { _feature->active = CheckCanExecute(); }
    void Disabled() final;
    void Destroyed() final;

    RenderFeature::Stage _stage;
    std::list<RenderFeature>::iterator _feature;
};
