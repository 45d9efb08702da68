#include "meta/start/start_analytics.h"

#include <string>
#include <vector>

#include "engine/files/preferences.h"
#include "engine/time/wall_clock.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/players/player_profile.h"
#include "online/services/native_adapter.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

struct CharacterInfo {
    std::string user_name;
    int user_level = 0;
    RECORD(CharacterInfo, user_name, user_level)
};

struct OwnedCard {
    int card_id = 0, card_level = 0, card_exp = 0;
    RECORD(OwnedCard, card_id, card_level, card_exp)
};

const std::string& AppVersion(Scope& app) { return app.Get<CommonAgent>().currentBundleVersion().version; }

}  // namespace

void DescribeDevice(Scope& app) {
    constexpr std::string_view FirstOpenKey = "FIRST_OPEN";
    struct FirstActive {
        bool first_active = false;
        RECORD(FirstActive, first_active)
    };

    auto& analytics = app.Need<Analytics>();
    auto& preferences = app.Need<Preferences>();
    const bool isFirstStart = preferences.GetInt(FirstOpenKey, 1) == 1;
    preferences.SetInt(FirstOpenKey, 0);
    analytics.TrackApp(isFirstStart);
    analytics.Track("app_on_active", FirstActive{isFirstStart});

    const std::string device = app.Get<NativeAdapter>().GetUniqueId();
    analytics.SetUserProperty("#distinct_id", device);
    analytics.SetUserPropertyOnce("unique_id", device);
    analytics.SetUserPropertyOnce("channel_name", std::string("n8_ekuy_igqdgni"));
    analytics.SetUserPropertyOnce("version_name", AppVersion(app));
}

void DescribePlayer(Scope& app) {
    Scope& account = app.Need<AccountStateManager>().AccountScope();
    const auto& assets = account.Need<GamePaymentManager>();
    const auto& items = account.Need<Configurator>().Get<ItemConfig>();
    const UserInfo profile = account.Need<PlayerProfile>().User().value_or(UserInfo());
    const int level = account.Need<AccountLevel>().LevelInfo().value_or(UserLevelInfoReply()).Level;

    std::vector<OwnedCard> cards;
    float levels = 0, qualities = 0;
    for (const UserCardItemData& card : assets.CardList()) {
        cards.push_back({card.ItemId, card.Level, card.Exp});
        const ItemConfig* item = items.At(card.ItemId);
        levels += float(card.Level);
        qualities += item ? float(item->quality) : 0;
    }
    const auto average = [&](float sum) { return cards.empty() ? 0 : sum / float(cards.size()); };

    auto& analytics = account.Need<Analytics>();
    analytics.SetUserProperty("character_info", CharacterInfo{profile.Name, level});
    analytics.SetUserProperty("user_heroes", assets.HeroList());
    analytics.SetUserProperty("user_cards", cards);

    analytics.SetSuperProperty("version_code", 0);
    analytics.SetSuperProperty("version_name", AppVersion(app));
    analytics.SetSuperProperty("channel_name", std::string("b_test_android"));
    analytics.SetSuperProperty("user_id", app.Need<AccountStateManager>().State.User.Id);
    analytics.SetSuperProperty("user_coin", assets.Coin());
    analytics.SetSuperProperty("user_diamond", assets.Diamond());
    analytics.SetSuperProperty("user_level", level);
    analytics.SetSuperProperty("user_hero_list", assets.HeroList());
    analytics.SetSuperProperty("user_card_level_avg", average(levels));
    analytics.SetSuperProperty("user_card_quality_avg", average(qualities));
    analytics.SetSuperProperty("utc_time", account.Need<WallClock>().UtcNow());
    analytics.SetSuperProperty("ab_test_oa", std::vector<int>());
}
