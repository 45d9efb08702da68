#pragma once

#include <GLES3/gl3.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/draw/gpu_copy.h"
#include "engine/draw/shader_values.h"

// A value that a shader asks for by name: of the draw, or of each instance.
struct ShaderInput {
    ValueName name;
    GLint location;
    GLenum type;
    GLint count;                // Above 1 for an array.
    GLint textureUnit;          // For textures only.
    std::vector<float> preset;  // Holds where nobody sets a value.
};

// A shader as the GPU runs it.
struct Program {
    GLuint id = 0;
    GLint position = -1, normal = -1, color = -1,
          uv = -1;  // Where it takes a mesh's vertices; below 0 what it ignores.
    std::vector<ShaderInput> values, instanceValues;
};

// What a shader file makes: the surface itself, and its mere shape for the shadow map.
struct Shader : GpuCopy {
    using GpuCopy::GpuCopy;

    Program surface, shadow;
};

// Where every shader finds the shadow map.
inline constexpr GLint ShadowMapUnit = 0;

// Reads NAME.glsl from the folder, with the files that it includes. The log names file and line of a mistake, and what
// should wear the shader is drawn in glaring pink.
std::shared_ptr<Shader> LoadShader(const std::filesystem::path& folder, const std::string& name,
                                   std::shared_ptr<const void> gpu);
