#include "view/render/camera_capturer.h"

#include "engine/screen/picture_file.h"
#include "online/platform/kit/storage/data_helper.h"

Texture CameraCapturer::CaptureCamera(Renderer& renderer, const Rect& rect, std::span<const Shot> shots) {
    const int width = int(rect.width), height = int(rect.height);
    const Texture target(width, height);
    auto ground = Renderer::Ground::Background;
    for (const Shot& shot : shots) {
        renderer.DrawInto(target, shot.list, shot.camera, shot.surroundings, ground);
        ground = Renderer::Ground::LastPicture;
    }
    const Texture drawn = shots.empty() ? Texture(width, height) : renderer.PictureIn(target);

    Texture image(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const Color color = drawn.Pixel(int(rect.x) + x, int(rect.y) + y);
            image.SetPixel(x, y, {color.r, color.g, color.b, 1});
        }
    }
    return image;
}

Texture CameraCapturer::CaptureCameraAndSave(Renderer& renderer, const DataHelper& files,
                                             const std::filesystem::path& file, const Rect& rect,
                                             std::span<const Shot> shots) {
    Texture image = CaptureCamera(renderer, rect, shots);
    files.WriteByte(file, EncodePng(image));
    return image;
}
