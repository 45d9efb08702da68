#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/surroundings.h"
#include "engine/draw/texture.h"
#include "engine/screen/screen.h"

class ScenePicture;

// Joins in drawing every scene, once the solid things or once all of it is drawn: shading of creases, outlines, haze.
struct RenderFeature {
    enum Stage { AfterSolid, AfterAll } stage;
    std::function<void(ScenePicture&)> draw;
    bool active = true;
};

// Draws lists to a screen. On a screen without a picture it takes the same calls and draws nothing.
class Renderer {
public:
    // `shaders` is the folder of the shader files.
    Renderer(Screen& screen, std::filesystem::path shaders);
    ~Renderer();

    // A frame: the scene, the interface over it, then the screen's Show.
    void DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings);
    void DrawInterface(const DrawList& list);  // In pixels from the lower left corner, in the order of the list.

    // A picture for use in the others: a model beside its description, a map.
    void DrawInto(const Texture& texture, const DrawList& list, const Camera& camera, const Surroundings& surroundings);

    // What the screen will show next.
    Texture Picture();

    float renderScale = 1;      // Of the scene's picture; the interface keeps the screen's size.
    float shadowDistance = 60;  // How far from the camera things throw shadows. 0 for none.
    int shadowMapSize = 2048;
    ShaderValues globals;  // For every material that has no such value.
    std::vector<RenderFeature> features;

    // The last touch to the scene's picture: "_Grade" is a texture that gives each colour another one, as far as
    // "_GradeContribution" says; "_Fade" is a colour that lies over all.
    Material finish{"finish"};

private:
    friend class ScenePicture;
    class Pipeline;

    bool Ready();

    Screen& _screen;
    std::unique_ptr<Pipeline> _pipeline;  // None on a screen without a picture.
};

// The scene's picture on its way to the screen, as a feature finds it. Materials that cover it have shaders that
// include "cover.glsl".
class ScenePicture {
public:
    const Camera& camera;
    const int width, height;

    std::shared_ptr<const Texture> Colors();  // A copy of what it shows so far.
    std::shared_ptr<const Texture> Depth();   // From 0 at the camera's near end to 1 at its far one.

    // Runs a material over every pixel, of the picture itself or of a texture.
    void Cover(const Material& material);
    void Cover(const Material& material, const Texture& texture);

private:
    friend class Renderer;
    ScenePicture(Renderer::Pipeline& pipeline, const Camera& itsCamera, const Texture& picture)
        : camera(itsCamera), width(picture.Width()), height(picture.Height()), _pipeline(pipeline) {}

    Renderer::Pipeline& _pipeline;
};
