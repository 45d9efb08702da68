#include <gmock/gmock.h>

#include <set>

#include "engine/files/temporary_folder.h"
#include "engine/template/templates.h"
#include "view/render/weather/scene_object_random_moveable.h"
#include "view/render/weather/screen_effect_switch.h"
#include "view/render/weather/tornado_field.h"
#include "view/test_town_scene.h"

namespace weather_test {

using MoveType = SceneObjectRandomMoveable::MoveType;

class Weather : public testing::Test {
protected:
    // Adds a component to a new object. It starts in the next frame.
    template <typename T>
    Ref<T> Add() {
        return root.AddChild("weather")->Add<T>();
    }

    Ref<SceneObjectRandomMoveable> AddFalling(float hitBuildingRatio) {
        const auto falling = Add<SceneObjectRandomMoveable>();
        falling->move_type = MoveType::FALLING_FROM_SKY;
        falling->hit_building_ratio = hitBuildingRatio;
        falling->falling_duration = 0.5f;
        return falling;
    }

    Color WindAt(int x, int y) { return town.Scene().Need<WindFieldHandler>().WindFieldTexture()->Pixel(x, y); }

    TestTownScene town;
    Object& root = town.app.Need<Scenes>().Root();
    const Vector3 hall = MapAlgorithms::GetTilePositionByTileIndex(town.buildings.GetHeadquarter(Everybody)->index);
};

TEST(WindInfo, WritesWhatShadersRead) {
    EXPECT_EQ(WindInfo({0, 0}, 3, 7).ToColor(), (Color{0.5f, 0.5f, 1, 1}));
    EXPECT_EQ(WindInfo({4, 0}, -1, 2.5f).ToColor(), (Color{1, 0.5f, 0, 0.5f}));
}

TEST_F(Weather, ATornadoBlowsOutwardsAndLeavesTheWindAsItWas) {
    const Color calm = WindAt(0, 0);
    const auto tornado = Add<TornadoField>();
    tornado->WindRadius = 4;
    tornado->WindStrength = 2;
    tornado->WindSpeed = 5;
    const auto moveTo = [&](Vector3 place) {
        tornado->GetObject().SetPosition(place);
        town.Frame();
    };

    moveTo({2, 1, 10});  // Part of the tornado is outside of the map.
    const Color eye = WindAt(2, 10);
    EXPECT_NEAR(eye.r, 0.5f, 0.01f);
    EXPECT_NEAR(eye.g, 0.5f, 0.01f);
    EXPECT_EQ(eye.b, 1);
    EXPECT_EQ(WindAt(4, 10).r, 1);
    EXPECT_EQ(WindAt(2, 8).g, 0);
    EXPECT_NEAR(WindAt(4, 10).b, (1 + calm.b) / 2, 0.01f) << "half way to its rim";
    EXPECT_EQ(WindAt(5, 13), calm) << "it is round";

    moveTo({2.09f, 1, 10});
    EXPECT_EQ(WindAt(2, 10), eye) << "too small a step";
    moveTo({30, 4, 10});
    EXPECT_EQ(WindAt(2, 10), calm);
    EXPECT_NE(WindAt(32, 10), calm);
    EXPECT_EQ(WindAt(33, 10), calm) << "from above it reaches less far";

    tornado->GetObject().DestroyNow();
    EXPECT_EQ(WindAt(32, 10), calm);
}

TEST_F(Weather, CrossesTheTownFromACornerAtItsSpeed) {
    const auto crossing = Add<SceneObjectRandomMoveable>();
    crossing->map_width = town.match.Need<MapGrid>().Width();
    crossing->speed = 60;
    town.Frame();
    const Vector3 start = crossing->GetObject().Position();
    for (const float along : {start.x, start.z}) EXPECT_THAT(along, testing::AnyOf(-20, crossing->map_width + 20));

    town.Frames(30);
    EXPECT_NEAR(Distance(crossing->GetObject().Position(), start), 60, 0.1f);
    town.Seconds(8);
    EXPECT_LE(Distance((start + crossing->GetObject().Position()) / 2, hall), 5.01f);
}

TEST_F(Weather, FlashesHereAndThereUntilItEnds) {
    const auto flash = Add<SceneObjectRandomMoveable>();
    flash->move_type = MoveType::RANDOM_FLASH;
    std::set<float> places;
    int seen = 0;
    for (int frame = 0; frame < 5 * 36 + 10; ++frame) {
        town.Frame();
        const Vector3 place = flash->GetObject().Position();
        if (place.y != 1) continue;
        ++seen;
        places.insert(place.x);
        EXPECT_TRUE(std::min(place.x, place.z) >= 30 && std::max(place.x, place.z) <= 90);
    }
    EXPECT_EQ(places.size(), 5);
    EXPECT_NEAR(seen, 5 * 6, 5) << "a fifth of a second each time";

    const Ref<Object> object = flash->GetObject();
    flash->DestroyNow();
    town.Seconds(1);
    EXPECT_EQ(object->Position().y, -100);
}

TEST_F(Weather, FallsOnABuildingOrElseNearOne) {
    const auto farthestOfTwenty = [&](float hitBuildingRatio) {
        std::vector<Ref<SceneObjectRandomMoveable>> all(20);
        for (auto& falling : all) falling = AddFalling(hitBuildingRatio);
        town.Seconds(1);
        float farthest = 0;
        for (const auto& fallen : all) farthest = std::max(farthest, Distance(fallen->GetObject().Position(), hall));
        return farthest;
    };
    EXPECT_LT(farthestOfTwenty(1), 0.01f);
    EXPECT_THAT(farthestOfTwenty(-1), testing::AllOf(testing::Gt(0.9f), testing::Lt(5.01f)));
}

TEST_F(Weather, FallsAlsoWhereNoBuildingStands) {
    town.buildings.GetHeadquarter(Everybody)->damaged = true;
    const auto aimed = AddFalling(1);
    town.Seconds(1);
    const TileIndex center = town.match.Need<MapController>().GetMapCenter();
    EXPECT_LT(Distance(aimed->GetObject().Position(), MapAlgorithms::GetTilePositionByTileIndex(center)), 0.01f);
}

TEST_F(Weather, AsksForItsScreenEffectWhileItLives) {
    std::vector<std::pair<std::string, bool>> asked;
    const Owner listener;
    town.Scene().Need<EventBus>().Listen<SET_SCREEN_EFFECT_ACTIVE>(
        listener, [&](const SetScreenEffectActiveArg& effect) { asked.emplace_back(effect.key, effect.active); });
    const auto frost = Add<ScreenEffectSwitch>(), none = Add<ScreenEffectSwitch>();
    frost->effect_key = "frost";
    town.Frames(2);
    frost->DestroyNow();
    none->DestroyNow();
    EXPECT_THAT(asked, testing::ElementsAre(std::pair("frost", true), std::pair("frost", false)));
}

TEST_F(Weather, TheTemplatesPlayFromBeginningToEnd) {
    auto& templates = town.app.Need<Templates>();
    town.Seconds(6);  // The town's own sparks and dust have to disappear first.
    templates.Instantiate("falling_ember", root);
    town.Seconds(7);
    EXPECT_GT(town.Count("particle_spark"), 0) << "its trail";
    EXPECT_EQ(town.Count("particle_stone"), 0);
    town.Seconds(1.3);
    EXPECT_GT(town.Count("particle_stone"), 0) << "its impact";
    town.Seconds(2);
    EXPECT_EQ(town.Count("particle_spark"), 0);

    const Color calm = WindAt(0, 0);
    const size_t dustBefore = town.Count("particle_puff");
    const Ref<Object> tornado = templates.Instantiate("tornado", root);
    town.Seconds(20);
    EXPECT_NE(WindAt(int(tornado->Position().x), int(tornado->Position().z)), calm);
    EXPECT_GT(town.Count("particle_puff"), dustBefore + 20);
}

TEST(WindFieldHandler, SavesItsPictureInAFolderThatItMakes) {
    const TemporaryFolder folder;
    EXPECT_TRUE(WindFieldHandler(8, WindInfo({1, 0}, 1, 1)).SaveWindField(folder.Path()));
    EXPECT_GT(std::filesystem::file_size(folder / "Resources/wind_field.png"), 0u);
}

}  // namespace weather_test
