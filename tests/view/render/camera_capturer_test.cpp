#include "view/render/camera_capturer.h"

#include <gmock/gmock.h>

#include "engine/screen/picture_file.h"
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
    const Texture saved = LoadPng(app.folder / "player/shot.png").value();
    EXPECT_EQ(saved.Width(), 8);
    EXPECT_EQ(saved.Pixel(5, 3), (Color{1, 0, 0, 1}));
    EXPECT_EQ(saved.Pixel(6, 3), (Color{0, 0, 0, 1}));
}

}  // namespace camera_capturer_test
