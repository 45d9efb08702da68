#include "server/backend/backend_routes.h"

// Asked also by games whose player has no profile yet.
void AddClockRoutes(BackendRoutes& backend) {
    const auto seconds = [](ServerCall& call) { return call.now; };
    backend.routes.Open(ClientVersionApi::GetTimeStamp, seconds);
    backend.routes.Open(ClientVersionApi::GetTimeStampMilliseconds,
                        [](ServerCall& call) { return call.site.clock.UtcNow().UnixMilliseconds(); });
    backend.routes.Open(GameApi::GetTimeStamp, seconds);
    backend.routes.Open(GameApi::GetSeasonNumber, [&tables = backend.tables](ServerCall& call) {
        return int(GetBattlePassSeason(tables, call.now).period);
    });

    // No device has been measured.
    backend.routes.Open(DeviceCollectionApi::GetDeviceScore, [](ServerCall&, const DeviceScoreQuery&) { return -1; });
}
