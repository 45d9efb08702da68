#include <algorithm>
#include <cmath>

#include "server/backend/backend_routes.h"
#include "server/backend/match_score.h"
#include "server/backend/ranks.h"
#include "server/backend/tasks.h"
#include "server/store/stored_json.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"

namespace {

constexpr int64_t FreshSeconds = 600;        // The longest time allowed between a record's TimeStamp and now.
constexpr int LevelsOfADifficulty = 10'000;  // UserHistory::Difficulty is difficulty * 10'000 + level.
constexpr size_t KeptHistories = 20, MostEntries = 10'000;
constexpr size_t LongestDetails = 8 * 1024;  // In bytes of JSON.
constexpr int MostKills = 500'000;           // In one match. A hard one has some thousands.
constexpr int MostKillsOfARun = 10'000'000;  // Counted in one endless run, which can go on for months.

// Unseals a match's record and checks its values. The seal proves little, because every copy of the game has its key.
template <typename Message>
Message Open(Player& player, const GameEndQuery& sent) {
    Message record;
    try {
        record = UnpackMessage<Message>(OpenSealed(sent));
    } catch (const SealError& error) {
        throw Refusal(error.kind, error.what());
    } catch (const MessagePackError& error) {
        throw Refusal(ErrorKind::BAD_MESSAGE_FORMAT, error.what());
    }
    if (record.TimeStamp < player.now - FreshSeconds || record.TimeStamp > player.now + FreshSeconds)
        throw Refusal(ErrorKind::MESSAGE_INVALID, "the record was not sealed just now");
    const bool isSound = record.KillCount >= 0 && std::isfinite(record.GameTime) && record.GameTime >= 0 &&
                         std::isfinite(record.GameRealTime) && record.GameRealTime >= 0 &&
                         record.AchievementRecords.size() <= MostEntries && record.TaskRecords.size() <= MostEntries;
    if (!isSound) throw Refusal(ErrorKind::WRONG_GAME_SCORE, "the record holds what no match gives");
    if (!IsUtf8(record.DynamicInfo)) throw Refusal(ErrorKind::BAD_MESSAGE_FORMAT, "the text is not UTF-8");
    record.KillCount = std::min(record.KillCount, MostKillsOfARun);
    player.Today(record.TimeZoneOffset);
    return record;
}

void CheckMatch(const Player& player, const GameEndMessage& match) {
    if (!player.tables.Get<MapConfig>().At(match.MapId))
        throw Refusal(ErrorKind::NO_MAP_CONFIG, "there is no such map");
    if (!HasDifficultyLevel(player.tables, match.Difficulty, match.DifficultyLevel) ||
        match.DifficultyLevel >= LevelsOfADifficulty)
        throw Refusal(ErrorKind::NO_DIFFICULTY_CONFIG, "there is no such difficulty");
    const auto isCount = [](const auto& list, auto value) {
        return list.size() <= MostEntries && std::ranges::all_of(list, [&](const auto& entry) {
                   return std::isfinite(float(entry.*value)) && entry.*value >= 0;
               });
    };
    const bool isSound = match.MapType >= GameMapType::FreeMap && match.MapType < GameMapType::EndlessMap &&
                         match.KillCount <= MostKills && match.ExplorePoint >= 0 && match.MapUnlockRatio >= 0 &&
                         match.MapUnlockRatio <= 1 && isCount(match.BuildingList, &GameEndBuildingInfo::Count) &&
                         isCount(match.ResourceScoreList, &GameEndResourceScore::Score) &&
                         isCount(match.ExpScoreList, &GameEndExpScore::Exp);
    if (!isSound) throw Refusal(ErrorKind::WRONG_GAME_SCORE, "the record holds what no match gives");
}

// Pays a match once. A repeated request gets the first reply again, with the present progress.
template <typename Message, typename Settle>
OnGameEndReply PayOnce(Player& player, bool endless, const Message& record, Settle settle) {
    Transaction& db = player.call.db;
    const auto known =
        db.One<std::string>("SELECT reply FROM results WHERE player = ? AND endless = ? AND started_at = ?",
                            player.call.player, endless, record.GameStartTime);
    if (known) {
        auto reply = FromStoredJson<OnGameEndReply>(*known);
        reply.AchievementChange = player.state.achievements;
        reply.TaskChange = player.state.task;
        return reply;
    }
    if (player.call.site.quotas.results.Take(std::to_string(player.call.player), player.now) > 0)
        throw Refusal(ErrorKind::NOT_READY_FOR_CLAIM, "too many results at once");

    const std::vector<UserAchievement> before = player.state.achievements;
    for (const AchievementRecord& achieved : record.AchievementRecords)
        AdvanceAchievement(player, achieved.Key, achieved.Target.value_or(""), achieved.Count);
    for (const TaskRecord& task : record.TaskRecords) AdvanceTask(player, task.Key, task.Count);
    OnGameEndReply reply = settle(player, record);
    db.Run("INSERT INTO results (player, endless, started_at, reply) VALUES (?, ?, ?, ?)", player.call.player, endless,
           record.GameStartTime, WriteJson(reply));
    for (const UserAchievement& achievement : player.state.achievements) {
        const auto old = std::ranges::find_if(before, [&](const UserAchievement& other) {
            return other.ConfigId == achievement.ConfigId && other.Target == achievement.Target;
        });
        if (old == before.end() || old->Progress != achievement.Progress)
            reply.AchievementChange.push_back(achievement);
    }
    reply.TaskChange = player.state.task;
    return reply;
}

// Adds a match to the player's histories. Drops its DynamicInfo if that is too long.
void Note(Player& player, UserHistory history) {
    if (WriteJson(history.DynamicInfo).size() > LongestDetails) history.DynamicInfo.clear();
    std::vector<UserHistory>& histories =
        player.state.info.Histories ? *player.state.info.Histories : player.state.info.Histories.emplace();
    history.Id = Guid::NewGuid();
    history.PlayerId = player.call.player;
    history.Timestamp = player.now;
    histories.insert(histories.begin(), std::move(history));
    if (histories.size() > KeptHistories) histories.resize(KeptHistories);
}

void Give(Player& player, GeneralReward& reward, int item, int count) {
    if (count <= 0) return;
    player.assets.Grant(item, count);
    reward.ItemList.push_back(item);
    reward.CountList.push_back(count);
}

// Returns -1 if there are no boxes.
int ChooseBox(Player& player, int explorePoint) {
    const Parameters& parameters = player.tables.GetParameters();
    const std::vector<int>& boxes = parameters.EXPLORE_EVENT_QUALITY_BOX_LIST;
    const ExploreBoxConfig* explored = GetExploreBoxConfigByCount(player.tables, explorePoint);
    size_t quality = 0;
    for (int step = 0; explored && step < explored->convert_time; ++step)
        quality += player.random.Float(0, 1) < parameters.BOX_UPGRADE_RATE;
    return boxes.empty() ? -1 : boxes[std::min(quality, boxes.size() - 1)];
}

// Gives the player a box for his win and takes a ticket, or gives him coins instead.
void GiveBox(Player& player, const GameEndMessage& match, GeneralReward& reward) {
    const Parameters& parameters = player.tables.GetParameters();
    UserAssets& assets = player.state.assets;
    const bool isFirstWin = player.state.wins == 1;
    const int box = isFirstWin ? parameters.FIRST_GAME_TREASURE_BOX_ID : ChooseBox(player, match.ExplorePoint);
    const bool isPaid = isFirstWin || assets.TicketCount > 0;
    if (box < 0 || !isPaid || !player.assets.GrantBoxIntoSlot(box, match.ExplorePoint))
        return Give(player, reward, int(MoneyType::Coin), parameters.MISSED_BOX_COIN);
    reward.ItemList.push_back(box);
    reward.CountList.push_back(1);
    if (assets.TicketCount == 0) return;
    if (assets.TicketCount >= parameters.MAX_TICKET_COUNT) assets.TicketTimestamp = player.now;
    --assets.TicketCount;
}

// Counts a win at the highest open level of its difficulty. True if the next level opens.
bool WinStar(Player& player, const GameEndMessage& match) {
    const UserAssets& assets = player.state.assets;
    const size_t difficulty = size_t(match.Difficulty);
    const bool counts = match.MapType == GameMapType::FreeMap || match.MapType == GameMapType::OnlineMap;
    if (!match.Win || !counts || difficulty >= assets.DifficultyLevels.size()) return false;
    const int level = assets.DifficultyLevels[difficulty];
    if (match.DifficultyLevel != level) return false;
    const int stars = assets.DifficultyStars[difficulty] + 1;
    const bool rises = HasDifficultyLevel(player.tables, match.Difficulty, level + 1) &&
                       stars >= GetNeedStars(player.tables, match.Difficulty, level);
    player.assets.ChangeDifficulty(match.Difficulty, level + rises, rises ? 0 : stars);
    return rises;
}

// A story map opens after the player has received the reward of a map that leads to it. Map 0 is always open.
bool IsStoryMapOpen(const Player& player, int storyMap) {
    const auto leadsThere = [&](int paid) {
        const auto* map = player.tables.Get<StoryMapConfig>().At(paid);
        return map && std::ranges::count(map->next_list, storyMap);
    };
    return storyMap == 0 || std::ranges::any_of(player.state.storyMaps, leadsThere);
}

std::optional<GeneralReward> PayStoryMap(Player& player, int typedMapId) {
    const auto* map = player.tables.Get<StoryMapConfig>().At(typedMapId);
    const bool isPaid = std::ranges::count(player.state.storyMaps, typedMapId);
    if (!map || isPaid || !IsStoryMapOpen(player, typedMapId)) return std::nullopt;
    player.state.storyMaps.push_back(typedMapId);
    player.assets.Grant(map->item_list, map->item_count_list);
    return GeneralReward{map->item_list, map->item_count_list};
}

// Limits the match to the difficulties that the player has unlocked. A shared match gets its room's difficulty instead.
GameEndMessage AtOpenDifficulty(const Player& player, GameEndMessage match) {
    const SharedMatch* shared = player.FindSharedMatch(match.GameStartTime);
    if (shared && match.MapType == GameMapType::OnlineMap) {
        if (shared->difficulty) match.DifficultyLevel = shared->difficultyLevel;
        match.Difficulty = shared->difficulty.value_or(match.Difficulty);
        return match;
    }
    const std::vector<int>& levels = player.state.assets.DifficultyLevels;
    if (size_t(match.Difficulty) >= levels.size()) {
        match.Difficulty = int(levels.size()) - 1;
        match.DifficultyLevel = levels.back();
    }
    match.DifficultyLevel = std::min(match.DifficultyLevel, levels[size_t(match.Difficulty)]);
    return match;
}

OnGameEndReply SettleMatch(Player& player, const GameEndMessage& match, const std::vector<int64_t>& team) {
    const GameEndMessage scored = AtOpenDifficulty(player, match);
    OnGameEndReply reply;
    reply.Scores = ScoreMatch(player.tables, scored, player.call.player);
    reply.ScoreTotal = TotalScore(reply.Scores);
    reply.PlayerScoreList = ComparePlayers(player.tables, scored, team);
    player.state.wins += match.Win;

    GeneralReward reward;
    for (const MatchRewardConfig& rule : player.tables.Get<MatchRewardConfig>()) {
        if (rule.win == match.Win)
            Give(player, reward, rule.item,
                 std::min(rule.most, rule.base + reply.ScoreTotal / std::max(1, rule.score)));
    }
    player.assets.Grant(int(MoneyType::BattlePassExp), PassExperience(player.tables, reply.Scores, false));
    if (match.Win && match.MapType == GameMapType::StoryMap) {
        if (const auto story = PayStoryMap(player, match.TypedMapId)) {
            reward.ItemList.insert(reward.ItemList.end(), story->ItemList.begin(), story->ItemList.end());
            reward.CountList.insert(reward.CountList.end(), story->CountList.begin(), story->CountList.end());
        }
    }
    if (match.Win && (match.MapType != GameMapType::StoryMap || player.state.wins == 1)) GiveBox(player, match, reward);
    reply.DifficultyLevelChange = WinStar(player, match);
    reply.GeneralReward = std::move(reward);

    EnterScore(player.call.db, CurrentRankPeriod(player.now),
               {player.call.player, GetDivisionByScore(player.tables, player.state.divisionScore).division,
                reply.ScoreTotal, match.Win, player.now},
               player.tables.Get<DivisionRankLine>().Rows().size());
    Note(player, {.GameTime = match.GameTime,
                  .GameStartTime = match.GameStartTime,
                  .MapType = int(match.MapType),
                  .TypedMapId = match.TypedMapId,
                  .MapId = match.MapId,
                  .Win = match.Win,
                  .KillCount = match.KillCount,
                  .MapUnlockRatio = match.MapUnlockRatio,
                  .Exp = ExperienceIn(match, player.call.player),
                  .Score = reply.ScoreTotal,
                  .Difficulty = scored.Difficulty * LevelsOfADifficulty + scored.DifficultyLevel,
                  .DynamicInfo = match.DynamicInfo});
    return reply;
}

OnGameEndReply SettleEndlessRun(Player& player, const EndlessGameEndMessage& run) {
    OnGameEndReply reply;
    reply.Scores = ScoreEndlessRun(player.tables, run);
    reply.ScoreTotal = TotalScore(reply.Scores);
    if (const EndlessRewardConfig* row = GetEndlessRewardConfigByScore(player.tables, run.KillCount)) {
        player.assets.Grant(row->item_list, row->count_list);
        reply.GeneralReward = {row->item_list, row->count_list};
    }
    player.assets.Grant(int(MoneyType::BattlePassExp), PassExperience(player.tables, reply.Scores, true));
    EnterEndlessScore(player.call.db, CurrentRankPeriod(player.now),
                      {.player = player.call.player, .score = run.KillCount, .at = player.now});
    Note(player, {.GameTime = run.GameTime,
                  .GameStartTime = run.GameStartTime,
                  .MapType = int(GameMapType::EndlessMap),
                  .KillCount = run.KillCount,
                  .Score = reply.ScoreTotal,
                  .DynamicInfo = run.DynamicInfo});
    return reply;
}

// Whether the player last entered this match from another device. False after a day.
bool IsPlayedElsewhere(const Player& player, int64_t start) {
    const SharedMatch* match = player.FindSharedMatch(start);
    return match && match->device != player.call.CallersDevice() && player.now - match->enteredAt < SecondsInADay;
}

OnStoreMapReward ClaimStoryMap(Player& player, const StoryMapQuery& which) {
    const int map = which.storyMapId.value_or(-1);
    if (!player.tables.Get<StoryMapConfig>().At(map))
        throw Refusal(ErrorKind::NO_STORY_MAP_CONFIG, "there is no such map");
    if (std::ranges::count(player.state.storyMaps, map))
        throw Refusal(ErrorKind::REWARD_CLAIMED, "it is claimed already");
    std::optional<GeneralReward> reward = PayStoryMap(player, map);
    if (!reward) throw Refusal(ErrorKind::NOT_READY_FOR_CLAIM, "no map that leads there was paid");
    return {std::move(reward)};
}

// Takes the price of a new map, and returns the coins left. After the end of the price list, its last price applies.
int RerollFreeMap(Player& player, const ReRollFreeMapQuery& asked) {
    const std::vector<int>& prices = player.tables.GetParameters().GAME_MAP_REROLL_COST;
    const int times = asked.times.value_or(-1);
    if (times < 0) throw Refusal(ErrorKind::ARG_OUT_OF_RANGE, "times");
    if (!prices.empty()) player.assets.Pay(PayType::Coin, prices[std::min(size_t(times), prices.size() - 1)]);
    return player.state.assets.CoinCount;
}

}  // namespace

void AddMatchResultRoutes(BackendRoutes& backend) {
    backend.Add(GameApi::OnGameEnd, [lastTeamOf = backend.lastTeamOf](Player& player, const GameEndQuery& sent) {
        const auto match = Open<GameEndMessage>(player, sent);
        CheckMatch(player, match);
        const bool isShared = match.MapType == GameMapType::OnlineMap;
        std::vector<int64_t> team;  // Looked up by player, because `match.RoomId` is always 0.
        if (isShared) team = lastTeamOf(player.call.player);
        if (team.empty()) team = {player.call.player};
        return PayOnce(player, false, match, [&](Player&, const auto&) {
            // The player went on with the match on another device. This defeat must not count.
            if (isShared && !match.Win && IsPlayedElsewhere(player, match.GameStartTime))
                throw Refusal(ErrorKind::ROOM_IN_GAMING, "another device went on with this match");
            return SettleMatch(player, match, team);
        });
    });
    backend.Add(GameApi::OnEndlessGameEnd, [](Player& player, const GameEndQuery& sent) {
        return PayOnce(player, true, Open<EndlessGameEndMessage>(player, sent), SettleEndlessRun);
    });
    backend.Add(GameApi::ClaimStoryMapRewardWithoutScore, ClaimStoryMap);
    backend.Add(GameApi::GetUserStoryMapPlayedInfo, [](Player& player) { return player.state.storyMaps; });
    backend.Add(GameApi::ReRollFreeMap, RerollFreeMap);
}
