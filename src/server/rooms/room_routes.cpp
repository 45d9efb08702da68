#include "server/rooms/room_routes.h"

#include <algorithm>

#include "engine/net/udp_socket.h"
#include "online/backend/match_rules.h"
#include "online/backend/test_client.h"
#include "server/backend/ranks.h"
#include "server/calls/secrets.h"
#include "server/rooms/battle_results.h"
#include "sim/data/lookups/difficulty_lookups.h"

namespace {

int ChosenHero(const Player& player) {
    const int hero = player.RemoteInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID);
    return std::ranges::count(player.state.assets.Heroes, hero) ? hero : 0;
}

PlayerInfo Describe(const Player& player) { return {.PlayerId = player.call.player, .HeroId = ChosenHero(player)}; }

// A digest, because callers can send a long header. Empty for other clients, which send no rules.
std::string RulesOf(const PlayerCall& call) {
    const std::string_view rules = call.request.headers[MatchRulesHeader];
    return rules.empty() ? "" : DigestOfSecret(rules);
}

// The player as the other members see him now. If he is not ranked, his division is -1.
MatchedPlayerInfo DescribeForMatch(PlayerCall& call, const Configurator& tables, int64_t player) {
    PlayerState state = Player::Find(call.db, player).value();
    const bool isRanked = FindRank(call.db, CurrentRankPeriod(call.now), player).has_value();
    return {.PlayerId = player,
            .DivisionRank = isRanked ? GetDivisionByScore(tables, state.divisionScore).division : -1,
            .Level = state.assets.Level,
            .HeadIconIndex = state.info.IconIndex,
            .Name = std::move(state.info.Name),
            .CardList = std::move(state.assets.UserCards)};
}

// Saves the results of battles in the database. Only a later call removes them from `rooms`, because this one may still
// fail.
void BookBattles(PlayerCall& call, Rooms& rooms) {
    for (const BattlePlace& place : rooms.UnbookedPlaces()) {
        if (!BookPlace(call.db, place, call.now)) rooms.Booked(place);
    }
}

template <typename Value>
Value Needed(const std::optional<Value>& argument) {
    if (!argument) throw Refusal::Invalid("an argument is missing");
    return *argument;
}

// Fills in the room server's address: the host that the caller has reached, and `port`.
RoomInfo ForCaller(const PlayerCall& call, RoomInfo room, int port) {
    room.TurnUrl = UdpAddress{call.request.reachedHost, uint16_t(port)}.ToString();
    return room;
}

// Refuses a difficulty or level that the owner has not unlocked.
RoomInfo ChangeDifficulty(const Player& owner, Rooms& rooms, std::optional<int> difficulty, std::optional<int> level) {
    const RoomInfo room = rooms.Find(owner.call.player);
    const std::vector<int>& levels = owner.state.assets.DifficultyLevels;
    const int newDifficulty = difficulty.value_or(room.Difficulty);
    if (newDifficulty < 0 || size_t(newDifficulty) >= levels.size())
        throw Refusal(ErrorKind::NO_DIFFICULTY_CONFIG, "he has not opened this difficulty");
    const int highest = levels[size_t(newDifficulty)];
    const int newLevel = level.value_or(std::min(room.DifficultyLevel, highest));
    if (newLevel > highest || !HasDifficultyLevel(owner.tables, newDifficulty, newLevel))
        throw Refusal(ErrorKind::NO_DIFFICULTY_CONFIG, "he has not opened this level");
    return rooms.ChangeDifficulty(owner.call.player, newDifficulty, newLevel);
}

// Removes banned members from the caller's room or match. Refusing their calls would not stop a modified game.
void ExpelTheBanned(PlayerCall& call, Rooms& rooms) {
    for (const PlayerInfo& member : rooms.Find(call.player).PlayerList) {
        if (call.db.Any("SELECT 1 FROM accounts WHERE player = ? AND banned_until > ?", member.PlayerId, call.now))
            rooms.Expel(member.PlayerId);
    }
}

void AddLobbyRoutes(BackendRoutes& backend, Rooms& rooms, int port) {
    backend.Add(GameMatchApi::CreateRoom, [&rooms](Player& player, const CreateRoomQuery& wanted) {
        const int64_t room = rooms.Create(Describe(player), wanted.findable.value_or(false), RulesOf(player.call),
                                          player.call.CallersGame());
        BookBattles(player.call, rooms);
        return room;
    });
    backend.Add(GameMatchApi::JoinRoomById, [&rooms, port](Player& player, const RoomQuery& which) {
        RoomInfo room =
            rooms.Join(Describe(player), Needed(which.roomId), RulesOf(player.call), player.call.CallersGame());
        BookBattles(player.call, rooms);
        return ForCaller(player.call, std::move(room), port);
    });
    backend.Add(GameMatchApi::ChangePlayerHero, [&rooms](Player& player, const ChangePlayerHeroQuery& change) {
        const int hero = Needed(change.heroId);
        if (!std::ranges::count(player.state.assets.Heroes, hero))
            throw Refusal(ErrorKind::INVALID_ARGUMENT, "he does not have this hero");
        rooms.ChangeHero(player.call.player, Needed(change.roomId), hero);
        return true;
    });

    Routes& routes = backend.routes;
    const Configurator& tables = backend.tables;
    routes.SignedIn(GameMatchApi::FetchOpeningRoomCount,
                    [&rooms](PlayerCall& call) { return rooms.CountOpenFor(call.player, RulesOf(call)); });
    routes.SignedIn(GameMatchApi::MatchOpeningRoom, [&rooms, port](PlayerCall& call) {
        return ForCaller(call, rooms.FindOpenFor(call.player, RulesOf(call)), port);
    });
    routes.SignedIn(GameMatchApi::CheckRoomInfo, [&rooms, port](PlayerCall& call, const RoomQuery& which) {
        return ForCaller(call, rooms.Find(call.player, Needed(which.roomId), RulesOf(call), call.CallersGame()), port);
    });
    backend.Add(GameMatchApi::ChangeGameDifficulty,
                [&rooms, port](const Player& owner, const ChangeGameDifficultyQuery& change) {
                    const auto& [difficulty, level] = change;
                    return ForCaller(owner.call, ChangeDifficulty(owner, rooms, difficulty, level), port);
                });
    backend.Add(GameMatchApi::ChangeRoomInfo, [&rooms](const Player& owner, const MasterSetRoomInfo& change) {
        ChangeDifficulty(owner, rooms, change.Difficulty, {});
        return true;
    });
    routes.SignedIn(GameMatchApi::StartRoomGame, [&rooms, &tables](PlayerCall& call) {
        rooms.Start(call.player, [&](int64_t player) { return DescribeForMatch(call, tables, player); });
        return true;
    });
}

void AddMatchmakingRoutes(BackendRoutes& backend, Rooms& rooms, int port) {
    backend.Add(GameMatchApi::Match, [&rooms](Player& player) {
        rooms.Wait(Describe(player), RulesOf(player.call), player.call.CallersGame());
        BookBattles(player.call, rooms);
        return true;
    });
    backend.routes.SignedIn(GameMatchApi::CheckMatched, [&rooms, &tables = backend.tables, port](PlayerCall& call) {
        const auto describe = [&](int64_t player) { return DescribeForMatch(call, tables, player); };
        CheckMatchedResult result = rooms.CheckMatched(call.player, call.CallersGame(), describe);
        if (result.RoomInfo) result.RoomInfo = ForCaller(call, std::move(*result.RoomInfo), port);
        return result;
    });
    backend.routes.SignedIn(GameMatchApi::CancelMatch,
                            [&rooms](PlayerCall& call) { return rooms.StopWaiting(call.player, call.CallersGame()); });
}

void AddRunningMatchRoutes(BackendRoutes& backend, Rooms& rooms, int port) {
    Routes& routes = backend.routes;
    backend.Add(GameApi::MatchUser, [&rooms](Player& player, const std::vector<int64_t>& asked) {
        const int64_t id = player.call.player;
        MatchResult result{rooms.EnterMatch(id, player.call.CallersGame(), RulesOf(player.call))};
        const RoomInfo room = rooms.Find(id);
        player.EnterSharedMatch(
            {StartOf(room), player.now, player.call.CallersDevice(), room.Difficulty, room.DifficultyLevel});
        std::erase_if(result.PlayerList,
                      [&](const auto& member) { return !std::ranges::count(asked, member.PlayerId); });
        return result;
    });
    routes.SignedIn(GameMatchApi::HeartBeat, [&rooms](PlayerCall& call, const RoomQuery& which) {
        ExpelTheBanned(call, rooms);
        return rooms.PlaysOn(call.player, Needed(which.roomId), call.CallersGame());
    });
    routes.SignedIn(GameMatchApi::CheckGamingRoomExist, [&rooms, port](PlayerCall& call, const RoomQuery&) {
        return ForCaller(call, rooms.FindToRejoin(call.player), port);
    });
    routes.SignedIn(GameMatchApi::ExitRoomById, [&rooms](PlayerCall& call, const RoomQuery& which) {
        const bool isOut = rooms.Exit(call.player, Needed(which.roomId));
        BookBattles(call, rooms);
        return isOut;
    });
    routes.SignedIn(GameMatchApi::ReportPlayerLostBattleConnection,
                    [&rooms](PlayerCall& call, const LostPlayerQuery& lost) {
                        rooms.ReportLost(call.player, Needed(lost.playerId));
                        BookBattles(call, rooms);
                        return true;
                    });
    routes.SignedIn(GameMatchApi::GetUserBattleInfo, [&rooms](PlayerCall& call) {
        BookBattles(call, rooms);
        return ReadBattleInfo(call.db, call.player);
    });
}

}  // namespace

void AddRoomRoutes(BackendRoutes& backend, Rooms& rooms, int port) {
    AddLobbyRoutes(backend, rooms, port);
    AddMatchmakingRoutes(backend, rooms, port);
    AddRunningMatchRoutes(backend, rooms, port);
}

void AddRoomTestRoutes(Routes& routes, Rooms& rooms, int port) {
    routes.SignedIn(TestApi::CacheGetTest,
                    [&rooms, port](PlayerCall& call) { return ForCaller(call, rooms.Find(call.player), port); });
}
