#pragma once

#include <filesystem>
#include <span>

#include "engine/screen/renderer.h"

class DataHelper;

// Draws pictures other than the one on the screen. Not used by the game yet.
namespace CameraCapturer {

struct Shot {
    const Camera& camera;
    const DrawList& list;
    const Surroundings& surroundings;
};

// Draws the shots over each other into an opaque picture of the rectangle's size.
// The rectangle must start at 0, 0, or a part of the picture is cut off.
Texture CaptureCamera(Renderer& renderer, const Rect& rect, std::span<const Shot> shots);

// Like CaptureCamera, and saves the picture as PNG if the file is in the persistent folder.
Texture CaptureCameraAndSave(Renderer& renderer, const DataHelper& files, const std::filesystem::path& file,
                             const Rect& rect, std::span<const Shot> shots);

}  // namespace CameraCapturer
