#include "engine/screen/gpu.h"

#include <algorithm>
#include <cstddef>
#include <string_view>

#include "engine/base/log.h"

#ifdef __SANITIZE_ADDRESS__
// Keeps the leak checker from searching the data of loaded drivers, where it can crash.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

// OpenGL objects whose owners are gone. BeginFrame deletes them.
struct Gpu::DeletionQueue {
    std::vector<GLuint> buffers, textures;
};

struct Gpu::Upload : GpuCopy {
    explicit Upload(const Gpu& gpu)
        : GpuCopy(gpu._deletionQueue), deletionQueue(*gpu._deletionQueue), losses(gpu._losses) {}

    DeletionQueue& deletionQueue;
    const int losses;  // Gpu::_losses at the time of the upload.
};

struct Gpu::MeshBuffers : Upload {
    using Upload::Upload;
    ~MeshBuffers() override { deletionQueue.buffers.insert(deletionQueue.buffers.end(), {vertices, indices}); }

    GLuint vertices = 0, indices = 0;
};

struct Gpu::TextureObject : Upload {
    using Upload::Upload;
    ~TextureObject() override { deletionQueue.textures.push_back(name); }

    GLuint name = 0;
    GLenum target = GL_TEXTURE_2D;
    GLenum attachment = GL_COLOR_ATTACHMENT0;
};

// Looks up a uniform in the draw's own values, then the material's, then the global ones.
struct Gpu::ValueSources {
    std::span<const float> Numbers(ValueName name) const {
        for (const ShaderValues* values : order) {
            if (const auto numbers = values ? values->Numbers(name) : std::span<const float>(); !numbers.empty())
                return numbers;
        }
        return {};
    }

    std::span<const float> Numbers(const ShaderInput& input) const {
        const auto numbers = Numbers(input.name);
        return numbers.empty() ? input.preset : numbers;
    }

    // The shader's switches that are on, as one bit each.
    size_t SwitchesOn(const Shader& shader) const {
        const auto isOn = [this](ValueName name) {
            return std::ranges::any_of(Numbers(name), [](float number) { return number != 0; });
        };
        size_t on = 0;
        for (size_t i = 0; i < shader.switches.size(); ++i)
            on |= size_t(std::ranges::any_of(shader.switches[i].values, isOn)) << i;
        return on;
    }

    const Texture* TextureOf(const ShaderInput& input) const {
        for (const ShaderValues* values : order) {
            if (const Texture* texture = values ? values->TextureOf(input.name) : nullptr) return texture;
        }
        return nullptr;
    }

    std::array<const ShaderValues*, 3> order;
};

namespace {

struct NumberType {
    int columns, rows;
    bool isInteger;
};

NumberType TypeOf(const ShaderInput& input) {
    switch (input.type) {
        case GL_FLOAT:
            return {1, 1, false};
        case GL_FLOAT_VEC2:
            return {1, 2, false};
        case GL_FLOAT_VEC3:
            return {1, 3, false};
        case GL_FLOAT_VEC4:
            return {1, 4, false};
        case GL_FLOAT_MAT4:
            return {4, 4, false};
        case GL_INT:
        case GL_BOOL:
            return {1, 1, true};
        default:
            return {0, 0, false};
    }
}

// On a software renderer, Gpu::Draw calls glFlush after this many triangles, so that the other threads start to work.
// Shadows are drawn without these calls.
constexpr size_t TrianglesBeforePixels = 30'000;

// Uses a texture unit that no shader reads, so that an upload changes no other binding.
void BindForUpload(GLenum target, GLuint name) {
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(target, name);
}

GLuint NewTexture(GLenum target) {
    GLuint name = 0;
    glGenTextures(1, &name);
    BindForUpload(target, name);
    return name;
}

const void* Offset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }

void SetUniform(const ShaderInput& input, std::span<const float> numbers) {
    const auto [columns, rows, isInteger] = TypeOf(input);
    const size_t needed = size_t(columns) * rows;
    std::array<float, 16> padded = {};  // Missing components are zero.
    if (numbers.size() < needed) {
        std::ranges::copy(numbers, padded.begin());
        numbers = padded;
    }
    const GLsizei count = std::min(input.count, GLsizei(numbers.size() / std::max<size_t>(needed, 1)));
    switch (input.type) {
        case GL_FLOAT:
            glUniform1fv(input.location, count, numbers.data());
            break;
        case GL_FLOAT_VEC2:
            glUniform2fv(input.location, count, numbers.data());
            break;
        case GL_FLOAT_VEC3:
            glUniform3fv(input.location, count, numbers.data());
            break;
        case GL_FLOAT_VEC4:
            glUniform4fv(input.location, count, numbers.data());
            break;
        case GL_FLOAT_MAT4:
            glUniformMatrix4fv(input.location, count, GL_FALSE, numbers.data());
            break;
        default:
            glUniform1i(input.location, GLint(numbers[0]));
            break;
    }
}

void SetConstantAttribute(const ShaderInput& input, std::span<const float> numbers) {
    const auto [columns, rows, isInteger] = TypeOf(input);
    for (int column = 0; column < columns; ++column) {
        std::array<float, 4> part = {};
        for (size_t i = 0; i < 4 && column * 4 + i < numbers.size(); ++i) part[i] = numbers[column * 4 + i];
        const GLuint location = GLuint(input.location + column);
        glDisableVertexAttribArray(location);
        if (isInteger) {
            glVertexAttribI4i(location, GLint(part[0]), 0, 0, 0);
        } else {
            glVertexAttrib4fv(location, part.data());
        }
    }
}

void SetInstancedAttribute(const ShaderInput& input, const BatchInput& column) {
    const auto [columns, rows, isInteger] = TypeOf(input);
    const GLsizei stride = GLsizei(column.valueBytes);
    for (int i = 0; i < columns && (i + 1) * rows * 4 <= stride; ++i) {
        const GLuint location = GLuint(input.location + i);
        const void* start = Offset(column.offset + size_t(i) * rows * 4);
        glEnableVertexAttribArray(location);
        glVertexAttribDivisor(location, 1);
        if (isInteger) {
            glVertexAttribIPointer(location, rows, GL_INT, stride, start);
        } else {
            glVertexAttribPointer(location, rows, GL_FLOAT, GL_FALSE, stride, start);
        }
    }
}

// Some drivers read all enabled arrays, and crash if the buffer of one has been deleted.
// Each draw enables the arrays that it needs.
void DisableVertexArrays() {
    constexpr GLuint MostArrays = 16;  // No shader of the game can use more on OpenGL ES 3.
    for (GLuint location = 0; location < MostArrays; ++location) glDisableVertexAttribArray(location);
}

void SetFilter(GLenum target, const TextureOptions& options) {
    const bool smooth = options.filter != TextureFilter::Point;
    const bool mipmaps = options.filter == TextureFilter::SmoothWithMipmaps;
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_LINEAR : smooth ? GL_LINEAR : GL_NEAREST);
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(target, direction, options.repeated ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    }
}

void SetRenderState(const Material& material, Pass pass) {
    const bool opaque = material.blend == Blend::Opaque;
    (opaque ? glDisable : glEnable)(GL_BLEND);
    // The target also gets a correct alpha, because it may itself be blended over another picture later.
    const GLenum destinationFactor = material.blend == Blend::Added ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
    glBlendFuncSeparate(GL_SRC_ALPHA, destinationFactor, GL_ONE, destinationFactor);
    (material.alwaysOnTop || pass == Pass::Cover ? glDisable : glEnable)(GL_DEPTH_TEST);
    glDepthMask(opaque);
    (material.twoSided ? glDisable : glEnable)(GL_CULL_FACE);
}

// OpenGL ES 3 promises four samples, but some virtual machines have none.
GLint SamplesOf(GLenum format) {
    GLint most = 0;  // Stays zero without multisampling.
    glGetInternalformativ(GL_RENDERBUFFER, format, GL_SAMPLES, 1, &most);
    return std::min(most, 4);
}

std::string AskDriver(GLenum property) {
    const auto* text = reinterpret_cast<const char*>(glGetString(property));
    return text ? text : "";
}

}  // namespace

bool DrawsWithCpu() {
    const std::string driver = AskDriver(GL_RENDERER);
    const auto isDriver = [&](const char* name) { return driver.find(name) != driver.npos; };
    return isDriver("llvmpipe") || isDriver("softpipe") || isDriver("SwiftShader");
}

Gpu::Gpu(const std::filesystem::path& shaderFolder)
    : _shaderSources(ReadShaders(shaderFolder)),
      _deletionQueue(std::make_shared<DeletionQueue>()),
      _white(1, 1, std::vector<Color>{Color{}}) {
    glGenBuffers(1, &_viewBuffer);
    glGenBuffers(1, &_instanceBuffer);
    glGenBuffers(1, &_quadBuffer);
    glGenBuffers(1, &_quadIndexBuffer);
    glGenFramebuffers(1, &_textureFramebuffer);
    for (Renderbuffers& buffers : _renderbuffers) {
        glGenFramebuffers(1, &buffers.framebuffer);
        glGenRenderbuffers(1, &buffers.color);
        glGenRenderbuffers(1, &buffers.depth);
    }
    glFrontFace(GL_CW);
    _name = AskDriver(GL_RENDERER);
    _isSoftware = DrawsWithCpu();
    _canTargetFloats = AskDriver(GL_EXTENSIONS).find("GL_EXT_color_buffer_half_float") != std::string::npos;
    _samples = std::min(SamplesOf(GL_RGBA8), SamplesOf(GL_DEPTH_COMPONENT24));
    if (_canTargetFloats) _samples = std::min(_samples, SamplesOf(GL_RGBA16F));
}

Gpu::~Gpu() {
    BeginFrame();
    glDeleteBuffers(1, &_viewBuffer);
    glDeleteBuffers(1, &_instanceBuffer);
    glDeleteBuffers(1, &_quadBuffer);
    glDeleteBuffers(1, &_quadIndexBuffer);
    glDeleteFramebuffers(1, &_textureFramebuffer);
    for (const Renderbuffers& buffers : _renderbuffers) {
        glDeleteFramebuffers(1, &buffers.framebuffer);
        glDeleteRenderbuffers(1, &buffers.color);
        glDeleteRenderbuffers(1, &buffers.depth);
    }
    for (const auto& [name, shader] : _shaders) {
        for (const Program& surface : shader->surfaces) glDeleteProgram(surface.id);
        for (const Program* program : {&shader->shadow, &shader->normals}) glDeleteProgram(program->id);
    }
}

void Gpu::BeginFrame() {
    if (const GLenum error = glGetError()) LogError("OpenGL refused a call: error {:#x}.", error);
    DisableVertexArrays();
    glDeleteBuffers(GLsizei(_deletionQueue->buffers.size()), _deletionQueue->buffers.data());
    glDeleteTextures(GLsizei(_deletionQueue->textures.size()), _deletionQueue->textures.data());
    _deletionQueue->buffers.clear();
    _deletionQueue->textures.clear();
}

void Gpu::UploadAgain() {
    ++_losses;
    _indexedQuads = 0;
}

const Program& Gpu::ProgramOf(const Material& material, Pass pass, const ValueSources* values) {
    if (!material._onGpu || material._onGpu->gpu != _deletionQueue) {
        auto& shader = _shaders[material.Shader()];
        if (!shader) shader = LoadShader(_shaderSources, material.Shader(), _deletionQueue);
        material._onGpu = shader;
    }
    auto& shader = static_cast<Shader&>(*material._onGpu);
    if (pass == Pass::Shadow) return shader.shadow;
    if (pass == Pass::Normals) {
        if (shader.normals.id == 0) shader.normals = LoadNormals(_shaderSources, material.Shader());
        return shader.normals;
    }
    const size_t on = values ? values->SwitchesOn(shader) : 0;
    Program& surface = shader.surfaces[on];
    if (surface.id == 0) surface = LoadSurface(_shaderSources, material.Shader(), on);
    return surface;
}

bool Gpu::IsLost(const GpuCopy& upload) const { return static_cast<const Upload&>(upload).losses != _losses; }

const Gpu::MeshBuffers& Gpu::Uploaded(const Mesh& mesh) {
    if (!mesh._onGpu || mesh._onGpu->gpu != _deletionQueue || IsLost(*mesh._onGpu)) {
        const auto copy = std::make_shared<MeshBuffers>(*this);
        const auto upload = [](GLenum target, GLuint& name, const auto& data) {
            glGenBuffers(1, &name);
            glBindBuffer(target, name);
            glBufferData(target, GLsizeiptr(data.size() * sizeof(data[0])), data.data(), GL_STATIC_DRAW);
        };
        upload(GL_ARRAY_BUFFER, copy->vertices, mesh.Data().vertices);
        upload(GL_ELEMENT_ARRAY_BUFFER, copy->indices, mesh.Data().indices);
        mesh._onGpu = copy;
    }
    return static_cast<const MeshBuffers&>(*mesh._onGpu);
}

Gpu::TextureObject& Gpu::Uploaded(const Texture& texture) {
    const bool hasPixels = !texture.Bytes().empty();  // False if the renderer draws into the texture.
    if (!texture._onGpu || texture._onGpu->gpu != _deletionQueue || (hasPixels && IsLost(*texture._onGpu))) {
        const auto copy = std::make_shared<TextureObject>(*this);
        const TextureOptions& options = texture.Options();
        const GLint format = options.precise ? GL_RGBA16F : GL_RGBA8;
        const GLenum type = options.precise ? GL_FLOAT : GL_UNSIGNED_BYTE;
        const void* pixels = hasPixels ? texture.Bytes().data() : nullptr;
        if (options.layers > 1) copy->target = GL_TEXTURE_2D_ARRAY;
        copy->name = NewTexture(copy->target);
        if (options.layers > 1) {
            glTexImage3D(copy->target, 0, format, texture.Width(), texture.Height(), options.layers, 0, GL_RGBA, type,
                         pixels);
        } else {
            glTexImage2D(copy->target, 0, format, texture.Width(), texture.Height(), 0, GL_RGBA, type, pixels);
        }
        SetFilter(copy->target, options);
        if (options.filter == TextureFilter::SmoothWithMipmaps) glGenerateMipmap(copy->target);
        texture._onGpu = copy;
    } else if (texture._patchedTo > 0) {
        BindForUpload(GL_TEXTURE_2D, static_cast<TextureObject&>(*texture._onGpu).name);
        const int from = texture._patchedFrom;
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, texture.Width(), texture._patchedTo - from, GL_RGBA,
                        GL_UNSIGNED_BYTE, &texture._bytes[texture.Place(0, from, 0)]);
    }
    texture._patchedTo = 0;
    return static_cast<TextureObject&>(*texture._onGpu);
}

std::shared_ptr<const Texture> Gpu::MakeDepthTexture(int width, int height, DepthUse use) {
    auto depth = std::make_shared<const Texture>(width, height);
    const auto copy = std::make_shared<TextureObject>(*this);
    copy->attachment = GL_DEPTH_ATTACHMENT;
    copy->name = NewTexture(GL_TEXTURE_2D);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    SetFilter(GL_TEXTURE_2D, {use == DepthUse::ShadowMap ? TextureFilter::Smooth : TextureFilter::Point});
    if (use == DepthUse::ShadowMap) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    depth->_onGpu = copy;
    return depth;
}

void Gpu::TargetRenderbuffers(int width, int height) {
    Renderbuffers& buffers = _renderbuffers[hdr];
    glBindFramebuffer(GL_FRAMEBUFFER, buffers.framebuffer);
    glViewport(0, 0, width, height);
    const int samples = multisampling ? _samples : 0;
    if (width <= buffers.width && height <= buffers.height && samples == buffers.samples) return;
    buffers.width = std::max(width, buffers.width);
    buffers.height = std::max(height, buffers.height);
    buffers.samples = samples;
    const auto resize = [&](GLuint buffer, GLenum format, GLenum attachment) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, buffers.width, buffers.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    };
    resize(buffers.color, hdr ? GL_RGBA16F : GL_RGBA8, GL_COLOR_ATTACHMENT0);
    resize(buffers.depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
}

void Gpu::TargetTexture(const Texture& texture, const Texture* depth) {
    std::array<GLuint, 2> names = {};  // The colour texture and the depth texture. 0 if there is none.
    for (const Texture* part : {&texture, depth}) {
        if (!part) continue;
        const TextureObject& copy = Uploaded(*part);
        names[copy.attachment == GL_DEPTH_ATTACHMENT] = copy.name;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _textureFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, names[0], 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, names[1], 0);
    glViewport(0, 0, texture.Width(), texture.Height());
}

void Gpu::Resolve(const Texture& texture) {
    TargetTexture(texture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _renderbuffers[hdr].framebuffer);
    const bool depth = Uploaded(texture).attachment == GL_DEPTH_ATTACHMENT;
    const int width = texture.Width(), height = texture.Height();
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, depth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    TargetRenderbuffers(width, height);
}

void Gpu::TargetScreen(GLuint framebuffer, int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, width, height);
}

void Gpu::Clear(Color color) {
    glDepthMask(GL_TRUE);
    glClearColor(color.r, color.g, color.b, color.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void Gpu::ClearDepth() {
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

Texture Gpu::ReadPixels(int width, int height) {
    Texture picture(width, height);
    picture._bytes.resize(size_t(width) * height * 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture._bytes.data());
    return picture;
}

void Gpu::SetView(const ViewBlock& view) {
    glBindBuffer(GL_UNIFORM_BUFFER, _viewBuffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof view, &view, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _viewBuffer);
}

void Gpu::SetShadowMap(const Texture& depth) {
    glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
    glBindTexture(GL_TEXTURE_2D, Uploaded(depth).name);
}

void Gpu::Draw(const BatchList& list, Pass pass, const ShaderValues& globals) {
    glBindBuffer(GL_ARRAY_BUFFER, _instanceBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.Data().size()), list.Data().data(), GL_STREAM_DRAW);

    const Material* material = nullptr;
    const ShaderValues* ownValues = nullptr;
    const Program* program = nullptr;
    size_t waitingTriangles = 0;
    for (const Batch& batch : list.Batches()) {
        const ValueSources values = {{batch.values, batch.material, &globals}};
        if (batch.material != material || batch.values != ownValues) {
            material = batch.material;
            ownValues = batch.values;
            program = &ProgramOf(*material, pass, &values);
            glUseProgram(program->id);
            SetRenderState(*material, pass);
            SetUniforms(*program, values);
        }
        BindVertices(*program, Uploaded(*batch.mesh));
        BindInstances(*program, list.Inputs(batch), values);
        const size_t indices = batch.mesh->Data().indices.size();
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(indices), GL_UNSIGNED_INT, nullptr, GLsizei(batch.count));

        waitingTriangles += batch.count * indices / 3;
        if (!_isSoftware || pass == Pass::Shadow || waitingTriangles < TrianglesBeforePixels) continue;
        glFlush();
        waitingTriangles = 0;
    }
}

void Gpu::SetUniforms(const Program& program, const ValueSources& values) {
    for (const ShaderInput& input : program.values) {
        if (input.textureUnit == 0) {
            SetUniform(input, values.Numbers(input));
            continue;
        }
        const Texture* texture = values.TextureOf(input);
        BindTexture(input, texture ? *texture : _white);
    }
}

void Gpu::BindTexture(const ShaderInput& sampler, const Texture& texture) {
    const TextureObject& copy = Uploaded(texture);
    glActiveTexture(GLenum(GL_TEXTURE0 + sampler.textureUnit));
    glBindTexture(copy.target, copy.name);
}

void Gpu::BindVertices(const Program& program, const MeshBuffers& mesh) {
    glBindBuffer(GL_ARRAY_BUFFER, mesh.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indices);
    const auto bind = [](GLint location, int numbers, size_t offset) {
        if (location < 0) return;
        glEnableVertexAttribArray(GLuint(location));
        glVertexAttribDivisor(GLuint(location), 0);
        glVertexAttribPointer(GLuint(location), numbers, GL_FLOAT, GL_FALSE, sizeof(Vertex), Offset(offset));
    };
    bind(program.position, 3, offsetof(Vertex, position));
    bind(program.normal, 3, offsetof(Vertex, normal));
    bind(program.color, 4, offsetof(Vertex, color));
    bind(program.uv, 2, offsetof(Vertex, uv));
}

void Gpu::BindInstances(const Program& program, std::span<const BatchInput> columns, const ValueSources& values) {
    glBindBuffer(GL_ARRAY_BUFFER, _instanceBuffer);
    for (const ShaderInput& input : program.instanceValues) {
        const auto column = std::ranges::find(columns, input.name, &BatchInput::name);
        if (column == columns.end()) {
            SetConstantAttribute(input, values.Numbers(input));
        } else {
            SetInstancedAttribute(input, *column);
        }
    }
}
