#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/batch_list.h"
#include "engine/draw/quad_list.h"
#include "engine/draw/texture.h"
#include "engine/screen/shader.h"

// The uniform block that every shader shares, in the layout of view.glsl.
struct ViewBlock {
    Matrix4 toPicture, toShadowMap;
    Vector4 cameraPosition, cameraRight, cameraUp;
    Vector4 toSun, sunLight;
    Vector4 skyLight, equatorLight, groundLight;
    Vector4 shadows;  // Their strength, then the size of a shadow-map texel in world units and in UV.
    Vector4 fogColor, fogRange;
    Vector4 pictureSize;  // Width and height in pixels, then 1 / width and 1 / height.
};

// Whether the current OpenGL context draws with the CPU instead of a GPU.
bool DrawsWithCpu();

// The OpenGL back end. It always uses the current OpenGL context.
class Gpu {
public:
    explicit Gpu(const std::filesystem::path& shaderFolder);
    ~Gpu();

    bool multisampling = true;  // MSAA for the renderbuffers.
    bool hdr = false;           // The renderbuffers have floating-point colours.

    const std::string& Name() const { return _name; }
    bool IsSoftware() const { return _isSoftware; }
    bool CanTargetFloats() const { return _canTargetFloats; }

    // Deletes uploads that are no longer used, and logs an OpenGL error since the last call.
    void BeginFrame();

    // Uploads each mesh and texture again when it is next drawn.
    void UploadAgain();

    // These three functions set the target of the next draws.
    void TargetScreen(GLuint framebuffer, int width, int height);
    // `texture` may be a depth texture. The draws then write only depth.
    void TargetTexture(const Texture& texture, const Texture* depth = nullptr);
    void TargetRenderbuffers(int width, int height);

    // Copies the colour or the depth renderbuffer into a texture of the same kind.
    void Resolve(const Texture& texture);

    void Clear(Color color);
    void ClearDepth();
    void SetView(const ViewBlock& view);
    void Draw(const BatchList& list, Pass pass, const ShaderValues& globals);
    void Draw(const QuadList& list);

    Texture ReadPixels(int width, int height);

    // Shaders read the depth itself, or sample a shadow map with depth comparison.
    enum class DepthUse { Read, ShadowMap };
    std::shared_ptr<const Texture> MakeDepthTexture(int width, int height, DepthUse use);
    void SetShadowMap(const Texture& depth);

private:
    struct Renderbuffers {
        GLuint framebuffer = 0, color = 0, depth = 0;
        int width = 0, height = 0, samples = 0;  // The size only grows.
    };
    struct DeletionQueue;
    struct Upload;
    struct MeshBuffers;
    struct TextureObject;
    struct ValueSources;

    const Program& ProgramOf(const Material& material, Pass pass, const ValueSources* values = nullptr);
    bool IsLost(const GpuCopy& upload) const;
    const MeshBuffers& Uploaded(const Mesh& mesh);
    TextureObject& Uploaded(const Texture& texture);

    void SetUniforms(const Program& program, const ValueSources& values);
    void BindTexture(const ShaderInput& sampler, const Texture& texture);
    void BindVertices(const Program& program, const MeshBuffers& mesh);
    void BindInstances(const Program& program, std::span<const BatchInput> columns, const ValueSources& values);
    void UploadQuads(const QuadList& list);
    void PrepareQuads(const QuadList::Draw& draw);

    std::string _name;
    bool _isSoftware = false, _canTargetFloats = false;
    int _samples = 0;                    // For multisampling. 0 if the driver has none.
    const ShaderSources _shaderSources;  // Read at the start: an update may replace the files while the game runs.
    std::map<std::string, std::shared_ptr<Shader>> _shaders;
    std::shared_ptr<DeletionQueue> _deletionQueue;
    int _losses = 0;  // How often UploadAgain was called.
    Texture _white;   // For samplers without a texture.
    GLuint _viewBuffer = 0, _instanceBuffer = 0;
    Material _plainQuads{"interface"}, _maskedQuads{"interface_masked"}, _untexturedQuads{"interface_untextured"};
    GLuint _quadBuffer = 0, _quadIndexBuffer = 0;
    size_t _indexedQuads = 0;
    GLuint _textureFramebuffer = 0;
    std::array<Renderbuffers, 2> _renderbuffers;  // Without and with HDR.
};
