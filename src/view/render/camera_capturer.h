#pragma once

#include <filesystem>
#include <span>

#include "engine/screen/renderer.h"

class DataHelper;

// Not used by the game yet.
// Takes pictures beside the one that the screen shows.
namespace CameraCapturer {

// A camera, and what it looks at.
struct Shot {
    const Camera& camera;
    const DrawList& list;
    const Surroundings& surroundings;
};

// Draws the shots in turn into a picture of the rectangle's size, and gives that rectangle of it, opaque. What lies
// beyond the picture is black. Only the first camera has a background: what the others see lies over it.
Texture CaptureCamera(Renderer& renderer, const Rect& rect, std::span<const Shot> shots);

// As CaptureCamera, and writes the picture as PNG if the file lies in the persistent folder.
Texture CaptureCameraAndSave(Renderer& renderer, const DataHelper& files, const std::filesystem::path& file,
                             const Rect& rect, std::span<const Shot> shots);

}  // namespace CameraCapturer
