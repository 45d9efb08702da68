#pragma once

#include <memory>

// What the GPU holds of a mesh, a texture or a material. The original keeps it for the renderer that drew it,
// and forgets it when it changes.
struct GpuCopy {
    explicit GpuCopy(std::shared_ptr<const void> itsGpu) : gpu(std::move(itsGpu)) {}
    virtual ~GpuCopy() = default;

    const std::shared_ptr<const void> gpu;  // Only the same GPU can draw with it.
};
