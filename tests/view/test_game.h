#pragma once

#include <functional>

#include "engine/app/played_app.h"
#include "engine/model/models.h"
#include "sim/data/tables/configurator.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/input/touch_events_listener.h"

// An app that routes touches.
class TestGame : public PlayedApp {
public:
    TouchEventsListener& touches = app.Make<TouchEventsListener>(app);
};

class TestMatchScene : public TestGame {
public:
    struct Play {
        MatchSetup setup;
        RunSave save;
        std::optional<Script> demonstration;
        std::shared_ptr<RoomLink> room;
        MatchRecord record;
    };

    explicit TestMatchScene(Play play = {}) {
        StartView(app);
        app.Need<LoadingManager>().SetPreparedMatch({play.setup, play.save, play.room, play.record});
        if (play.demonstration) app.Get<NextDemonstration>().script = {*play.demonstration};
        app.Need<Scenes>().Load(MatchSceneName);
        Frame();
    }

    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    Match& GetMatch() { return Scene().Need<HostedMatch>().match; }
};
