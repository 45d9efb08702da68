/*
 * Checks a container that makes one object per requested type and hands out that same object
 * afterwards. A scene scope stands on an app scope and can reach its objects, but not the other
 * way round. Objects end with the scope that made them, the last finished first. The second part
 * checks that references learn when their owner has ended.
 */
#include "engine/base/scope.h"

#include <gmock/gmock.h>

#include <string>

namespace scope_test {

using Journal = std::vector<std::string>;

struct Clock {
    int now = 0;
};

struct Match {
    explicit Match(Scope& owner) : scope(owner) { scope.Need<Journal>().push_back("match made"); }
    ~Match() { scope.Need<Journal>().push_back("match ended"); }
    Scope& scope;
};

struct Radar {
    explicit Radar(Scope& scope) : match(scope.Get<Match>()) {}
    ~Radar() { match.scope.Need<Journal>().push_back("radar ended"); }
    Match& match;
};

TEST(Scope, MakesThingsOnceAndEndsTheLastFirst) {
    Scope app;
    auto& journal = app.Get<Journal>();
    {
        Scope scene(&app);
        // Radar is requested first, but its constructor requests Match. Match is therefore
        // complete earlier and ends later, so ~Radar can still use it.
        Radar& radar = scene.Get<Radar>();
        EXPECT_EQ(&radar.match, &scene.Get<Match>());
        EXPECT_EQ(app.Find<Match>(), nullptr);
    }
    EXPECT_THAT(journal, testing::ElementsAre("match made", "radar ended", "match ended"));
}

TEST(Scope, FindsTheNearestAndKeepsScopesApart) {
    Scope app, otherApp;
    Scope scene(&app);
    app.Get<Clock>().now = 7;
    EXPECT_EQ(scene.Need<Clock>().now, 7);
    EXPECT_THROW(otherApp.Need<Clock>(), AbsentError);

    EXPECT_THROW(scene.Get<Clock>(), std::logic_error) << "a second one, which nobody would set";

    Clock stopped;
    scene.Lend(stopped);
    EXPECT_EQ(&scene.Get<Clock>(), &stopped);
    EXPECT_THROW(scene.Make<Clock>(), std::logic_error);
}

TEST(Owner, EndIsSeenByItsReferences) {
    OwnerRef first, second;
    {
        Owner owner;
        Owner copy = owner;
        first = owner;
        second = copy;
        EXPECT_TRUE(first.Alive());
        EXPECT_EQ(first, OwnerRef(owner));
        EXPECT_NE(first, second);
        // EndOwned ends only the references taken so far. A reference made from the same owner
        // afterwards is alive again.
        copy.EndOwned();
        EXPECT_FALSE(second.Alive());
        EXPECT_TRUE(OwnerRef(copy).Alive());
    }
    EXPECT_FALSE(first.Alive());
}

}  // namespace scope_test
