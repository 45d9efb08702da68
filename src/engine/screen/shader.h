#pragma once

#include <GLES3/gl3.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/draw/gpu_copy.h"
#include "engine/draw/shader_values.h"
#include "engine/screen/shader_source.h"

// A uniform, or a per-instance attribute.
struct ShaderInput {
    ValueName name;
    GLint location;
    GLenum type;
    GLint count;        // Above 1 for an array.
    GLint textureUnit;  // For textures only.
    std::vector<float> preset;
};

struct Program {
    GLuint id = 0;
    // Attribute locations. -1 if the shader does not use the attribute.
    GLint position = -1, normal = -1, color = -1, uv = -1;
    std::vector<ShaderInput> values, instanceValues;
};

struct Shader : GpuCopy {
    using GpuCopy::GpuCopy;

    std::vector<ShaderSwitch> switches;
    std::vector<Program> surfaces;  // Bit i of the index stands for switch i. LoadShader only compiles element 0.
    Program shadow;
    Program normals;  // LoadShader does not compile it.
};

// The texture unit of the shadow map, in every shader.
inline constexpr GLint ShadowMapUnit = 0;

// Compiles all programs of a shader. Throws std::runtime_error at a mistake.
std::shared_ptr<Shader> CompileShader(const ShaderSource& source, std::shared_ptr<const void> gpu);

// Compiles the shader of this name. If it has a mistake, logs that and returns a bright pink shader.
std::shared_ptr<Shader> LoadShader(const ShaderSources& sources, const std::string& name,
                                   std::shared_ptr<const void> gpu);
Program LoadSurface(const ShaderSources& sources, const std::string& name, size_t switchesOn);
Program LoadNormals(const ShaderSources& sources, const std::string& name);
