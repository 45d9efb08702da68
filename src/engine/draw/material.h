#pragma once

#include <memory>
#include <string>

#include "engine/draw/gpu_copy.h"
#include "engine/draw/shader_values.h"

enum class Blend { Opaque, Mixed, Added };

// How a surface looks: a shader with its named values. Shared by all that it covers and changed in place.
class Material : public ShaderValues {
public:
    // `shader` names a file of the shader folder, without its ending.
    explicit Material(std::string shader, Blend blendedAs = Blend::Opaque)
        : blend(blendedAs), _shader(std::move(shader)) {}

    const std::string& Shader() const { return _shader; }

    Blend blend;
    bool castsShadow = true;  // Only opaque ones do.
    bool twoSided = false;
    bool alwaysOnTop = false;  // Seen through whatever stands before it.
    int order = 0;             // Lower ones are drawn first.

private:
    friend class Gpu;

    std::string _shader;
    mutable std::shared_ptr<GpuCopy> _onGpu;
};
