#include "view/scenes/event_tracking.h"

#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "sim/match/in_game_events.h"
#include "view/ui/framework/input/track_btn_click.h"

namespace {

struct GameId {
    int game_id = 0;
    RECORD(GameId, game_id)
};

}  // namespace

void TrackInterface(Scope& app) {
    auto& analytics = app.Get<Analytics>();
    app.Need<EventBus>().Listen<TRACK_UI_EVENT>(
        analytics, [&](const TrackUiEventArg& event) { analytics.TrackJson(event.eventKey, event.properties); });
}

void TrackMatch(Scope& scene) {
    auto& analytics = scene.Need<Analytics>();
    scene.Need<EventBus>().Listen<TRACK_IN_GAME_EVENT>(analytics, [&](const TrackInGameEventArg& event) {
        const auto* remote = PlayerScope(scene).Find<UserRemoteDataUtils>();
        const GameId game = {remote ? remote->GetInt(UserRemoteDataUtils::Key::GAME_COUNT) : 0};
        const std::string properties =
            Analytics::Join(WriteJson(game, PlainJson), WriteJson(event.properties, PlainJson));
        analytics.TrackJson(event.EventKey, Analytics::Join(properties, event.Args));
    });
}
