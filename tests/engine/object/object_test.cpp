/*
 * Checks the tree of objects: how objects and components are found, how they change places, and
 * how position, rotation and scale pass from parent to child. The fixture makes a new Scope for
 * each test, and the tests build their trees below its root.
 */
#include "engine/object/object.h"

#include <gmock/gmock.h>

#include "engine/object/scenes.h"

namespace object_test {

using testing::ElementsAre;

struct Building : Component {};
struct Farm : Building {};
struct Mark : Component {};

struct ObjectTest : testing::Test {
    Scope app;
    Scenes& scenes = app.Get<Scenes>();
    Object& root = scenes.Root();
};

TEST_F(ObjectTest, IsFoundByNamePathAndType) {
    const Ref<Object> canvas = root.AddChild("canvas");
    canvas->AddChild("buttons");
    const Ref<Object> confirm = canvas->AddChild("buttons")->AddChild("confirm");
    // Being inactive does not hide an object from the searches below.
    canvas->SetActive(false);
    EXPECT_EQ(canvas->Child("buttons/confirm"), confirm);  // The first "buttons" has no such child.
    // A path may begin at any depth: "buttons" lies below "canvas" here.
    EXPECT_EQ(scenes.Find("buttons/confirm"), confirm);
    EXPECT_EQ(scenes.Find("canvas"), canvas);
    EXPECT_FALSE(scenes.Find("confirm/buttons"));

    const Ref<Farm> farm = confirm->Add<Farm>();
    const Ref<Mark> mark = confirm->Add<Mark>(), second = confirm->Add<Mark>(), own = canvas->Add<Mark>();
    EXPECT_EQ(confirm->Get<Building>(), farm);
    EXPECT_EQ(scenes.Find<Building>(), farm);
    // The object's own components come before those of its children, although own was added last.
    EXPECT_THAT(canvas->GetAllWithin<Mark>(), ElementsAre(own, mark, second));
    mark->DestroyNow();
    EXPECT_EQ(confirm->Get<Mark>(), second);
}

TEST_F(ObjectTest, ChangesItsParentAndItsPlaceAmongSiblings) {
    const auto names = [&] {
        std::string all;
        for (const Ref<Object>& child : root.Children()) all += child->name;
        return all;
    };
    const Ref<Object> a = root.AddChild("a"), b = root.AddChild("b"), c = root.AddChild("c");
    c->SetSiblingIndex(0);
    EXPECT_EQ(names(), "cab");
    // An index beyond the end means the last place, which gives "abc". Moving a to 1 then gives
    // "bac".
    c->SetSiblingIndex(100);
    a->SetSiblingIndex(1);
    EXPECT_EQ(names(), "bac");
    EXPECT_EQ(a->SiblingIndex(), 1);

    b->SetParent(*a);
    EXPECT_EQ(names(), "ac");
    EXPECT_EQ(b->Parent(), a);
    // b hangs from a already, so this would close a circle.
    EXPECT_THROW(a->SetParent(*b), std::logic_error);
    a->SetActive(false);
    // b was not switched off itself. It follows its parent, so it is active again as soon as it
    // hangs from c.
    EXPECT_FALSE(b->IsActive());
    b->SetParent(*c);
    EXPECT_TRUE(b->IsActive());
}

void ExpectNear(Vector3 actual, Vector3 expected) {
    EXPECT_LT(Distance(actual, expected), 1e-4f) << actual.x << " " << actual.y << " " << actual.z;
}

TEST_F(ObjectTest, IsPlacedRelativeToItsParentAndInTheWorld) {
    const Ref<Object> rig = root.AddChild("rig"), camera = rig->AddChild("camera");
    rig->SetPosition({10, 0, 0});
    rig->SetRotation(Quaternion::FromEuler({0, 90, 0}));
    rig->SetLocalScale({1, 1, 2});
    camera->SetLocalPosition({0, 1, 3});
    // The scale comes first, then the rotation, then the position: {0, 1, 3} becomes {0, 1, 6},
    // then {6, 1, 0}, then {16, 1, 0}.
    ExpectNear(camera->Position(), {16, 1, 0});  // The rig's forward axis is +x.
    ExpectNear(camera->Forward(), {1, 0, 0});
    ExpectNear(camera->Scale(), {1, 1, 2});
    ExpectNear(camera->ToLocal(camera->ToWorld().Point({1, 2, 3})), {1, 2, 3});

    camera->SetPosition({12, 5, 1});
    // Straight down is the hard case, as the direction is parallel to the upward axis.
    camera->LookAt({12, 0, 1});
    ExpectNear(camera->Position(), {12, 5, 1});
    // The way back: {12, 5, 1} less the rig's position is {2, 5, 1}, turned back it is {-1, 5, 2},
    // and half of z is 1.
    ExpectNear(camera->LocalPosition(), {-1, 5, 1});
    ExpectNear(camera->Forward(), {0, -1, 0});
    camera->TurnAround({12, 0, 0}, {0, 1, 0}, 90);
    // The offset from the point, {0, 5, 1}, turns into {1, 5, 0}.
    ExpectNear(camera->Position(), {13, 5, 0});

    // If the parent has a scale of zero, the child always stays at the parent's position.
    rig->SetLocalScale({0, 0, 0});
    // The scale cannot be undone here by dividing. A NaN from that would fail the comparison as
    // well.
    camera->SetPosition({1, 2, 3});
    ExpectNear(camera->Position(), rig->Position());
}

TEST_F(ObjectTest, NoticesThatItWasMovedByWhatItHangsFrom) {
    const Ref<Object> rig = root.AddChild("rig"), arm = rig->AddChild("arm"), camera = arm->AddChild("camera");
    EXPECT_TRUE(camera->Changed());
    camera->ClearChanged();
    // Setting the value that is already there does not count as a change.
    camera->SetLocalPosition(camera->LocalPosition());
    EXPECT_FALSE(camera->Changed());
    rig->SetPosition({1, 0, 0});
    EXPECT_TRUE(camera->Changed());
    camera->ClearChanged();
    arm->SetParent(root);
    EXPECT_TRUE(camera->Changed());
}

}  // namespace object_test
