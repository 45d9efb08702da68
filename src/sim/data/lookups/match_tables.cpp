/*
 * Gives each player of a match a separate set of tables in which the effects of the player's cards
 * are already included. MatchTables first prepares the enemies, which are the same for all
 * players, and then calls TablesOfPlayer for each player. That copies the shared tables, applies
 * the fight cards together, then the building cards one by one, and finally sets the health of
 * buildings. Cards are looked up in the shared tables, so the changes to the copy do not affect
 * them.
 */
#include "sim/data/lookups/match_tables.h"

#include <fmt/ranges.h>

#include <map>

#include "sim/data/lookups/card_lookups.h"
#include "sim/data/lookups/card_stats.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/lookups/match_enemies.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/progress_rows.h"

namespace {

// The direction matters for negative values: with a ratio of 0.5, -15 becomes -7 here, but -8 with
// Down.
int Up(Fix ratio, int value) { return Mathd::CeilToInt(ratio * value); }
int Down(Fix ratio, int value) { return Mathd::FloorToInt(ratio * value); }

// A player's cards, by the key of their unit.
using FightCards = std::map<std::string, const FightCardConfig*, std::less<>>;

FightCards FightCardsOf(const Configurator& tables, const LocalPlayerInfo& player) {
    FightCards cards;
    for (const CardItemData& owned : player.CardList) {
        const ItemConfig* item = tables.Get<ItemConfig>().At(owned.ItemId);
        if (!item || !item->IsFightCard()) continue;
        // A level above the card's last row still gives that last row, so the card keeps its
        // effect.
        const FightCardConfig* card = GetCurrentFightCardConfig(tables, item->detailed_key, owned.Level);
        // If two owned items lead to the same key, the first one counts, because `emplace` does
        // not overwrite.
        if (card) cards.emplace(card->key, card);
    }
    return cards;
}

// The card for a unit or one of its levels: "gatekeeper" and "gatekeeper_lv1" have the same card.
const FightCardConfig* CardFor(const FightCards& cards, std::string_view key) {
    // Without "_lv" in the key, `find` returns npos and `substr` keeps the whole key.
    const auto card = cards.find(key.substr(0, key.find("_lv")));
    return card == cards.end() ? nullptr : card->second;
}

void Scale(WeaponConfig& weapon, const FightCardConfig& card) {
    weapon.atk_0 = GetDamage(card, weapon);
    weapon.atk_1 = Up(card.atk_mul, weapon.atk_1);
    weapon.atk_radius_0 = GetAttackRadius(card, weapon);
    weapon.atk_radius_1 *= card.atk_radiu_mul;
    weapon.weapon_distance = GetWeaponDistance(card, weapon);
    // Only the distance is scaled. `hit_fly_height` stays a separate value, unlike in GetHitFly,
    // which returns the larger of the two.
    weapon.hit_fly_distance *= card.hit_dis_mul;
}

void ApplyFightCards(Configurator& tables, const FightCards& cards) {
    const Table<WeaponConfig>& shared = tables.Get<WeaponConfig>();
    // Soldiers and towers both change weapons, so the changes collect in this copy. `shared`
    // serves for lookups until the copy replaces the table at the end.
    std::vector<WeaponConfig> weapons = shared.Rows();

    tables.Change<SoldierConfig>([&](SoldierConfig& soldier) {
        const FightCardConfig* card = CardFor(cards, soldier.key);
        if (!card) return;
        soldier.health = GetHealth(*card, soldier);
        soldier.atk_distance *= card->slight_mul;
        soldier.moving_speed *= card->move_mul;
        soldier.atk_speed *= card->atk_speed_mul;
        soldier.weapon_count = GetWeaponCount(*card, soldier);
        // A weapon's id is also its place in `weapons`. The lookup comes first, so that an unknown
        // id does not become an index.
        if (shared.At(soldier.weapon_id)) Scale(weapons[size_t(soldier.weapon_id)], *card);
    });
    tables.Change<BuildingWeaponConfig>([&](BuildingWeaponConfig& tower) {
        const FightCardConfig* card = CardFor(cards, tower.key);
        if (!card) return;
        tower.weapons_count = GetWeaponCount(*card, tower);
        tower.atk_speed *= card->atk_speed_mul;
        tower.atk_radius = GetAttackDistance(*card, tower);
        if (const WeaponConfig* weapon = shared.Find(tower.weapon_key)) Scale(weapons[size_t(weapon->id)], *card);
    });
    // Adds the card's extra soldiers to each entry: with a `group_add` of 2, the counts 4 and 6
    // become 6 and 8.
    const auto enlarge = [&](auto& unit, std::vector<int>& counts) {
        const FightCardConfig* card = CardFor(cards, unit.Key());
        if (!card) return;
        for (int& count : counts) count = GetSoldierCount(*card, count);
    };
    tables.Change<SoldierGroupConfig>([&](SoldierGroupConfig& group) { enlarge(group, group.soldier_count_list); });
    tables.Change<DefenceTowerConfig>([&](DefenceTowerConfig& tower) { enlarge(tower, tower.count_list); });
    tables.Set(std::move(weapons));
}

// The factors of a building card at one level. A card without a list for some effect gets the
// factor 1 there, which leaves whole numbers unchanged.
struct BuildingRatios {
    Fix production, capacity, cost, gain, exp, buff;

    BuildingRatios(const BuildingCardConfig& card, int level)
        : production(RatioAtLevel(card.pro_buff_list, level)),
          capacity(RatioAtLevel(card.cap_buff_list, level)),
          cost(RatioAtLevel(card.res_mines_buff_list, level)),
          gain(RatioAtLevel(card.res_add_buff_list, level)),
          exp(RatioAtLevel(card.exp_buff_list, level)),
          buff(RatioAtLevel(card.buff_ratio_list, level)) {}
};

// Rounding favours the player for what a building yields, but not for what it costs.
void Scale(BuildingConfig& building, const BuildingRatios& ratios, const std::string& finalResource) {
    for (ResourceKeyPair& made : building.production_config.resource_production_list) {
        if (made.count > 0) made.count = Up(ratios.production, made.count);
    }
    for (ResourceKeyPair& room : building.cap_config.capacity_modification_list)
        room.count = Up(ratios.capacity, room.count);
    for (ResourceKeyPair& change : building.res_config.resource_modification_list) {
        // A negative change is a cost. At a ratio of 0.5, -15 becomes -8, just as a repair cost of
        // 15 becomes 8. Gains of the final resource keep their value, whatever the card's ratio.
        if (change.count < 0)
            change.count = Down(ratios.cost, change.count);
        else if (change.key != finalResource)
            change.count = Up(ratios.gain, change.count);
    }
    for (ResourceKeyPair& cost : building.res_config.repair_resource_list) cost.count = Up(ratios.cost, cost.count);
    building.property_config.gain_exp = Up(ratios.exp, building.property_config.gain_exp);
    // Must come after the loops, so that both configs process the changed counts.
    building.production_config.OnAfterDeserialize();
    building.res_config.OnAfterDeserialize();
}

void ModifyBuildingBuffRatio(GameBuffConfig& buff, Fix ratio) {
    // The value to scale is the second parameter, so a buff with fewer has nothing to change.
    if (buff.parameters.size() < 2) return;
    std::string& value = buff.parameters[1];
    switch (buff.type) {
        case GameBuffType::ATK_RATE:
        case GameBuffType::ATK_SPEED:
        case GameBuffType::MAX_HP_RATE:
        case GameBuffType::RECOVER_WHEN_KILL_RATE:
        case GameBuffType::MOVING_SPEED:
            value = (buff.Number(1) * ratio).ToString();
            break;
        case GameBuffType::ATK_VALUE:
        case GameBuffType::MAX_HP_VALUE:
            // Flat values stay whole numbers: 5 at a ratio of 1.5 gives 7.5 and is stored as "8".
            value = std::to_string(Mathd::CeilToInt(ratio * buff.Integer(1)));
            break;
        default:
            return;
    }
    // `param` holds the same values as one text, so it has to follow the change: "3,5" becomes
    // "3,8".
    buff.param = fmt::format("{}", fmt::join(buff.parameters, ","));
    buff.OnAfterDeserialize();
}

void ApplyBuildingCard(Configurator& tables, const BuildingCardConfig& card, int level) {
    const BuildingRatios ratios(card, level);
    const std::string finalResource = tables.GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY;
    const auto names = [&](const std::string& key) {
        return std::ranges::find(card.building_list, key) != card.building_list.end();
    };

    // Collects the buff ids of the card's buildings, with duplicates. This has to happen before
    // the buffs are changed below.
    std::vector<int> buffs;
    tables.Change<BuildingConfig>([&](BuildingConfig& building) {
        if (!names(building.key)) return;
        Scale(building, ratios, finalResource);
        std::ranges::copy(building.property_config.game_buffs, std::back_inserter(buffs));
    });
    tables.Change<GameBuffConfig>([&](GameBuffConfig& buff) {
        // The ratio applies once per listing, each time to the previous result. A flat value of 3
        // that is listed twice at 1.5 becomes 5, then 8.
        for (int64_t times = std::ranges::count(buffs, buff.id); times > 0; --times)
            ModifyBuildingBuffRatio(buff, ratios.buff);
    });
    tables.Change<BuildingProductionBuffConfig>([&](BuildingProductionBuffConfig& buff) {
        if (names(buff.building_tag)) buff.buff_ratio *= ratios.buff;
    });
    tables.Change<LabConfig>([&](LabConfig& lab) {
        // Labs have no ratio of their own: their speed follows the one for experience.
        if (names(lab.key)) lab.speed = Up(ratios.exp, lab.speed);
    });
}

}  // namespace

MatchTables::MatchTables(Scope& match) : _setup(match.Need<MatchSetup>()) {
    const Configurator shared = WithEnemiesOfMatch(match.Need<Configurator>(), _setup);
    // Keeps the order of the players, because Of uses a player's place in the setup as the index
    // here.
    for (const LocalPlayerInfo& player : _setup.players) _byPlace.push_back(TablesOfPlayer(shared, player));
}

const Configurator& MatchTables::Of(int64_t playerId) const {
    // LocalPlayer stands for whoever plays on this device, so it is replaced by the real id before
    // the search.
    if (playerId == LocalPlayer) playerId = _setup.localPlayerId;
    const auto place = std::ranges::find(_setup.players, playerId, &LocalPlayerInfo::PlayerId);
    if (place == _setup.players.end()) throw AbsentError(fmt::format("player {}", playerId));
    return _byPlace[size_t(place - _setup.players.begin())];
}

Configurator TablesOfPlayer(const Configurator& shared, const LocalPlayerInfo& player) {
    Configurator tables = shared;
    const FightCards fightCards = FightCardsOf(shared, player);
    ApplyFightCards(tables, fightCards);
    for (const CardItemData& owned : player.CardList) {
        if (const BuildingCardConfig* card = GetBuildingCardConfig(shared, owned.ItemId))
            ApplyBuildingCard(tables, *card, owned.Level);
    }

    // Depends on the player's own highest difficulty, not on that of the match.
    const Fix strength = GetBuildingHealthMult(shared, player.highestDifficulty);
    tables.Change<BuildingConfig>([&](BuildingConfig& building) {
        const FightCardConfig* card = CardFor(fightCards, building.key);
        // A building with a fight card, such as a tower, gets both factors in one step, and the
        // others only `strength`. Doing this in ApplyFightCards as well would count the card
        // twice.
        building.health_max = card ? GetHealth(*card, building, strength) : Up(strength, building.health_max);
    });
    return tables;
}
