#include <gmock/gmock.h>

#include "engine/object/object.h"
#include "view/render/passes/ambient_occlusion.h"
#include "view/render/passes/camera_effect.h"
#include "view/render/passes/frustum_corners.h"
#include "view/render/passes/match_passes.h"
#include "view/render/passes/outline_feature.h"
#include "view/render/passes/post_effect_height_fog.h"
#include "view/render/passes/scene_resolution_scaler.h"
#include "view/render/passes/sun_shine.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/settings/settings_util.h"
#include "view/test_game.h"

namespace passes_test {

constexpr int Width = 160, Height = 90;
constexpr float Grey = 0.6f;

// A gray wall on a gray floor: only a pass makes them look different.
class Passes : public testing::Test {
protected:
    void SetUp() override {
        if (!game.screen.Activate()) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
        game.screen.Resize(Width, Height);
        renderer.multisampling = false;
        camera.position = {0, 5, -6};
        camera.rotation = Quaternion::FromEuler({40, 0, 0});
        const Color grey = {Grey, Grey, Grey};
        MeshData shapes;
        shapes.AddFace({{-90, 0, -90}, {-90, 0, 90}, {90, 0, 90}, {90, 0, -90}}, grey);
        shapes.AddFace({{-2, 0, 0}, {-2, 2, 0}, {2, 2, 0}, {2, 0, 0}}, grey);
        mesh.Replace(shapes);
        scene.Need<EventBus>().Listen<ON_DRAW>(root, [this](DrawList& list) { list.Draw(mesh, *surface, {}); });
    }

    // The darkest red at the point and up to two pixels above and below it.
    float Seen(Vector3 point) {
        game.Frame();
        const Texture picture = renderer.Picture();
        const Vector3 pixel = camera.WorldToScreen(point, {Width, Height});
        float darkest = 1;
        for (int y = -2; y <= 2; ++y) darkest = std::min(darkest, picture.Pixel(int(pixel.x), int(pixel.y) + y).r);
        return darkest;
    }
    int ActivePasses() {
        game.Frame();
        return int(std::ranges::count(renderer.features, true, &RenderFeature::active));
    }

    static constexpr Vector3 Crease = {0, 0, 0}, TopEdge = {0, 2, 0}, OpenFloor = {4, 0, -1.5f};

    Mesh mesh;
    const Material unlit{"flat"}, lit{"standard"};  // "standard" also writes normals, "flat" does not.
    const Material* surface = &unlit;
    PlayedApp game{OpenOffScreen(Width, Height)};
    SettingsUtil& settings = game.app.Get<SettingsUtil>();
    Renderer& renderer = game.app.Need<Renderer>();
    Object& root = game.app.Need<Scenes>().Root();
    Scope& scene = root.GetScope();
    Camera& camera = scene.Get<Camera>();
};

TEST_F(Passes, OcclusionDarkensCreasesAlone) {
    for (const Ref<AmbientOcclusion>& occlusion :
         {root.Add<AmbientOcclusion>(), Ref<AmbientOcclusion>(*root.Add<CameraAmbientOcclusion>())}) {
        for (const auto& each : root.GetAll<AmbientOcclusion>()) each->intensity = 0;
        EXPECT_EQ(ActivePasses(), 0);
        occlusion->intensity = 3;
        occlusion->radius = 2;
        for (const float orthographicSize : {0.0f, 5.0f}) {
            camera.orthographicSize = orthographicSize;
            renderer.multisampling = orthographicSize > 0;
            EXPECT_LT(Seen(Crease), Grey - 0.05f);
            EXPECT_NEAR(Seen(OpenFloor), Grey, 0.015f);
        }
    }
}

TEST_F(Passes, OcclusionTakesTheNormalsThatAreDrawnForIt) {
    auto& around = scene.Get<Surroundings>();
    around.sunIntensity = 0;
    around.skyColor = around.equatorColor = around.groundColor = {};
    around.fogStart = 500;
    around.fogEnd = 600;
    surface = &lit;
    const auto occlusion = root.Add<AmbientOcclusion>();
    occlusion->intensity = 3;
    occlusion->radius = 2;
    for (const int inputs : {7, 5}) {
        occlusion->renderPassInput = inputs;
        EXPECT_LT(Seen(Crease), Grey - 0.05f) << inputs;
        EXPECT_NEAR(Seen(OpenFloor), Grey, 0.015f) << inputs;
    }
    EXPECT_EQ(occlusion->pixelNormals(), AmbientOcclusion::PixelNormals::Reconstruct);
}

TEST(AmbientOcclusion, SizesRadiiAndNoise) {
    AmbientOcclusion occlusion;
    EXPECT_EQ(occlusion.pixelNormals(), AmbientOcclusion::PixelNormals::CameraDepthNormal);
    EXPECT_EQ(occlusion.TargetSize(1001), 501);
    EXPECT_EQ(occlusion.TargetSize(601), 301);
    EXPECT_EQ(occlusion.MaxRadiusPixels(160, 90), 16);
    EXPECT_EQ(occlusion.MaxRadiusPixels(960, 540), 64);
    EXPECT_EQ(occlusion.NoiseAt(1, 0), (Color{0.510866f, 0.560499f, 0, 1}));
    occlusion.resolution = AmbientOcclusion::Resolution::Full;
    EXPECT_EQ(occlusion.TargetSize(1001), 1001);
    EXPECT_EQ(CameraAmbientOcclusion().NoiseAt(3, 2), (Color{0.8125f, 0.75f, 0, 1}));
}

TEST_F(Passes, OutlinesFollowStepsInDepth) {
    const auto outline = root.Add<OutlineFeature>();
    outline->depthFactor = 0.5f;
    EXPECT_LT(Seen(TopEdge), 0.1f);
    EXPECT_NEAR(Seen(OpenFloor), Grey, 0.01f);
    outline->lineColor = {0.5f, 0.5f, 0.5f, 1};
    EXPECT_NEAR(Seen(TopEdge), 0.5f, 0.01f);
    EXPECT_NEAR(outline->GetMaterial().ColorOf("_LineColor").g, 0.214f, 0.001f);
    outline->cameraType = PreviewCamera;
    EXPECT_NEAR(Seen(TopEdge), Grey, 0.01f);
    outline->lineThickness = 0;
    EXPECT_EQ(ActivePasses(), 0);
    outline->DestroyNow();
    EXPECT_TRUE(renderer.features.empty());
}

TEST_F(Passes, AMatchHasThoseOfItsSettings) {
    AddMatchPasses(root);
    EXPECT_EQ(ActivePasses(), renderer.IsSoftware() ? 0 : 2) << "at a first start";
    for (const auto& [quality, passes] : {std::pair{"l", 0}, {"m", 1}, {"vh", 2}, {"h", 1}}) {
        settings.Choose(SettingKeys::Quality, quality);
        EXPECT_EQ(ActivePasses(), passes) << quality;
    }
}

TEST_F(Passes, ALowSunGlaresFromItsSide) {
    auto& around = scene.Get<Surroundings>();
    const auto shine = root.Add<SunShine>();
    around.sunIntensity = 2;
    around.sunRotation = Quaternion::FromEuler({30, -90, 0});
    EXPECT_NEAR(shine->Strength(), 1, 1e-5f);
    EXPECT_GT(Seen(OpenFloor), Seen({-4, 0, -1.5f}) + 0.05f);
    for (const float degrees : {90.0f, -10.0f}) {
        around.sunRotation = Quaternion::FromEuler({degrees, 0, 0});
        EXPECT_NEAR(shine->Strength(), 0, 1e-5f);
    }
    around.sunRotation = Quaternion::FromEuler({30, 0, 0});
    shine->mainLight = false;
    EXPECT_EQ(ActivePasses(), 0);
}

TEST_F(Passes, HeightFogLiesBelowItsTop) {
    const auto fog = root.Add<PostEffectHeightFog>();
    fog->top = 0.3f;
    for (const float orthographicSize : {0.0f, 5.0f}) {
        camera.orthographicSize = orthographicSize;
        EXPECT_GT(Seen(OpenFloor), Grey + 0.05f);
        EXPECT_NEAR(Seen({0, 1, 0}), Grey, 0.01f);
    }
    fog->resolutionScale = PostEffectHeightFog::ResolutionScale::Quarter;
    game.Frame();
    EXPECT_EQ(fog->FogTexture()->Width(), 40);
    EXPECT_EQ(fog->FogTexture()->Height(), 22);
    fog->SetEnabled(false);
    EXPECT_EQ(fog->FogTexture(), nullptr);
}

TEST_F(Passes, HeatFollowsTheSwitchOfItsKey) {
    root.Add<HeatDistortion>()->key = "heat";
    root.Add<ScreenEffectSwitch>()->effect_key = "cold";
    EXPECT_EQ(ActivePasses(), 0);
    const auto heat = root.Add<ScreenEffectSwitch>();
    heat->effect_key = "heat";
    EXPECT_EQ(ActivePasses(), 1);
    EXPECT_NEAR(Seen(OpenFloor), Grey, 0.01f);
    heat->DestroyNow();
    EXPECT_EQ(ActivePasses(), 0);
}

TEST_F(Passes, TheScalerKeepsItsBufferUntilSomethingChanges) {
    std::shared_ptr<const Texture> buffer;
    renderer.features.push_back({RenderFeature::AfterAll, [&](ScenePicture& picture) { buffer = picture.Colors(); }});
    const auto isRebuilt = [&] {
        const auto before = buffer;
        EXPECT_NEAR(Seen(OpenFloor), Grey, 0.01f);
        return buffer != before;
    };
    const auto scaler = root.Add<SceneResolutionScaler>();
    scaler->renderScale = 0.5f;
    renderer.multisampling = true;
    EXPECT_TRUE(isRebuilt());
    EXPECT_EQ(renderer.pictureFormat, (PictureFormat{80, 45, TextureFilter::Point, true}));
    EXPECT_FALSE(isRebuilt());
    scaler->filterMode = TextureFilter::Smooth;
    EXPECT_TRUE(isRebuilt());
    settings.Choose(SettingKeys::Quality, "none");
    scaler->renderScale = 0;
    EXPECT_TRUE(isRebuilt());
    EXPECT_EQ(renderer.pictureFormat, (PictureFormat{1, 1, TextureFilter::Smooth, false}));
    scaler->SetEnabled(false);
    EXPECT_TRUE(isRebuilt());
    EXPECT_EQ(buffer->Width(), Width);
}

TEST(FrustumCorners, RunClockwiseFromTheBottomLeft) {
    const auto is = [](Vector4 got, Vector3 wanted) { return Distance(Vector3{got.x, got.y, got.z}, wanted) < 1e-4f; };
    Camera camera = {.fieldOfView = 90, .near = 2};
    EXPECT_TRUE(is(FrustumCornersRay(camera, 2)[1], {-2, 1, 1}));
    ShaderValues values;
    FrustumCornersMatrix(camera, 2, values);
    const auto origin = values.Numbers("_FrustumOrigin").subspan(12);
    EXPECT_TRUE(is({origin[0], origin[1], origin[2], 0}, {4, -2, 2}));
    camera.orthographicSize = 3;
    EXPECT_TRUE(is(FrustumCornersRay(camera, 2)[0], {-6, -3, 0}));
}

}  // namespace passes_test
