/*
 * Starts the view for tests, first in a bare menu scene and then, for the derived fixture, in the
 * match scene. The accessors look their service up in the scope of the root scene on each call, so
 * they follow a scene change, while menuViews comes from the app and outlives one.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>

#include "engine/ui/ui_fixture.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

// The app with all screens and widgets of the view, in a scene with a canvas but without a match.
class MenuScreensFixture : public UiFixture {
public:
    MenuScreensFixture() : UiFixture(StartView) { Show(R"({"name": "menu", "Canvas": {}, "CanvasUtil": {}})"); }

    Scope& Scene() { return app.Need<Scenes>().Root().GetScope(); }
    bool Exists(std::string_view path) { return bool(app.Need<Scenes>().Find(path)); }

    void LoadEmptyScene() {
        app.Need<Scenes>().Describe("empty", [](Object&) {});
        app.Need<Scenes>().Load("empty");
        // The frame after the load puts the new scene in place before the test goes on.
        Frame();
    }

    static constexpr Vector2 Beside = {40, 360};  // A place beside the windows that tests open.

    EUIViewManager& menuViews = app.Need<EUIViewManager>();
};

class MatchScreensFixture : public MenuScreensFixture {
public:
    MatchScreensFixture() {
        // The prepared match has to be set before the scene that uses it is loaded.
        app.Need<LoadingManager>().SetPreparedMatch({});
        app.Need<Scenes>().Load(MatchSceneName);
        Frame();
    }

    PanelSystem& Panels() { return Scene().Need<PanelSystem>(); }
    UIViewSystem& Views() { return Scene().Need<UIViewSystem>(); }
    EventBus& Events() { return Scene().Need<EventBus>(); }
    MatchView& GetMatch() { return Scene().Need<MatchView>(); }
    bool IsPaused() { return GetMatch().Read<GameTimer>().IsPause(); }
};
