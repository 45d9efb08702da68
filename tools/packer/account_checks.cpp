#include "packer/account_checks.h"

#include <algorithm>
#include <functional>
#include <map>
#include <numeric>
#include <set>

#include "sim/data/guide_rules.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/rows/unit_rows.h"

namespace {

int Sum(const std::vector<int>& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0); }

template <typename Row, typename Column>
bool Rises(const std::vector<Row>& rows, Column column) {
    return std::ranges::adjacent_find(rows, std::ranges::greater_equal(), column) == rows.end();
}

class AccountChecks {
public:
    AccountChecks(const Configurator& tables, Problems& problems) : _tables(tables), _problems(problems) {}

    void CheckItems() const {
        for (const ItemConfig& item : Rows<ItemConfig>()) {
            Expect((item.type == ItemType::Currency) == (item.id <= int(MoneyType::BattlePassExp)), item, "type",
                   "items 0 to 3, and no others, are of type Currency");
            if (item.type == ItemType::TreasureBox)
                Expect(_tables.Get<TreasureBoxConfig>().At(item.id), item, "id",
                       "treasure_box_config.json has no row with this id");
            if (item.IsFightCard())
                Expect(GetCurrentFightCardConfig(_tables, item.detailed_key, 0), item, "detailed_key",
                       "fight_card_config.json has no rows for {}", item.detailed_key);
            if (item.type == ItemType::BuildingCard)
                Expect(GetBuildingCardConfig(_tables, item.id), item, "detailed_key",
                       "building_card_config.json has no row {}", item.detailed_key);
        }
    }

    void CheckCards() const {
        std::map<std::string, std::vector<const FightCardConfig*>> levelsOfCards;
        for (const FightCardConfig& card : Rows<FightCardConfig>()) levelsOfCards[card.key].push_back(&card);
        for (const auto& [key, levels] : levelsOfCards) {
            Expect(_tables.Get<SoldierGroupConfig>().Find(key) || _tables.Get<DefenceTowerConfig>().Find(key),
                   *levels[0], "key", "{} is no unit", key);
            for (size_t place = 0; place < levels.size(); ++place) {
                Expect(levels[place]->level == int(place), *levels[place], "level", "the levels of {} count from 0",
                       key);
                Expect(levels[place]->IsMaxLevel() == (place + 1 == levels.size()), *levels[place], "upgrade_need_exp",
                       "is -1 at the last level of {}, and only there", key);
            }
        }
        for (const BuildingCardConfig& card : Rows<BuildingCardConfig>()) {
            for (const std::string& building : card.building_list)
                Expect(_tables.Get<BuildingConfig>().Find(building), card, "building_list", "{} is no building",
                       building);
            for (const auto* ratios : {&card.pro_buff_list, &card.cap_buff_list, &card.res_mines_buff_list,
                                       &card.res_add_buff_list, &card.exp_buff_list, &card.buff_ratio_list})
                Expect(ratios->empty() || ratios->size() >= card.level_exp_list.size(), card, "..._buff_list",
                       "a ratio for each level is missing");
        }
    }

    void CheckHeroes() const {
        for (const HeroConfig& hero : Rows<HeroConfig>()) {
            Expect(hero.key.find('_') == std::string::npos, hero, "key", "a hero's key has no _");
            Expect(std::ranges::all_of(hero.card_list, [this](int id) { return ItemIs(id, &ItemConfig::IsFightCard); }),
                   hero, "card_list", "names cards of soldiers and towers");
            Expect(hero.unlock_min_count <= int(hero.card_list.size()), hero, "unlock_min_count",
                   "is more than he has cards");
            const auto isOwned = [this](int id) { return ItemIs(id, &ItemConfig::default_item); };
            Expect(!hero.default_hero || std::ranges::any_of(hero.card_list, isOwned), hero, "card_list",
                   "a player begins with this hero, and has none of his cards");
        }
    }

    // Checks the treasure boxes. None may be empty.
    void CheckBoxes() const {
        for (const TreasureBoxConfig& box : Rows<TreasureBoxConfig>()) {
            Expect(ItemIs(box.id, [](const ItemConfig& item) { return item.type == ItemType::TreasureBox; }), box, "id",
                   "no item of type TreasureBox has this id");
            Expect(box.coin_min <= box.coin_max && box.diamond_min <= box.diamond_max, box, "..._min",
                   "is more than the most");
            Expect(box.coin_min > 0 || box.diamond_min > 0 || box.card_count > 0, box, "card_count",
                   "the box may be empty");
            Expect(std::ranges::all_of(box.fixed_card_pool, [this](int id) { return ItemIs(id, &ItemConfig::IsCard); }),
                   box, "fixed_card_pool", "names cards");
            Expect(box.different_card_weight_list.empty() ||
                       int(box.different_card_weight_list.size()) == box.different_card_count,
                   box, "different_card_weight_list", "has a weight for each of the different cards");
            if (box.box_type == TreasureBoxType::FixedCardAndCount)
                Expect(box.fixed_card_pool.size() == box.fixed_card_count_list.size() &&
                           Sum(box.fixed_card_count_list) == box.card_count,
                       box, "fixed_card_count_list", "counts each card of the pool, {} in all", box.card_count);
            else
                CheckDraw(box);
        }
    }

    void CheckRewards() const {
        CheckRewardsOf<UserLevelConfig>(&UserLevelConfig::count_list);
        CheckRewardsOf<AttendanceRewardConfig>(&AttendanceRewardConfig::count_list);
        CheckRewardsOf<EndlessRewardConfig>(&EndlessRewardConfig::count_list);
        CheckRewardsOf<BattlePassConfig>(&BattlePassConfig::count_list);
        CheckRewardsOf<StoryMapConfig>(&StoryMapConfig::item_count_list);
        CheckRewardsOf<RankRewardConfig>(&RankRewardConfig::count_list);
        CheckRewardsOf<CommodityConfig>(&CommodityConfig::count_list);
    }

    void CheckLevels() const {
        int difficulty = 0;
        for (const UserLevelConfig& level : Rows<UserLevelConfig>()) {
            Expect(IsAtItsPlace(level, level.level), level, "level", "is the place of the row");
            if (level.unlock_difficulty < 0) continue;
            Expect(level.unlock_difficulty == ++difficulty && _tables.Get<DifficultyConfig>().At(difficulty), level,
                   "unlock_difficulty", "difficulties are unlocked one after the other");
        }
        for (const DifficultyConfig& row : Rows<DifficultyConfig>()) {
            const size_t levels = row.enemy_hp.size();
            Expect(IsAtItsPlace(row, row.level), row, "level", "is the place of the row");
            Expect(levels > 0 && row.enemy_attack.size() == levels && row.enemy_moving.size() == levels &&
                       row.score_mult.size() == levels && row.card_level.size() == levels &&
                       row.need_stars.size() == levels,
                   row, "enemy_hp", "and the other lists have an entry for each level");
            Expect(std::ranges::count(row.need_stars, 0) == 0, row, "need_stars", "counts wins from 1 on");
            const std::vector<std::string> maps = GetAchievementTargetListByKey(_tables, "map_clear");
            for (const std::string& map : row.map_list)
                Expect(std::ranges::count(maps, map), row, "map_list", "{} is no environment and no kind of land", map);
        }
        for (const AttendanceRewardConfig& day : Rows<AttendanceRewardConfig>())
            Expect(IsAtItsPlace(day, day.day_count), day, "day_count", "is the place of the row");
        for (const BattleDivisionConfig& division : Rows<BattleDivisionConfig>())
            Expect(IsAtItsPlace(division, division.division), division, "division", "is the place of the row");
        for (const DivisionConfig& division : Rows<DivisionConfig>()) {
            Expect(IsAtItsPlace(division, division.level), division, "level", "is the place of the row");
            Expect(!division.sub_divisions.empty() && division.sub_divisions[0] == division.count &&
                       std::ranges::is_sorted(division.sub_divisions),
                   division, "sub_divisions", "begins with count, and rises");
        }
        ExpectToRise(&DivisionConfig::count, "count");
        ExpectToRise(&EndlessRewardConfig::score, "score");
    }

    void CheckPasses() const {
        std::map<int, std::vector<BattlePassConfig>> passes;
        for (const BattlePassConfig& level : Rows<BattlePassConfig>()) {
            std::vector<BattlePassConfig>& pass = passes[level.pass_id];
            Expect(level.level == int(pass.size()), level, "level", "the levels of a pass count from 0");
            Expect(level.item_list.size() == 2, level, "item_list", "has a reward for each of the two tracks");
            pass.push_back(level);
        }
        for (const auto& [id, pass] : passes) {
            const BattlePassConfig& first =
                *std::ranges::find(Rows<BattlePassConfig>(), id, &BattlePassConfig::pass_id);
            Expect(pass.size() > 1, first, "level", "a pass has two levels at least");
            Expect(Rises(pass, &BattlePassConfig::exp), first, "exp", "should rise through the pass");
        }
        for (const BattleExpRulesConfig& rule : Rows<BattleExpRulesConfig>())
            Expect(_tables.Get<ScoreRuleConfig>().Find(rule.key), rule, "key", "no line of the score has this key");
    }

    void CheckAchievementsAndTasks() const {
        std::map<std::string, AchievementType> types;
        for (const AchievementConfig& row : Rows<AchievementConfig>()) {
            const std::vector<std::string> targets = GetAchievementTargetListByKey(_tables, row.key);
            Expect(!targets.empty(), row, "key", "nothing counts {}", row.key);
            Expect(row.target == "all" || std::ranges::count(targets, row.target), row, "target", "{} never counts {}",
                   row.key, row.target);
            Expect(types.emplace(row.key, row.type).first->second == row.type, row, "type",
                   "{} stands under another type, too", row.key);
            Expect(!row.progress_list.empty() && Rises(row.progress_list, std::identity()), row, "progress_list",
                   "should rise");
        }
        for (const BeginnerTaskConfig& task : Rows<BeginnerTaskConfig>())
            Expect(IsAtItsPlace(task, task.id), task, "id", "is the place of the row");
        for (const BeginnerTaskDayConfig& day : Rows<BeginnerTaskDayConfig>()) {
            Expect(IsAtItsPlace(day, day.day), day, "day", "is the place of the row");
            Expect(int(GetBeginnerTasksOfDay(_tables, day.day).size()) == day.task_count, day, "task_count",
                   "beginner_task_config.json has too few rows");
        }
    }

    void CheckStores() const {
        for (const CommodityConfig& commodity : Rows<CommodityConfig>()) {
            Expect(commodity.coin_price + commodity.diamond_price > 0, commodity, "coin_price",
                   "nothing is for nothing");
            Expect(commodity.coin + commodity.diamond > 0 || !commodity.item_list.empty(), commodity, "item_list",
                   "there is nothing in it");
            Expect(commodity.weight_list.size() == commodity.item_list.size(), commodity, "weight_list",
                   "has a weight for each item");
            if (commodity.key.starts_with("hero_pack")) CheckHeroPack(commodity);
        }
        const std::vector<DailyStoreConfig>& offers = Rows<DailyStoreConfig>();
        for (const DailyStoreConfig& offer : offers) {
            const auto cards = std::ranges::count_if(Rows<ItemConfig>(), [&](const ItemConfig& item) {
                return item.IsCard() && item.quality == offer.quality;
            });
            Expect(std::ranges::count(offers, offer.quality, &DailyStoreConfig::quality) <= cards, offer, "quality",
                   "there are fewer cards of it than offers");
        }
        if (!offers.empty())
            Expect(std::ranges::count(offers, 0, &DailyStoreConfig::price), offers[0], "price", "one offer is free");
    }

    // Each map must be a lesson. Otherwise, the player's saved town would open in its place.
    void CheckStory() const {
        const Table<StoryMapConfig>& story = _tables.Get<StoryMapConfig>();
        std::set<int> reached = {0};
        for (const StoryMapConfig& map : story) {
            Expect(map.node_offset.size() == 2, map, "node_offset", "is a column and a row");
            const MapConfig* played = _tables.Get<MapConfig>().At(map.map_id);
            Expect(played && RulesOfGuide(played->guide).inLesson, map, "map_id", "is the map of a lesson");
            for (const int next : map.next_list) {
                Expect(next > map.id && story.At(next), map, "next_list", "{} is no later row", next);
                reached.insert(next);
            }
        }
        for (const StoryMapConfig& map : story) Expect(reached.contains(map.id), map, "id", "nothing leads here");
    }

    void CheckEndless() const {
        for (const EndlessConfig& level : Rows<EndlessConfig>()) {
            const auto isEndless = [this](int id) {
                const MapConfig* map = _tables.Get<MapConfig>().At(id);
                return map && map->endless;
            };
            Expect(!level.map_list.empty() && std::ranges::all_of(level.map_list, isEndless), level, "map_list",
                   "names endless maps");
        }
        for (const EndlessRewardConfig& reward : Rows<EndlessRewardConfig>())
            Expect(reward.treasure_box_id == -1 || _tables.Get<TreasureBoxConfig>().At(reward.treasure_box_id), reward,
                   "treasure_box_id", "is no treasure box");
    }

private:
    template <typename Row>
    const std::vector<Row>& Rows() const {
        return _tables.Get<Row>().Rows();
    }

    template <typename Row>
    bool IsAtItsPlace(const Row& row, int number) const {
        return _tables.Get<Row>().PlaceOf(row) == size_t(number);
    }

    template <typename Test>
    bool ItemIs(int id, Test test) const {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(id);
        return item && std::invoke(test, *item);
    }

    template <typename Row, typename... Arguments>
    void Expect(bool holds, const Row& row, std::string_view column, fmt::format_string<Arguments...> problem,
                Arguments&&... arguments) const {
        if (holds) return;
        std::string name = fmt::format("row {}", _tables.Get<Row>().PlaceOf(row));
        if constexpr (requires { row.id; }) name = fmt::format("row {}", row.id);
        if constexpr (requires { row.Key(); }) name = row.Key();
        _problems.Add(fmt::format("{}.json", Row::Table), name, column, problem, std::forward<Arguments>(arguments)...);
    }

    template <typename Row>
    void ExpectToRise(int Row::*column, const char* name) const {
        if (!Rows<Row>().empty()) Expect(Rises(Rows<Row>(), column), Rows<Row>()[0], name, "should rise");
    }

    template <typename Row>
    void CheckRewardsOf(std::vector<int> Row::*counts) const {
        for (const Row& row : Rows<Row>())
            Expect(std::ranges::count(row.*counts, 0) == 0, row, "count_list", "a reward of 0 is none");
    }

    // Checks that there are as many different cards as the box promises.
    void CheckDraw(const TreasureBoxConfig& box) const {
        const bool isFixedPool = box.box_type == TreasureBoxType::FixedCardPool;
        const auto candidates = std::ranges::count_if(Rows<ItemConfig>(), [&](const ItemConfig& item) {
            if (isFixedPool) return std::ranges::count(box.fixed_card_pool, item.id) > 0;
            const bool isOfType = box.box_type == TreasureBoxType::FightCard      ? item.IsFightCard()
                                  : box.box_type == TreasureBoxType::BuildingCard ? item.type == ItemType::BuildingCard
                                                                                  : item.IsCard();
            return isOfType && size_t(item.quality) < box.weight_list.size() &&
                   box.weight_list[size_t(item.quality)] > 0;
        });
        Expect(box.different_card_count <= std::min<int64_t>(candidates, box.card_count) &&
                   (box.different_card_count > 0) == (box.card_count > 0),
               box, "different_card_count", "does not go with card_count, or with the {} cards that fit", candidates);
        Expect(Sum(box.guarantee_count_list) <= box.card_count, box, "guarantee_count_list", "is more than card_count");
    }

    void CheckHeroPack(const CommodityConfig& pack) const {
        Expect(_tables.Get<HeroConfig>().Find(pack.key.substr(pack.key.rfind('_') + 1)), pack, "key",
               "ends in the key of no hero");
        const TreasureBoxConfig* box =
            pack.item_list.empty() ? nullptr : _tables.Get<TreasureBoxConfig>().At(pack.item_list[0]);
        Expect(box && box->box_type == TreasureBoxType::FixedCardAndCount, pack, "item_list",
               "begins with a box of type FixedCardAndCount");
    }

    const Configurator& _tables;
    Problems& _problems;
};

void CheckAccountParameters(const Configurator& tables, const Parameters& parameters, Problems& problems) {
    const std::string file = fmt::format("{}.json", Parameters::Table);
    const std::vector<int>& boxes = parameters.EXPLORE_EVENT_QUALITY_BOX_LIST;
    for (size_t quality = 0; quality < boxes.size(); ++quality) {
        const ItemConfig* box = tables.Get<ItemConfig>().At(boxes[quality]);
        if (!box || box->type != ItemType::TreasureBox || size_t(box->quality) != quality)
            problems.Add(file, "", "EXPLORE_EVENT_QUALITY_BOX_LIST", "names a treasure box of each quality in turn");
    }
    const int first = parameters.FIRST_GAME_TREASURE_BOX_ID;
    const TreasureBoxConfig* firstBox = tables.Get<TreasureBoxConfig>().At(first);
    if (first != -1 && (!firstBox || firstBox->need_time < 1 || firstBox->need_time > 10))
        problems.Add(file, "", "FIRST_GAME_TREASURE_BOX_ID", "is a treasure box whose need_time is 1 to 10 seconds");
}

}  // namespace

void CheckAccount(const Configurator& tables, Problems& problems) {
    const AccountChecks checks(tables, problems);
    checks.CheckItems();
    checks.CheckCards();
    checks.CheckHeroes();
    checks.CheckBoxes();
    checks.CheckRewards();
    checks.CheckLevels();
    checks.CheckPasses();
    checks.CheckAchievementsAndTasks();
    checks.CheckStores();
    checks.CheckStory();
    checks.CheckEndless();
    for (const Parameters& parameters : tables.Get<Parameters>()) CheckAccountParameters(tables, parameters, problems);
}
