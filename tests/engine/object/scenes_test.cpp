/*
 * Checks the life of scenes and components: when hooks run, in which order, and what is left after
 * loading, destroying and failing. Witness components write their hooks into the Journal of the
 * app's Scope, and the tests compare its lines. App::Frame plays the part of the main loop, with
 * time that moves only there. Take empties the journal, so each comparison sees just what has
 * happened since the one before.
 */
#include "engine/object/scenes.h"

#include <gmock/gmock.h>

#include <unordered_set>

#include "engine/object/witness.h"
#include "support/expected_log.h"

namespace scenes_test {

using testing::ElementsAre;

// The scope stands first, as the journal and the scenes are taken from it. Each App has its own,
// so tests share nothing.
struct App {
    Scope scope;
    Journal& journal = scope.Get<Journal>();
    Scenes& scenes = scope.Get<Scenes>();
    double time = 0;

    void Frame(double seconds = 0.1) {
        time += seconds;
        scenes.Start();
        scenes.Update();
        scenes.LateUpdate();
        // Destroyed objects go last, so they still take part in the frame in which they were
        // destroyed.
        scenes.RemoveDestroyed(time);
    }

    Ref<Witness> AddWitness(std::string name) { return scenes.Root().AddChild(std::move(name))->Add<Witness>(); }
};

// Lives in the scope of a scene, so its two lines show when that scope begins and ends. It finds
// the journal of the app from there.
struct Match {
    explicit Match(Scope& scope) : journal(scope.Need<Journal>()) { journal.push_back("match begins"); }
    ~Match() { journal.push_back("match ends"); }
    Journal& journal;
};

TEST(Scenes, AllStandBeforeTheirHooksRunInTheOrderOfTheDescription) {
    App app;
    app.scenes.Describe("Game", [](Object& root) {
        root.GetScope().Get<Match>();
        // The children are made in another order than their witnesses. The hooks follow the
        // witnesses: early comes before late.
        Ref<Object> late = root.AddChild("late"), early = root.AddChild("early"), hidden = root.AddChild("hidden");
        hidden->SetActive(false);
        early->Add<Witness>();
        late->Add<Witness>();
        hidden->Add<Witness>();
    });
    app.scenes.Load("Game");
    app.Frame();
    EXPECT_THAT(app.journal.Take(),
                ElementsAre("match begins", "early created", "late created", "early enabled", "late enabled",
                            "early started", "late started", "early updated", "late updated"));

    // A component that was hidden from the start is created only now, and at once, before the
    // frame. Its start and first update wait for the frame.
    app.scenes.Find("hidden")->SetActive(true);
    app.scenes.Find("early")->Get<Witness>()->SetEnabled(false);
    app.scenes.Find("late")->SetActive(false);
    app.Frame();
    EXPECT_THAT(app.journal.Take(), ElementsAre("hidden created", "hidden enabled", "early disabled", "late disabled",
                                                "hidden started", "hidden updated"));

    // Being enabled again brings no second "created" or "started", and late keeps its old place
    // before hidden.
    app.scenes.Find("late")->SetActive(true);
    app.Frame();
    EXPECT_THAT(app.journal.Take(), ElementsAre("late enabled", "late updated", "hidden updated"));
}

TEST(Scenes, ASceneIsGoneBeforeTheNextBeginsAndKeptObjectsStay) {
    App app;
    for (const std::string name : {"First", "Second"}) {
        // The name is captured by value, because the description runs after the loop variable has
        // gone.
        app.scenes.Describe(name, [name](Object& root) {
            root.GetScope().Get<Match>();
            root.AddChild(name)->Add<Witness>();
        });
    }
    std::vector<std::string> loaded;
    Owner listener;
    app.scope.Get<EventBus>().Listen<ON_SCENE_LOADED>(listener, [&](auto& scene) { loaded.push_back(scene.name); });
    const Ref<Witness> kept = app.AddWitness("kept");
    // Under KeptRoot, the object no longer belongs to the scene that is replaced, and its scope is
    // that of the app.
    kept->GetObject().SetParent(app.scenes.KeptRoot());
    app.scenes.Load("First");
    app.Frame();
    const Ref<Object> first = app.scenes.Find("First");

    // Prepare alone changes nothing visible: progress halts at 0.9 and the first scene lives on
    // until Activate is followed by a frame.
    app.scenes.Prepare("Second");
    app.Frame();
    EXPECT_FLOAT_EQ(app.scenes.LoadProgress(), 0.9f);
    EXPECT_TRUE(first);
    app.journal.Take();
    app.scenes.Activate();
    app.Frame();
    // The old scene ends completely, its components before its scope, before the new scope begins.
    // Otherwise two matches would exist at once.
    EXPECT_THAT(app.journal.Take(),
                ElementsAre("First disabled", "First destroyed", "match ends", "match begins", "Second created",
                            "Second enabled", "Second started", "kept updated", "Second updated"));
    EXPECT_FALSE(first);
    EXPECT_THAT(loaded, ElementsAre("First", "Second"));
    EXPECT_EQ(&kept->GetScope(), &app.scope);
    EXPECT_THROW(app.scenes.Load("Third"), AbsentError);
}

// The scope owns the only shared pointer, so the weak one expires as soon as the scope lets go of
// it. The flag starts as false, so the test also fails if the destructor does not run.
TEST(Scenes, AScopeOutlivesTheComponentsOfItsRoot) {
    struct Borrower : Component {
        ~Borrower() { *wasStillThere = !borrowed.expired(); }
        std::weak_ptr<int> borrowed;
        bool* wasStillThere;
    };
    App app;
    bool wasStillThere = false;
    const Ref<Borrower> borrower = app.scenes.Root().Add<Borrower>();
    borrower->borrowed = app.scenes.Root().GetScope().Make<std::shared_ptr<int>>(std::make_shared<int>());
    borrower->wasStillThere = &wasStillThere;
    // End must come here: the flag was declared after the app and would be gone before it.
    app.scenes.End();
    EXPECT_TRUE(wasStillThere);
}

TEST(Scenes, DestroyingWaitsForTheEndOfTheFrame) {
    App app;
    const Ref<Witness> one = app.AddWitness("one"), two = app.AddWitness("two");
    const Ref<Object> list = app.scenes.Root().AddChild("list"), entry = list->AddChild("entry");
    const std::unordered_set<Ref<Witness>> known = {one};
    one->GetObject().Destroy();
    // Destroying twice must still give a single "destroyed".
    one->GetObject().Destroy();
    // This ends the component alone. Its object is still found at the end of the test.
    two->Destroy(0.25f);
    list->DestroyChildren();
    // The children no longer count at once, although entry itself lives until the end of the
    // frame.
    EXPECT_EQ(list->ChildCount(), 0);
    EXPECT_TRUE(one && entry);
    app.journal.Take();
    app.Frame();
    EXPECT_THAT(app.journal.Take(), ElementsAre("one started", "two started", "one updated", "two updated",
                                                "one disabled", "one destroyed"));
    EXPECT_FALSE(one || entry);
    EXPECT_THROW(one->GetObject(), AbsentError);

    // New components may reuse the memory. Old references must not lead to them.
    const Ref<Witness> newcomer = app.AddWitness("newcomer"), another = app.AddWitness("another");
    EXPECT_EQ(one.TryGet(), nullptr);
    // The hash and the equality of a reference must outlast what it refers to, or sets such as
    // this one would lose their entries.
    EXPECT_TRUE(known.contains(one));
    EXPECT_FALSE(known.contains(newcomer) || known.contains(another));
    // The time is now 0.3, and two is still there, so its 0.25 s do not count from 0. They fit a
    // count from the end of the first frame: 0.1 + 0.25 = 0.35, which the next frame, at 0.4, has
    // passed.
    app.Frame(0.2);
    EXPECT_TRUE(two);
    app.Frame();
    EXPECT_FALSE(two);
    EXPECT_TRUE(app.scenes.Find("two") && newcomer);
}

TEST(Scenes, AnythingMayEndInsideAnyHook) {
    for (const std::string hook : {"created", "enabled", "started", "updated", "disabled", "destroyed"}) {
        App app;
        const Ref<Object> group = app.scenes.Root().AddChild("group");
        // While the group is inactive, no hook runs. So then can be set before "created", and that
        // hook is tested too.
        group->SetActive(false);
        std::vector<Ref<Witness>> witnesses;
        for (const char* name : {"before", "self", "after"}) witnesses.push_back(group->AddChild(name)->Add<Witness>());
        // Runs inside a hook of the middle witness and destroys all three, itself included, then
        // adds another one to the same group. The string is a copy inside the callable, which
        // shows that the callable outlives the component that holds it.
        const auto endAll = [&, kept = std::string("still here")](std::string_view now) {
            if (now != hook) return;
            for (const Ref<Witness>& witness : witnesses) {
                if (witness) witness->GetObject().DestroyNow();
            }
            group->AddChild("heir")->Add<Witness>();
            app.scenes.Root().DestroyChildren();
            EXPECT_EQ(kept, "still here");
        };
        witnesses[1]->then = endAll;
        group->SetActive(true);
        app.Frame();
        // The hooks "disabled" and "destroyed" come only now, so for these two, everything above
        // happens in the middle of End.
        app.scenes.End();
        for (const Ref<Witness>& witness : witnesses) EXPECT_FALSE(witness) << hook;
        const auto count = [&](std::string_view what) {
            return std::ranges::count_if(app.journal, [&](const std::string& line) { return line.ends_with(what); });
        };
        // Whatever was begun must also be finished, for the heirs too. A witness that ended before
        // its creation adds to neither side.
        EXPECT_EQ(count(" created"), count(" destroyed")) << hook;
        EXPECT_EQ(count(" enabled"), count(" disabled")) << hook;
    }
}

struct Follower : Component {
    void Updated() override { Note("updates"); }
    void LateUpdated() override { Note("follows"); }
    void Suspended() override { Note("waits"); }
    void Resumed() override { Note("returns"); }
    void Note(std::string_view what) {
        GetScope().Need<Journal>().push_back(GetObject().name + " " + std::string(what));
    }
};

TEST(Scenes, LateUpdatesFollowAllUpdatesAndOnlyWhoRunsHearsOfTheBackground) {
    App app;
    for (const char* name : {"camera", "bar", "hidden"}) app.scenes.Root().AddChild(name)->Add<Follower>();
    app.scenes.Find("hidden")->SetActive(false);
    app.Frame();
    app.scenes.Suspend();
    app.scenes.Resume();
    // The camera was added first but follows only after the bar has updated. Nothing comes from
    // hidden, in the frame or in the background.
    EXPECT_THAT(app.journal, ElementsAre("camera updates", "bar updates", "camera follows", "bar follows",
                                         "camera waits", "bar waits", "camera returns", "bar returns"));
}

TEST(Scenes, AFailingHookIsLoggedAndTheOthersRun) {
    // Stands before the app so that it outlives it: the hooks that run while the app ends fail as
    // well.
    const ExpectedLog ofEveryHook("of Witness on first: no wood");
    App app;
    // By now, "created" and "enabled" have run, so the first hook to fail is "started".
    app.AddWitness("first")->then = [](std::string_view) { throw std::runtime_error("no wood"); };
    app.AddWitness("second");
    app.journal.Take();
    const ExpectedLog log("no wood");
    app.Frame();
    EXPECT_THAT(app.journal.Take(), ElementsAre("first started", "second started", "first updated", "second updated"));
    // A failed start does not keep the component from being updated.
    EXPECT_THAT(log.Lines(),
                ElementsAre("Started of Witness on first: no wood", "Updated of Witness on first: no wood"));
}

TEST(Scenes, TwoAppsRunSideBySide) {
    App one, other;
    one.AddWitness("one");
    other.AddWitness("other");
    one.Frame();
    // These are "created" and "enabled", which AddWitness set off. The frame of the first app
    // added nothing here.
    EXPECT_EQ(other.journal.size(), 2u);
    EXPECT_FALSE(other.scenes.Find("one"));
    one.scenes.End();
    EXPECT_EQ(one.journal.back(), "one destroyed");
    EXPECT_TRUE(other.scenes.Find("other"));
}

}  // namespace scenes_test
