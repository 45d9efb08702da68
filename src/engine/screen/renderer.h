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

// GameCamera draws for the screen, PreviewCamera for DrawInto. The values are bits and can be combined.
enum CameraType : int { GameCamera = 1, PreviewCamera = 4 };

// The pictures of the scene that a feature reads, as bits. Normals are drawn only if an active feature asks for them
// here.
enum PictureInput : int { DepthInput = 1, NormalsInput = 2, ColorInput = 4 };

// A post-processing pass, after the opaque things of a scene or after all.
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

// Draws lists to a screen. On a screen without a picture it draws nothing.
class Renderer {
public:
    Renderer(Screen& screen, std::filesystem::path shaders);
    ~Renderer();

    // A frame consists of DrawScene, DrawInterface and the screen's Show. An empty scene only clears the screen to the
    // camera's background.
    void DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings);
    void DrawInterface(const QuadList& list);

    // Draws a picture into a texture. LastPicture draws over the last call's picture, to show the views of several
    // cameras in one texture.
    enum class Ground { Background, LastPicture };
    void DrawInto(const Texture& texture, const DrawList& list, const Camera& camera, const Surroundings& surroundings,
                  Ground ground = Ground::Background);

    // Picture returns a copy of what the screen will show next, PictureIn a copy of what was drawn into a texture.
    Texture Picture();
    Texture PictureIn(const Texture& texture);

    // The number of triangles drawn since the last DrawScene began, including those for shadows, but not the interface.
    size_t TriangleCount() const { return _triangleCount; }

    // Whether the CPU does the work of a GPU. The GPU's name is empty on a screen without a picture.
    bool IsSoftware() const;
    std::string GpuName() const;

    bool isOn = true;
    float renderScale = 1;      // The scene's size relative to the screen. The interface is not scaled.
    float shadowDistance = 60;  // How far from the camera shadows are drawn. 0 turns them off.
    int shadowMapSize = 1536;   // In pixels.
    bool multisampling = true;  // MSAA. It takes a third of a software renderer's time.
    ShaderValues globals;       // Used where neither the draw nor its material has the value.
    std::list<RenderFeature> features;
    std::optional<PictureFormat> pictureFormat;  // If set, renderScale is ignored.

    // The last full-screen pass: "_Grade" is the look-up table for colour grading, blended in by "_GradeContribution";
    // "_Fade" is a colour that covers the scene, by its alpha.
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
    std::unique_ptr<Gpu> _gpu;  // Null on a screen without a picture.
    BatchList _batches;
    size_t _triangleCount = 0;
    PictureFormat _format;
    std::shared_ptr<const Texture> _picture, _depth, _normals, _shadowMap;
    std::optional<ShadowView> _shadowView;
    bool _keptShadows = false;
    Mesh _cover;
    DrawList _coverList;
};

// The unfinished picture of a scene, which a render feature reads and draws on. Shaders for Cover include "cover.glsl".
class ScenePicture {
public:
    const Camera& camera;
    const int width, height;

    // The colours drawn so far, and the depth: from 0 at the near plane to 1 at the far one.
    std::shared_ptr<const Texture> Colors();
    std::shared_ptr<const Texture> Depth();

    // World-space normals, packed from [-1, 1] to [0, 1]. The alpha is 0 where a shader does not write them. Null in
    // pictures of DrawInto, and if no active feature has NormalsInput.
    std::shared_ptr<const Texture> Normals() const { return _normals; }

    // Draws a full-screen pass into the scene's picture or into `texture`.
    void Cover(const Material& material);
    void Cover(const Material& material, const Texture& texture);

private:
    friend class Renderer;
    ScenePicture(Renderer& renderer, const Camera& takenBy, std::shared_ptr<const Texture> colors,
                 std::shared_ptr<const Texture> depth = {}, std::shared_ptr<const Texture> normals = {});

    Renderer& _renderer;
    std::shared_ptr<const Texture> _colors, _depth, _normals;
    bool _hasDepth = false;  // Cover does not change the depth, so one copy is enough.
};
