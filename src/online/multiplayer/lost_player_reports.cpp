#include "online/multiplayer/lost_player_reports.h"

#include "engine/base/log.h"
#include "engine/task/main_thread.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_utils.h"
#include "online/loading/loading_manager.h"
#include "sim/match/room/battle_manager.h"

void LostPlayerReports::ListenToCues(EventBus& cues) {
    cues.Listen<ON_PLAYER_LOST>(
        *this, [this](const LostPlayerArg& player) { ReportPlayerLostBattleConnection(player.playerId); });
}

Task<> LostPlayerReports::ReportPlayerLostBattleConnection(int64_t playerId) {
    constexpr double Pause = 3;
    constexpr int Attempts = 100;  // At least five minutes.
    const auto* client = _app.Find<GameMatchClient>();
    const auto& room = _app.Need<LoadingManager>().RoomInfo;
    const int64_t battle = room ? room->RoomId : -1;
    for (int attempt = 0; client && attempt < Attempts; ++attempt) {
        if (room && room->RoomId != battle) co_return;
        const auto reported = co_await _app.Need<ServerUtils>().ToCommonObservable(
            client->ReportPlayerLostBattleConnectionAsync(playerId), Hints::Hidden);
        // Repeats the report only if the backend did not answer.
        if (reported.error != ErrorKind::TEMPORARY_UNAVAILABLE) co_return;
        LogInfo("The backend does not know yet that player {} is lost", playerId);
        co_await _app.Need<MainThread>().Delay(Pause);
    }
}
