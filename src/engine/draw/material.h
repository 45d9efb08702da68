#pragma once

#include <memory>
#include <string>

#include "engine/draw/gpu_copy.h"
#include "engine/draw/shader_values.h"

enum class Blend { Opaque, Mixed, Added };

// A shader with named values. Many meshes can share a material.
class Material : public ShaderValues {
public:
    // `shader` is the name of a file in the shader folder, without its extension.
    explicit Material(std::string shader, Blend blendedAs = Blend::Opaque)
        : blend(blendedAs), _shader(std::move(shader)) {}

    const std::string& Shader() const { return _shader; }

    Blend blend;
    bool castsShadow = true;  // Ignored if the material blends or is always on top.
    bool twoSided = false;
    bool alwaysOnTop = false;  // Drawn last, without a depth test.
    int order = 0;             // In a pass, lower orders are drawn first.

private:
    friend class Gpu;

    std::string _shader;
    mutable std::shared_ptr<GpuCopy> _onGpu;
};
