#include "view/render/camera_capturer.h"

#include <gmock/gmock.h>
#include <png.h>

#include "online/online_app.h"
#include "online/platform/kit/storage/data_helper.h"
#include "support/expected_log.h"

namespace camera_capturer_test {

TEST(CameraCapturer, SavesTheRectangleOfWhatACameraSeesInThePersistentFolderOnly) {
    const auto screen = OpenOffScreen(16, 16);
    if (!screen) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Renderer renderer(*screen, PackedDataFolder() / "shaders");
    const Camera camera{.background = {1, 0, 0, 0.5f}};
    const DrawList nothing;
    const Surroundings around;
    const Camera second{.background = {0, 0, 1, 1}};
    const CameraCapturer::Shot shots[] = {{camera, nothing, around}, {second, nothing, around}};

    OnlineApp app;
    const ExpectedLog refusal("persistentDataPath");
    for (const char* file : {"player/shot.png", "shot.png"}) {
        CameraCapturer::CaptureCameraAndSave(renderer, app.Get<DataHelper>(), app.folder / file, {2, 0, 8.9f, 4},
                                             shots);
    }
    EXPECT_FALSE(exists(app.folder / "shot.png"));

    png_image saved = {.version = PNG_IMAGE_VERSION};
    ASSERT_TRUE(png_image_begin_read_from_file(&saved, (app.folder / "player/shot.png").c_str()));
    saved.format = PNG_FORMAT_RGBA;
    std::vector<Rgba> pixels(size_t(saved.width) * saved.height);
    ASSERT_TRUE(png_image_finish_read(&saved, nullptr, pixels.data(), 0, nullptr));
    ASSERT_EQ(saved.width, 8u);
    EXPECT_EQ(pixels.at(5), (Rgba{255, 0, 0, 255}));
    EXPECT_EQ(pixels.at(6), (Rgba{0, 0, 0, 255}));
}

}  // namespace camera_capturer_test
