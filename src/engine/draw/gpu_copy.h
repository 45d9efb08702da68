#pragma once

#include <memory>

// The GPU's copy of a mesh or a texture, or a material's shader.
struct GpuCopy {
    explicit GpuCopy(std::shared_ptr<const void> itsGpu) : gpu(std::move(itsGpu)) {}
    virtual ~GpuCopy() = default;

    const std::shared_ptr<const void> gpu;  // Identifies the GPU that can use this copy.
};
