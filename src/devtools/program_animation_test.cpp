/*
 * Lets a tester mark tiles and play a program animation on each mark. A tap goes from Started to
 * AddTest, which puts a ring on the tapped tile and stores the key chosen at that moment in it.
 * Play and Clear find the marks by searching the scene root, so the marked objects are themselves
 * the only list.
 */
#include "devtools/program_animation_test.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "sim/map/map_algorithms.h"
#include "view/map/natural_resources.h"
#include "view/map/program_animation_play_system.h"
#include "view/render/meshes/ring_effect.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

void ProgramAnimationTestSystem::Started() {
    GetScope().Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        AddTest(GetScope().Get<CameraUtil>().GetScreenWorldPosition(pixel, 1));
        return true;
    });
}

void ProgramAnimationTestSystem::AddTest(Vector3 place) {
    constexpr float TileRadius = 0.5f;
    Object& test = *GetScope().Need<Templates>().Instantiate("ring_effect", GetScope().Need<Scenes>().Root());
    // Going through the tile index moves the ring from the tapped point to the tile's own
    // position.
    test.SetPosition(MapAlgorithms::GetTilePositionByTileIndex(MapAlgorithms::GetTileIndexByPosition(place)));
    test.Get<RingEffect>()->SetRadius(TileRadius);
    // The key is copied, so a later OnKeyChosen affects new marks only.
    test.Add<ProgramAnimationTestAuthoring>()->key = _chosenKey;
}

void ProgramAnimationTestSystem::Updated() {
    if (GetScope().Need<Input>().IsPressed('w')) Play();
}

void ProgramAnimationTestSystem::Play() {
    auto& animations = GetScope().Need<ProgramAnimationPlaySystem>();
    const auto& plants = GetScope().Need<NaturalResources>();
    for (const auto& test : GetScope().Need<Scenes>().Root().GetAllWithin<ProgramAnimationTestAuthoring>()) {
        const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(test->GetObject().Position());
        animations.PlayAnimationAt(AnimationKey(test->key), plants.StandingTile(tile), 0, false);
    }
}

void ProgramAnimationTestSystem::Clear() {
    for (const auto& test : GetScope().Need<Scenes>().Root().GetAllWithin<ProgramAnimationTestAuthoring>())
        test->GetObject().Destroy();
}
