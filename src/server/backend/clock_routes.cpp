#include "server/backend/backend_routes.h"

// Adds calls that need neither a token nor a profile.
void AddClockRoutes(BackendRoutes& backend) {
    const auto seconds = [](ServerCall& call) { return call.now; };
    backend.routes.Open(ClientVersionApi::GetTimeStamp, seconds);
    backend.routes.Open(ClientVersionApi::GetTimeStampMilliseconds,
                        [](ServerCall& call) { return call.site.clock.UtcNow().UnixMilliseconds(); });
    backend.routes.Open(GameApi::GetTimeStamp, seconds);
    backend.routes.Open(GameApi::GetSeasonNumber, [&tables = backend.tables](ServerCall& call) {
        return int(GetBattlePassSeason(tables, call.now).period);
    });

    // -1 means unknown, because no device was measured.
    backend.routes.Open(DeviceCollectionApi::GetDeviceScore, [](ServerCall&, const DeviceScoreQuery&) { return -1; });
}
