
#include "online/backend/game_end_records.h"
#include "online/backend/test_client.h"
#include "online/services/message_text.h"
#include "server/backend/backend_routes.h"
#include "server/backend/ranks.h"
#include "server/backend/sensitive_words.h"

namespace {

constexpr int MostFakePlayers = 10'000, BestFakeScore = 10'000;

// Changes `player` as if he had made the call. Null means the caller.
template <typename Change>
auto ChangePlayer(PlayerCall& call, const Configurator& tables, std::optional<int64_t> player, Change change) {
    call.player = player.value_or(call.player);
    Player changed(call, tables);
    auto reply = change(changed);
    changed.Save();
    return reply;
}

bool MakeFakePlayers(PlayerCall& call, const Configurator& tables, const FakeUserDataArg& range) {
    if (range.StartId < 1 || range.EndId < range.StartId || range.EndId - range.StartId >= MostFakePlayers)
        throw Refusal(ErrorKind::ARG_OUT_OF_RANGE, "there is no such range of players");
    for (call.player = range.StartId; call.player <= range.EndId; ++call.player) {
        call.db.Run("INSERT OR IGNORE INTO accounts (player, created_at) VALUES (?, ?)", call.player, call.now);
        if (!Player::Exists(call)) Player::Create(call, tables, {.Name = fmt::format("#{}", call.player)});
    }
    return true;
}

int EnterRandomScore(Player& player) {
    const int score = player.random.Int(1, BestFakeScore);
    const int division = GetDivisionByScore(player.tables, player.state.divisionScore).division;
    const MatchScore match{player.call.player, division, score, true, player.now};
    EnterScore(player.call.db, CurrentRankPeriod(player.now), match,
               player.tables.Get<DivisionRankLine>().Rows().size());
    EnterEndlessScore(player.call.db, CurrentRankPeriod(player.now), match);
    return score;
}

UserTreasureBox AddTreasureBox(Player& player, const AddTreasureBoxQuery& wanted) {
    const int item = wanted.itemId.value_or(-1);
    if (!player.tables.Get<TreasureBoxConfig>().At(item))
        throw Refusal(ErrorKind::NO_ITEM_CONFIG, "there is no such box");
    if (!player.assets.GrantBoxIntoSlot(item, wanted.starCount.value_or(-1))) player.assets.Grant(item, 1);
    return player.state.assets.UserTreasureBoxes.back();
}

std::string SealFakeMatch(const PlayerCall& call, const FakeGameEndQuery& fake) {
    auto match = ReadSent<GameEndMessage>(fake.content.value_or(""), PlainJson);
    if (match.TimeStamp == 0) match.TimeStamp = call.now;
    if (match.GameStartTime == 0) match.GameStartTime = call.now;
    return QueryString(Seal(PackMessage(match)));
}

}  // namespace

void AddTestRoutes(BackendRoutes& backend) {
    Routes& routes = backend.routes;
    const Configurator& tables = backend.tables;
    routes.SignedIn(TestApi::MakeFakeUserAssets, [&tables](PlayerCall& call) {
        return ChangePlayer(call, tables, {}, [](Player& player) {
            player.state.assets.CoinCount = player.state.assets.DiamondCount = 1'000'000;
            for (const ItemConfig& item : player.tables.Get<ItemConfig>()) {
                if (item.IsCard()) player.assets.Grant(item.id, 1000);
            }
            return true;
        });
    });
    routes.SignedIn(TestApi::CheckBinarySearch, [&tables](PlayerCall& call, const CheckBinarySearchQuery& asked) {
        return int(GetBattlePassSeason(tables, asked.timeInt ? *asked.timeInt : call.now).period);
    });
    routes.SignedIn(TestApi::FilterWords, [](PlayerCall& call, const FiltWordsArg& asked) {
        const std::string replaced = ReplaceSensitiveWords(call.site.content, asked.Text);
        return FiltWordsReply{replaced != asked.Text, replaced};
    });
    routes.SignedIn(TestApi::MakeFakeUserData, [&tables](PlayerCall& call, const FakeUserDataArg& range) {
        return MakeFakePlayers(call, tables, range);
    });
    routes.SignedIn(TestApi::MakeFakeGameEndMessage, SealFakeMatch);
    routes.SignedIn(TestApi::GetUserItems, [&tables](PlayerCall& call, const GetTestItemsQuery& whose) {
        return ChangePlayer(call, tables, whose.userID, [](Player& player) { return player.state.assets.UserItems; });
    });
    routes.SignedIn(TestApi::SetUserHeroes,
                    [&tables](PlayerCall& call, const TestPlayerQuery& whose, const std::vector<int>& heroes) {
                        return ChangePlayer(call, tables, whose.playerId, [&](Player& player) {
                            player.state.assets.Heroes = heroes;
                            return true;
                        });
                    });
    routes.SignedIn(TestApi::CreateRandomUserRank, [&tables](PlayerCall& call, const TestPlayerQuery& whose) {
        return ChangePlayer(call, tables, whose.playerId, EnterRandomScore);
    });
    routes.SignedIn(TestApi::AddTreasureBox, [&tables](PlayerCall& call, const AddTreasureBoxQuery& wanted) {
        return ChangePlayer(call, tables, wanted.playerId,
                            [&](Player& player) { return AddTreasureBox(player, wanted); });
    });
    routes.SignedIn(TestApi::MakeAttendanceData, [&tables](PlayerCall& call) {
        return ChangePlayer(call, tables, {}, [](Player& player) {
            player.state.attendance.LoginStatus = 0b111'1111;
            return std::string("7 days");
        });
    });
    routes.SignedIn(TestApi::MakeFakeRankData, [&tables](PlayerCall& call) {
        const std::vector<int64_t> players = call.db.All<int64_t>("SELECT player FROM players ORDER BY player");
        for (const int64_t player : players) ChangePlayer(call, tables, player, EnterRandomScore);
        return fmt::format("Ranked players: {}", players.size());
    });
}
