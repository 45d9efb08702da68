#pragma once

#include <GLES3/gl3.h>

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/batch_list.h"
#include "engine/draw/texture.h"
#include "engine/screen/shader.h"

// What every shader knows of the view, laid out as they read it.
struct ViewBlock {
    Matrix4 toPicture, toShadowMap;
    Vector4 cameraPosition, cameraRight, cameraUp;
    Vector4 toSun, sunLight;
    Vector4 skyLight, equatorLight, groundLight;
    Vector4 shadows;  // How much of the sun they take away, then the size of their pixels in the world and on the map.
    Vector4 fogColor, fogRange;
    Vector4 pictureSize;  // In pixels, then one pixel's part of it.
};

// The GPU: takes copies of meshes, textures and shaders when they are first drawn with or have changed, and
// draws batches. All of it happens in the graphics library's context that is active at the time.
class Gpu {
public:
    explicit Gpu(std::filesystem::path shaderFolder);
    ~Gpu();

    bool multisampling = true;  // MSAA, on the canvas.

    // Frees the copies of what is gone or has changed, and tells when the last frame went wrong.
    void BeginFrame();

    // Where the next draws go: a canvas, whose picture or depth is resolved into a texture;
    void AimAtCanvas(int width, int height);
    void Resolve(const Texture& texture);
    // or the screen, the colours of a texture, with a depth if things are to hide each other, the depth of a shadow
    // map.
    void AimAtScreen(GLuint framebuffer, int width, int height);
    void AimAtTexture(const Texture& texture, const Texture* depth = nullptr);

    void Clear(Color color);
    void SetView(const ViewBlock& view);
    void Draw(const BatchList& list, Pass pass, const ShaderValues& globals);

    Texture ReadPicture(int width, int height);

    // A texture of how far things are. A shadow map tells shaders whether a point lies behind what it holds.
    enum class DepthUse { Read, ShadowMap };
    std::shared_ptr<const Texture> MakeDepth(int width, int height, DepthUse use);
    void SetShadowMap(const Texture& depth);

private:
    struct Names;
    struct MeshCopy;
    struct TextureCopy;
    struct Values;

    const Shader& ShaderOf(const Material& material);
    const MeshCopy& CopyOf(const Mesh& mesh);
    TextureCopy& CopyOf(const Texture& texture);

    void SetValues(const Program& program, const Values& values);
    void BindVertices(const Program& program, const MeshCopy& mesh);
    void BindInstances(const Program& program, std::span<const BatchInput> columns, const Values& values);

    std::filesystem::path _shaderFolder;
    std::map<std::string, std::shared_ptr<Shader>> _shaders;
    std::shared_ptr<Names> _abandoned;
    Texture _white;  // Where a shader asks for a texture and nobody gives one.
    GLuint _viewBuffer = 0, _instanceBuffer = 0;
    GLuint _textureFramebuffer = 0;
    GLuint _canvas = 0, _canvasColors = 0, _canvasDepth = 0;
    int _canvasWidth = 0, _canvasHeight = 0, _canvasSamples = 0;  // It only grows.
};
