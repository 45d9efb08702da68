#pragma once

#include <filesystem>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/batch_list.h"
#include "engine/draw/camera.h"
#include "engine/draw/quad_list.h"
#include "engine/draw/shadow_view.h"
#include "engine/draw/surroundings.h"
#include "engine/draw/texture.h"
#include "engine/screen/screen.h"

class Gpu;
class ScenePicture;
struct ViewBlock;

// The cameras of DrawScene and of DrawInto, as bits for RenderFeature::cameraTypes.
enum CameraType : int { GameCamera = 1, PreviewCamera = 4 };

// The pictures of a scene, as bits for RenderFeature::inputs.
enum PictureInput : int { DepthInput = 1, NormalsInput = 2, ColorInput = 4 };

// A post-processing pass. It runs after a scene's opaque objects, or at the end of the scene.
struct RenderFeature {
    enum Stage : int { AfterSolid, AfterAll } stage;
    std::function<void(ScenePicture&)> draw;
    bool active = true;
    int cameraTypes = GameCamera;
    int inputs = DepthInput | ColorInput;

    bool WorksFor(CameraType camera) const { return active && (cameraTypes & camera) != 0; }
};

// The buffer into which a scene is drawn before it is stretched over the screen.
struct PictureFormat {
    int width = 1, height = 1;
    TextureFilter filter = TextureFilter::Smooth;
    bool hdr = false;  // Floating-point channels, where the GPU can draw into them.

    bool operator==(const PictureFormat&) const = default;
};

// Draws the scene and the interface to a screen. Without OpenGL, it draws nothing.
class Renderer {
public:
    Renderer(Screen& screen, std::filesystem::path shaders);
    ~Renderer();

    // A frame consists of DrawScene, DrawInterface and the screen's Show.
    void DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings);
    void DrawInterface(const QuadList& list);

    // DrawInto either begins with the camera's background, or draws over the picture of the last DrawInto.
    enum class Ground { Background, LastPicture };
    void DrawInto(const Texture& texture, const DrawList& list, const Camera& camera, const Surroundings& surroundings,
                  Ground ground = Ground::Background);

    // A copy of the screen's framebuffer. A window may lose its picture once it is shown.
    Texture Picture();
    // A copy of what was drawn into a texture.
    Texture PictureIn(const Texture& texture);

    // Uploads each mesh and texture again when it is next drawn. The renderer does so by itself after the machine has
    // slept, because some drivers lose the graphics card's memory then.
    void UploadAgain();

    // The number of triangles drawn since the last DrawScene began, without the interface.
    size_t TriangleCount() const { return _triangleCount; }

    // Whether the CPU does the work of a GPU.
    bool IsSoftware() const;
    // Empty if the screen has no OpenGL context.
    std::string GpuName() const;

    bool isOn = true;
    float renderScale = 1;      // The scene's size relative to the screen. The interface is not scaled.
    float shadowDistance = 60;  // How far from the camera shadows are drawn. 0 turns them off.
    int shadowMapSize = 1536;   // In pixels.
    bool multisampling = true;  // MSAA. It makes a software renderer slower.
    ShaderValues globals;       // Used where neither the draw nor its material has the value.
    std::list<RenderFeature> features;
    std::optional<PictureFormat> pictureFormat;  // If set, renderScale is ignored.

    // The last full-screen pass. Its values set the colour grading and the fade.
    Material finish{"finish"};

private:
    friend class ScenePicture;

    bool CanDraw();
    void PreparePicture();
    void DrawShadows(const DrawList& list, const Camera& camera, const Surroundings& surroundings, ViewBlock& view);
    bool CanKeepShadows(const ShadowView& wanted);
    void SetView(const ViewBlock& view);
    void DrawNormals(const DrawList& list, const Matrix4& toPicture);
    void DrawPass(const DrawList& list, Pass pass, const Matrix4& toPicture, ShadowFall shadows = {});
    void RunFeatures(RenderFeature::Stage stage, CameraType type, ScenePicture picture);
    void Cover(const Material& material);

    Screen& _screen;
    std::unique_ptr<Gpu> _gpu;  // Null if the screen has no OpenGL context.
    double _secondsAsleep;      // SecondsAsleep() at the last frame.
    BatchList _batches;
    size_t _triangleCount = 0;
    PictureFormat _format;
    std::shared_ptr<const Texture> _picture, _depth, _normals, _shadowMap;
    std::optional<ShadowView> _shadowView;
    bool _keptShadows = false;
    Mesh _cover;
    DrawList _coverList;
};

// The unfinished picture of a scene, which a render feature reads and draws on.
class ScenePicture {
public:
    const Camera& camera;
    const int width, height;

    // The colours drawn so far.
    std::shared_ptr<const Texture> Colors();
    // The depth, from 0 at the near plane to 1 at the far plane.
    std::shared_ptr<const Texture> Depth();

    // World-space normals, packed from [-1, 1] to [0, 1]. Alpha is 0 where a pixel has no normal.
    // Null in pictures of DrawInto, and if no active feature has NormalsInput.
    std::shared_ptr<const Texture> Normals() const { return _normals; }

    // Draws a full-screen pass into the scene's picture or into `texture`. Its shader must include "cover.glsl".
    void Cover(const Material& material);
    void Cover(const Material& material, const Texture& texture);

private:
    friend class Renderer;
    ScenePicture(Renderer& renderer, const Camera& takenBy, std::shared_ptr<const Texture> colors,
                 std::shared_ptr<const Texture> depth = {}, std::shared_ptr<const Texture> normals = {});

    Renderer& _renderer;
    std::shared_ptr<const Texture> _colors, _depth, _normals;
    bool _hasDepth = false;  // Whether the depth has been copied into _depth.
};
