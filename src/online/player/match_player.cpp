#include "online/player/match_player.h"

#include <algorithm>

#include "online/accounts/session/account_state_manager.h"
#include "online/loading/loading_manager.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/lookups/row_lookups.h"

Scope& PlayerScope(Scope& scope) {
    auto* accounts = scope.Find<AccountStateManager>();
    if (!accounts || !accounts->HasLoggedIn()) return scope;
    Scope& account = accounts->AccountScope();
    const auto* fetched = account.Find<PlayerAccount>();
    return fetched && fetched->IsFetched() ? account : scope;
}

LocalPlayerInfo GetMatchPlayer(Scope& player) {
    if (!player.Find<PlayerAccount>()) return {.CardList = GetDefaultCards(player.Need<Configurator>())};

    const UserInfo profile = player.Need<PlayerProfile>().User().value_or(UserInfo());
    const auto& level = player.Need<AccountLevel>().LevelInfo();
    const auto& cards = player.Need<GamePaymentManager>().CardList();
    LocalPlayerInfo info = {
        .PlayerId = profile.PlayerId,
        .Level = level ? level->Level : 0,
        .HeadIconIndex = profile.IconIndex,
        .Name = profile.Name,
        .CardList = {cards.begin(), cards.end()},
        .heroId = player.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID),
        .highestDifficulty = player.Need<DifficultyManager>().GetCurrentMaxDifficulty(),
    };
    for (const UserCardItemData& card : player.Need<UserCardManager>().GetDailyCardPool())
        info.dailyCardPool.push_back(card.ItemId);
    return info;
}

void AddDailyCardPool(Scope& player, MatchSetup& roomMatch) {
    const auto own = std::ranges::find(roomMatch.players, roomMatch.localPlayerId, &LocalPlayerInfo::PlayerId);
    if (own != roomMatch.players.end()) own->dailyCardPool = GetMatchPlayer(player).dailyCardPool;
}

Task<> SetMatchPlayer(Scope& player) {
    auto& loading = player.Need<LoadingManager>();
    LocalPlayerInfo info = GetMatchPlayer(player);
    auto* endless = player.Find<EndlessDataManager>();
    if (endless && loading.CurrentMapType() == GameMapType::EndlessMap) {
        co_await endless->Init();
        info.heroId = endless->EndlessLevelData()->HeroId;
        loading.EndlessBuffs = BoughtBuffs(*endless->EndlessLevelData());
    }
    loading.SetDefaultPlayer(std::move(info));
}
