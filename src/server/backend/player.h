#pragma once

#include <string>

#include "engine/random/random.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "server/backend/asset_book.h"
#include "server/backend/player_state.h"
#include "server/calls/routes.h"

// The player who makes a call, with his stored state. Changes are lost without Save, which BackendRoutes calls after
// each handler.
class Player {
public:
    // Refuses a player without a profile.
    Player(PlayerCall& call, const Configurator& tables);

    static void Create(PlayerCall& call, const Configurator& tables, const AddUserInfoArg& profile);
    static bool Exists(PlayerCall& call);
    static std::optional<PlayerState> Find(Transaction& db, int64_t player);

    void Save();

    // The number of the current day in the player's time zone. `zoneOffset`, in seconds, becomes his new zone. A change
    // of zone never sets the day back.
    int64_t Today(std::optional<int> zoneOffset = {});

    // Null if the match is not among the player's latest.
    const SharedMatch* FindSharedMatch(int64_t start) const;
    void EnterSharedMatch(SharedMatch match);

    // The number that the game has stored under this key, or 0.
    int RemoteInt(UserRemoteDataUtils::Key key) const;

    PlayerCall& call;
    const Configurator& tables;
    const int64_t now;
    PlayerState state;
    AssetBook assets;
    Random random;

private:
    Player(PlayerCall& call, const Configurator& tables, std::string stored);

    void ForgetTheFuture();
    void FinishLostTasks();
    void BeginSeason();
    void SendUnclaimedRewards(UserBattlePassInfo& pass);
    void GainPassExperience(int gained);

    std::string _stored;
};
