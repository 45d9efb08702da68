#include "view/ui/framework/camera/camera_holder.h"

#include <gmock/gmock.h>

#include "sim/map/map_controller.h"
#include "view/test_game.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_movement.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"

namespace camera_holder_test {

constexpr Vector2 Middle = {640, 360};

class MatchCamera : public testing::Test {
protected:
    Vector3 Place() { return camera->GetObject().Position(); }
    Vector3 Ground(Vector2 pixel) { return game.Scene().Get<CameraUtil>().GetScreenWorldPosition(pixel, 1); }
    void Pinch(float magnitude) {
        game.Frame([=](Input& input) { input.wheel = magnitude / 2.25f; });
    }
    bool IsLocked() { return camera->LockMoving.Locked() || camera->LockRotation.Locked(); }

    TestMatchScene game;
    Ref<CameraHolder> camera = game.app.Need<Scenes>().Find<CameraHolder>();
    Vector3 start = Place();
};

TEST_F(MatchCamera, TheGroundStaysUnderTheFinger) {
    const Vector3 touched = Ground(Middle);
    game.Touch(0, TouchPhase::Began, Middle);
    for (const Vector2 pixel : {Vector2{700, 300}, {900, 500}, {300, 200}}) {
        game.Touch(0, TouchPhase::Moved, pixel);
        EXPECT_LT(Distance(Ground(pixel), touched), 0.01f);
    }
    camera->LockMoving.SetLocked(true);
    const Vector3 before = Place();
    game.Touch(0, TouchPhase::Moved, Middle);
    EXPECT_EQ(Place(), before);
}

TEST_F(MatchCamera, ADragFarAboveTheWindowPullsTheLandOn) {
    camera->SetCameraDistance(1000);  // The farthest view, with the lowest horizon.
    game.Frame();
    game.Touch(0, TouchPhase::Began, Middle);
    Vector3 last = Place();
    for (const float pixel : {700.0f, 1200.0f, 1500.0f, 3000.0f}) {
        game.Touch(0, TouchPhase::Moved, {640, pixel});
        EXPECT_LE(Place().z, last.z) << pixel;
        last = Place();
    }
}

TEST_F(MatchCamera, AFingerThatCameDownUnderALockDoesNotGoOnWithTheLastDrag) {
    for (const bool isOnInterface : {false, true}) {
        game.Touch(0, TouchPhase::Began, Middle);
        game.Touch(0, TouchPhase::Moved, {700, 360});
        camera->LockMoving.SetLocked(true);
        game.Touch(0, TouchPhase::Ended, {700, 360});
        if (isOnInterface) Miscs::CreateUIRaycastBlocker(game.Scene());
        game.Frame();

        const Vector3 before = Place();
        game.Touch(0, TouchPhase::Began, {200, 200});
        camera->LockMoving.SetLocked(false);
        game.Touch(0, TouchPhase::Moved, {201, 200});
        EXPECT_LT(Distance(Place(), before), 0.1f);
        game.Touch(0, TouchPhase::Moved, {400, 200});
        EXPECT_EQ(Place() == before, isOnInterface);
        game.Touch(0, TouchPhase::Ended, {400, 200});
    }
}

TEST_F(MatchCamera, WhoPullsAHeldViewIsHeard) {
    int pulls = 0;
    game.Scene().Need<EventBus>().Listen<ON_HELD_VIEW_PULLED>(game.app, [&] { ++pulls; });
    const auto pull = [&](bool pinches) {
        game.Touch(0, TouchPhase::Began, Middle);
        if (pinches) game.Touch(1, TouchPhase::Began, {200, 360});
        game.Touch(0, TouchPhase::Moved, {700, 360});
        if (pinches) game.Touch(1, TouchPhase::Ended, {200, 360});
        game.Touch(0, TouchPhase::Ended, {700, 360});
        return std::exchange(pulls, 0);
    };
    EXPECT_EQ(pull(false), 0);
    camera->LockMoving.SetLocked(true);
    EXPECT_EQ(pull(false), 1);
    const float before = camera->CameraDistance();
    EXPECT_EQ(pull(true), 0) << "the player has zoomed";
    EXPECT_NE(camera->CameraDistance(), before);
}

TEST_F(MatchCamera, AFlickGlidesOn) {
    struct {
        float last;  // Where the finger is before it rests or lifts.
        int framesOfRest;
        float end;
        bool glides;
    } const cases[] = {{550, 0, 500, true},  {550, 0, 552, true},  {550, 0, 550, true},
                       {598, 0, 596, false}, {550, 6, 552, false}, {550, 6, 550, false}};
    for (const auto& [last, framesOfRest, end, glides] : cases) {
        game.Touch(0, TouchPhase::Began, Middle);
        game.Touch(0, TouchPhase::Moved, {600, 360});
        game.Touch(0, TouchPhase::Moved, {last, 360});
        game.Frames(framesOfRest);
        const Vector3 dragged = Place();
        game.Touch(0, TouchPhase::Ended, {end, 360});
        game.Frames(60);
        EXPECT_EQ(Place().x > dragged.x + 0.3f, glides);
        const Vector3 rest = Place();
        game.Frame();
        EXPECT_EQ(Place(), rest);
    }

    // A drag without any duration.
    game.Touch(0, TouchPhase::Began, Middle, 0);
    game.Touch(0, TouchPhase::Ended, {600, 360}, 0);
    game.Frames(30);
    EXPECT_LT(Distance(Place(), start), 30);
}

TEST_F(MatchCamera, AFlickGoesNoFartherOnAScreenWithMorePixels) {
    const auto glide = [this](float scale) {
        game.screen.Resize(int(1920 * scale), int(1080 * scale));
        game.Touch(0, TouchPhase::Began, Vector2{960, 540} * scale);
        game.Touch(0, TouchPhase::Moved, Vector2{900, 540} * scale);
        const Vector3 dragged = Place();
        game.Touch(0, TouchPhase::Ended, Vector2{840, 540} * scale);
        game.Frames(60);
        return Distance(Place(), dragged);
    };
    const float usual = glide(1);
    EXPECT_GT(usual, 1);
    EXPECT_NEAR(glide(2), usual, 0.1f);
}

TEST_F(MatchCamera, TheLastFingerOfAPinchDoesNotFlick) {
    game.Touch(0, TouchPhase::Began, Middle);
    game.Touch(1, TouchPhase::Began, {700, 360});
    game.Touch(1, TouchPhase::Moved, {800, 360});
    game.Touch(0, TouchPhase::Ended, Middle);
    game.Touch(1, TouchPhase::Moved, {820, 360});
    game.Touch(1, TouchPhase::Moved, {840, 360});
    const Vector3 dragged = Place();
    game.Touch(1, TouchPhase::Ended, {840, 360});
    game.Frames(10);
    EXPECT_EQ(Place(), dragged);
}

TEST_F(MatchCamera, ZoomsWithinWhatTheScreenShows) {
    const auto [min, max] = camera->GetCameraDistanceRange();
    camera->LockMoving.SetLocked(true);
    Pinch(-1000);
    EXPECT_EQ(camera->CameraDistance(), min);
    const float steepness = game.Scene().Need<Camera>().rotation.Euler().x;
    Pinch(1000);
    EXPECT_EQ(camera->CameraDistance(), max);
    EXPECT_LT(game.Scene().Need<Camera>().rotation.Euler().x, steepness);

    camera->LockCameraDistance.SetLocked(true);
    Pinch(-5);
    EXPECT_EQ(camera->CameraDistance(), max);

    game.screen.Resize(720, 1280);
    EXPECT_GT(camera->GetCameraDistanceRange().max, max);
}

TEST_F(MatchCamera, TurnsUnlessItIsLocked) {
    const auto turn = [&](char key) {
        game.Frame([=](Input& input) { input.keysHeld.reset().set(size_t(key)); }, 0.1);
        return camera->GetObject().Rotation().Euler().y;
    };
    camera->LockCameraRotationAs({0, 90, 0}, false);
    EXPECT_NEAR(turn('q'), 90, 0.01);
    camera->UnlockCameraRotation();
    EXPECT_NEAR(turn('q'), 100, 0.01);
    EXPECT_NEAR(turn('e'), 90, 0.01);
}

TEST_F(MatchCamera, AFocusMoveGivesBackItsLocks) {
    int finished = 0;
    const auto finish = [&] { ++finished; };
    const Vector3 target = start + Vector3{10, 0, 0};

    camera->CameraFocusOnPos(target, finish, true, 20);
    game.Frame();
    EXPECT_TRUE(IsLocked());
    game.Frames(10);
    EXPECT_EQ(Place(), target);
    EXPECT_EQ(camera->CameraDistance(), 20);
    EXPECT_FALSE(IsLocked());
    EXPECT_EQ(finished, 1);

    // The player zooms while the camera is still moving.
    camera->CameraFocusOnPos(start, finish, true, 30);
    game.Frames(3);
    Pinch(1);
    EXPECT_EQ(camera->CameraDistance(), 21);
    EXPECT_FALSE(IsLocked());
    EXPECT_EQ(finished, 2);

    // The camera gets another target while it is still moving.
    camera->CameraFocusOnPos(start, finish, true, -1);
    game.Frames(3);
    camera->CameraFocusOnPos(target, finish, true, -1);
    EXPECT_EQ(finished, 3);
    EXPECT_TRUE(IsLocked());
    game.Frames(10);
    EXPECT_EQ(Place(), target);
    EXPECT_FALSE(IsLocked());
    EXPECT_EQ(finished, 4);

    camera->OnHeadquarterBtnClicked();
    game.Frames(10);
    const TileIndex home = game.GetMatch().Need<MapController>().GetMapCenter();
    EXPECT_EQ(Place(), MapAlgorithms::GetTilePositionByTileIndex(home));
}

TEST_F(MatchCamera, ShocksAreFeltNearBy) {
    const auto shake = camera->GetObject().GetWithin<CameraShake>();
    camera->AddCameraShake(start + Vector3{50, 0, 0}, 1);
    EXPECT_EQ(shake->Trauma(), 0);
    camera->AddCameraShake(start + Vector3{25, 0, 0}, 0.4f);
    EXPECT_FLOAT_EQ(shake->Trauma(), 0.3f);
    camera->AddCameraShake(start, 0.4f);
    EXPECT_EQ(shake->Trauma(), 0.5f);
    game.Frames(30);
    EXPECT_EQ(shake->Trauma(), 0);
}

TEST_F(MatchCamera, SwaysUntilThePlayerSteers) {
    game.app.Need<Scenes>().Root().Add<CameraMovement>();
    const auto turn = [&] { return camera->GetObject().Rotation(); };
    const Quaternion before = turn();
    game.Frames(140);
    EXPECT_EQ(turn(), before) << "it begins after five seconds";
    game.Frames(30);
    EXPECT_NE(turn(), before);
    Pinch(1);
    const Quaternion steered = turn();
    game.Frames(30);
    EXPECT_EQ(turn(), steered);
}

TEST_F(MatchCamera, PointsOffTheScreenGoToItsBorder) {
    game.screen.Resize(1000, 500);
    const auto& util = game.Scene().Get<CameraUtil>();
    EXPECT_EQ(util.AdjustInsideScreenPosition({20, 100}), std::nullopt);
    const Vector2 adjusted = util.AdjustInsideScreenPosition({-50, 100}).value();
    EXPECT_NEAR(adjusted.x, 0, 0.01);
    EXPECT_NEAR(adjusted.y, 113.64, 0.01);
    EXPECT_EQ(util.AdjustInsideScreenPosition({500, 900}), (Vector2{500, 500}));
}

}  // namespace camera_holder_test
