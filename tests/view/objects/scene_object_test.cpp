#include "view/objects/scene_object.h"

#include <gtest/gtest.h>

#include <cstring>

#include "engine/draw/batch_list.h"
#include "engine/files/folders.h"
#include "view/test_game.h"

namespace scene_object_test {

class Thing : public SceneObject {
public:
    using SceneObject::SceneObject;
    bool IsAbleToPlayAnimation() const override { return isAble; }

    bool isAble = true;
    std::string hooks;

private:
    void BeforeHide() override { hooks += "hide "; }
    void BeforeShow() override { hooks += "show "; }
};

// A part of a model as the renderer receives it.
struct Drawn {
    Pass pass;
    bool isOnTop, belongsToOther;
    Matrix4 place;
    ModelTint tint;

    Vector3 Scale() const {
        return {Length(place.Direction({1, 0, 0})), Length(place.Direction({0, 1, 0})),
                Length(place.Direction({0, 0, 1}))};
    }
};

class SceneObjectTest : public testing::Test {
protected:
    // How this part of the thing is drawn, or nothing if it is not drawn.
    std::optional<Drawn> Draw(size_t part = 0) {
        ObjectCrowd crowd;
        DrawList list;
        thing.Draw(crowd);
        crowd.Draw(list);
        for (const Pass pass : {Pass::Opaque, Pass::Transparent}) {
            BatchList batches;
            batches.Build(list, pass, Matrix4::Orthographic(100, 100, -100, 100));
            for (const Batch& batch : batches.Batches()) {
                if (batch.mesh != &model.parts[part].mesh) continue;
                Drawn drawn = {
                    pass, batch.material->alwaysOnTop, batch.material->Number("_BelongToOtherPlayer") > 0, {}, {}};
                const auto read = [&](ValueName name, void* value) {
                    for (const BatchInput& input : batches.Inputs(batch)) {
                        if (input.name == name) std::memcpy(value, &batches.Data()[input.offset], input.valueBytes);
                    }
                };
                read("Place", &drawn.place);
                read("_Tint", &drawn.tint.color);
                read("_Opacity", &drawn.tint.opacity);
                return drawn;
            }
        }
        return std::nullopt;
    }
    Vector3 Wheel() { return Draw(model.parts.size() - 1)->place.Direction({0, 1, 0}); }

    void Wait(double seconds) {
        for (int frame = 0; frame < std::lround(seconds * 100); ++frame) game.Frame({}, 0.01);
    }

    TestGame game;
    Models models{PackedDataFolder() / "Models.bin"};
    const Model& model = models.Get("logging_camp_2");
    Thing thing{game.app.Need<FrameClock>(), model};
};

TEST_F(SceneObjectTest, HidesAndShowsOnce) {
    thing.ShowObject();
    thing.HideObject(true);
    thing.HideObject(false);
    EXPECT_FALSE(Draw());
    EXPECT_TRUE(thing.HasCollider());
    thing.ShowObject();
    EXPECT_TRUE(Draw());
    thing.HideObject();
    EXPECT_FALSE(thing.HasCollider());
    thing.ShowObject();
    EXPECT_TRUE(thing.HasCollider());
    EXPECT_EQ(thing.hooks, "hide show hide show ");
}

TEST_F(SceneObjectTest, TheLastLookDecides) {
    thing.SetBelongToSelf(false);
    thing.SetGray(false);
    EXPECT_TRUE(Draw()->belongsToOther) << "it was not grey";
    thing.SetGray(true);
    EXPECT_FALSE(Draw()->belongsToOther);
    EXPECT_EQ(Draw()->tint.color.a, 1);
    thing.SetGray(false);
    EXPECT_EQ(Draw()->tint, ModelTint());
    EXPECT_EQ(Draw()->pass, Pass::Opaque);

    constexpr Color Green = {0, 1, 0, 1};
    thing.SetTransparent({1, 0, 0, 1}, 0.8f, true);
    thing.SetTransparent(Green, 0.3f, false);
    EXPECT_EQ(Draw()->tint, (ModelTint{Green, 0.3f}));
    EXPECT_TRUE(Draw()->isOnTop);
    thing.SetBelongToSelf(true);
    EXPECT_EQ(Draw()->tint.color.a, 0);
    EXPECT_EQ(Draw()->pass, Pass::Transparent) << "there is no way back";
}

TEST_F(SceneObjectTest, TweensReachTheirPeaksAndComeToRest) {
    const struct {
        const char* key;
        double seconds;
        Vector3 scale;
    } Cases[] = {
        {"click_response", 0.1, {1.1886f, 1, 1}},
        {"click_response", 0.35, {1, 1.149f, 1.2f}},
        {"click_response_building", 0.15, {1.1875f, 1.1886f, 1.1875f}},
        {"born", 0.15, {1.2f, 1.2f, 1.2f}},
        {"no_such_key", 0.15, {1, 1, 1}},
    };
    for (const auto& [key, seconds, scale] : Cases) {
        thing.PlayAnimationClipByKey(key, false, 0.2f);
        Wait(0.2 + seconds);
        EXPECT_LT(Distance(Draw()->Scale(), scale), 0.005f) << key << " after " << seconds;
        Wait(0.8);
        EXPECT_LT(Distance(Draw()->Scale(), {1, 1, 1}), 0.0001f) << key;
    }
}

TEST_F(SceneObjectTest, ABuildingSwellsByTheSameAmountWhateverItsScale) {
    thing.Place({}, {}, 0.5f);
    thing.PlayAnimationClipByKey("click_response_building");
    Wait(0.15);
    EXPECT_NEAR(Draw()->Scale().x, 0.5f + 0.1875f, 0.005f);
}

TEST_F(SceneObjectTest, AClickIsAnsweredAtFullSpeedInAPauseUnlessItCannotPlay) {
    game.app.Need<FrameClock>().SetScale(0.1f);
    thing.isAble = false;
    thing.OnClick();
    Wait(0.15);
    EXPECT_FLOAT_EQ(Draw()->Scale().x, 1);
    thing.isAble = true;
    thing.OnClick();
    Wait(0.15);
    EXPECT_NEAR(Draw()->Scale().x, 1.2f, 0.005f);
}

TEST_F(SceneObjectTest, AClipLastsAsLongAsAskedAndStopsWhereItIs) {
    const Vector3 atRest = Wheel();
    thing.PlayAnimationClipByKeyWithTime("work", 1);  // The wheel turns once in 1 second.
    Wait(0.5);
    thing.StopAnimationPlay();
    Wait(0.25);
    EXPECT_LT(Dot(Wheel(), atRest), -0.99f);
}

}  // namespace scene_object_test
