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
    GLint count;                // Above 1 for an array.
    GLint textureUnit;          // For textures only.
    std::vector<float> preset;  // Used while the value is not set.
};

// A linked OpenGL program.
struct Program {
    GLuint id = 0;
    // Attribute locations; below 0 where it is not used.
    GLint position = -1, normal = -1, color = -1, uv = -1;
    std::vector<ShaderInput> values, instanceValues;
};

// What a shader file makes: the surface itself, its mere shape for the shadow map, and where it looks.
struct Shader : GpuCopy {
    using GpuCopy::GpuCopy;

    std::vector<ShaderSwitch> switches;
    std::vector<Program> surfaces;  // By the switches that are on, a bit each. LoadSurface makes all but the first.
    Program shadow;
    Program normals;  // Made by LoadNormals at the first use.
};

// The texture unit of the shadow map, in every shader.
inline constexpr GLint ShadowMapUnit = 0;

// Compiles a shader with all its surfaces. Throws std::runtime_error, which names file and line of the first mistake.
std::shared_ptr<Shader> CompileShader(const ShaderSource& source, std::shared_ptr<const void> gpu);

// Reads NAME.glsl from the folder, with the files that it includes. The log names file and line of a mistake, and what
// should wear the shader is drawn in glaring pink.
std::shared_ptr<Shader> LoadShader(const std::filesystem::path& folder, const std::string& name,
                                   std::shared_ptr<const void> gpu);
Program LoadSurface(const std::filesystem::path& folder, const std::string& name, size_t switchesOn);
Program LoadNormals(const std::filesystem::path& folder, const std::string& name);
