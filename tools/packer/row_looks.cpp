/*
 * Checks that the models, clips, effects and sounds that table rows refer to exist, and reports
 * what is missing as problems of the row and column. RowLooks derives model names from the fields
 * of a row and looks them up in Models. BattleCues collects the keys of the sound recipes, then
 * compares the cue columns of the battle tables with them and with the effects. Both classes hold
 * references, so the tables, models, effects and problems must outlive them.
 */
#include "packer/row_looks.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "engine/draw/particle_effects.h"
#include "engine/files/files.h"
#include "engine/model/models.h"
#include "sim/data/lookups/map_custom_args.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/map/map_model.h"
#include "sound_packer/sound_recipe.h"

namespace {

// Numbers start at 0, so wall models end in _0 to _5 and road models in _0 to _6.
constexpr int WallPieceCount = 6, RoadShapeCount = 7;
constexpr float MostOverhang = 0.5f;  // How far eaves and carts may reach beyond a building's tiles, in tiles.

// Keeps no findings of its own: the public checks do not build on each other, and results go
// straight to Problems.
class RowLooks {
public:
    RowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems)
        : _tables(tables), _models(models), _effects(effects), _problems(problems) {}

    void CheckBuildings() {
        for (const BuildingConfig& building : _tables.Get<BuildingConfig>()) {
            // This model is needed whatever the type of the building. The cases below come on top
            // of it.
            NeedOnItsTiles(building, building.key);
            // Rails and ruins depend on the width alone, so buildings of equal width share them.
            // Width 3 needs rail_3x and building_damaged_x3; note that the x changes sides.
            Need(building, "width", fmt::format("rail_{}x", building.width));
            Need(building, "width", fmt::format("building_damaged_x{}", building.width));
            if (building.building_type == BuildingTypeType::ATTACK) NeedOnItsTiles(building, building.key + "_final");
            if (building.building_type == BuildingTypeType::WALL) {
                for (int piece = 0; piece < WallPieceCount; ++piece)
                    NeedOnItsTiles(building, fmt::format("{}_{}", building.key, piece));
            }
            if (building.building_type == BuildingTypeType::HEADQUARTER) {
                // The last character of the key picks the set of roads: a key that ends in 2 needs
                // road_2_0 to road_2_6. The key must not be empty, because back() needs a
                // character.
                for (int shape = 0; shape < RoadShapeCount; ++shape)
                    Need(building, "key", fmt::format("road_{}_{}", building.key.back(), shape));
            }
            NeedWorker(building);
        }
    }

    void CheckUnits() {
        for (const SoldierConfig& soldier : _tables.Get<SoldierConfig>()) {
            NeedFigure(soldier, "prefab", soldier.prefab);
            NeedNoEvents(soldier, "prefab", soldier.prefab);
        }
        // The icon of a soldier group is drawn from this model.
        for (const SoldierGroupConfig& group : _tables.Get<SoldierGroupConfig>())
            Need(group, "soldier_key_prefix", "soldier_" + group.soldier_key_prefix);
        for (const EnemyConfig& enemy : _tables.Get<EnemyConfig>()) {
            NeedFigure(enemy, "prefab_key", enemy.prefab_key);
            // An enemy that also has a row in MonoEnemyConfig may have clips with events. Other
            // enemies are drawn as crowds, like soldiers.
            if (!_tables.Get<MonoEnemyConfig>().Find(enemy.key)) NeedNoEvents(enemy, "prefab_key", enemy.prefab_key);
        }
        // For these rows the model only has to exist; the clips of a crowd are not demanded here.
        for (const MonoEnemyConfig& enemy : _tables.Get<MonoEnemyConfig>()) Need(enemy, "prefab_key", enemy.prefab_key);
        for (const WeaponConfig& weapon : _tables.Get<WeaponConfig>()) {
            // The prefab "close" is let through without a lookup; any other text must be the name
            // of a model.
            if (weapon.prefab != "close") Need(weapon, "prefab", weapon.prefab);
        }
        for (const DifficultyConfig& difficulty : _tables.Get<DifficultyConfig>()) {
            // The prefab is optional here, so an empty one is no problem. The row is named by its
            // level, for example "level 3".
            if (!difficulty.enemy_prefab.empty())
                Need(DifficultyConfig::Table, fmt::format("level {}", difficulty.level), "enemy_prefab",
                     difficulty.enemy_prefab);
        }
    }

    void CheckNature() {
        for (const NrResourceConfig& resource : _tables.Get<NrResourceConfig>()) {
            // A count of 3 needs the variants _0, _1 and _2 of the key; a count of 0 needs none.
            for (int variant = 0; variant < resource.variant_count; ++variant)
                Need(resource, "variant_count", fmt::format("{}_{}", resource.key, variant));
            if (resource.terrain == TileType::TREE) NeedTrees(resource);
        }
    }

    void CheckTreasure() {
        for (const ItemConfig& item : _tables.Get<ItemConfig>()) {
            // The number of the quality is part of the name: a box whose quality has the value 2
            // needs treasure_box_2.
            if (item.type == ItemType::TreasureBox)
                Need(ItemConfig::Table, fmt::format("row {}", item.id), "quality",
                     fmt::format("treasure_box_{}", int(item.quality)));
        }
        for (const CommodityConfig& commodity : _tables.Get<CommodityConfig>()) {
            if (commodity.key.starts_with("hero_pack")) continue;  // Hero packs show cards, not a model.
            // Coin packs share one model, whatever stands after the prefix. Other goods need a
            // model named like their key.
            Need(commodity, "key", commodity.key.starts_with("coin_pack") ? "coin_pack_0" : commodity.key);
        }
    }

private:
    // Reports missing models of large trees. If a map has its own kind of trees, reports missing models of these, too.
    void NeedTrees(const NrResourceConfig& tree) {
        std::vector<std::string> models;
        for (const auto& [width, height, variants] :
             ReadTreeReplacementConfigs(_tables.GetParameters().TREE_REPLACEMENT_CONFIG)) {
            // An entry with width 2, height 3 and 2 variants gives the key followed by _2x3_0 and
            // _2x3_1.
            for (int variant = 0; variant < variants; ++variant)
                models.push_back(fmt::format("{}_{}x{}_{}", tree.key, width, height, variant));
        }
        // Checked before the ordinary variants join the list, because CheckNature has already
        // looked for those. Otherwise a missing one would be reported twice.
        for (const std::string& model : models) Need(Parameters::Table, "", "TREE_REPLACEMENT_CONFIG", model);

        for (int variant = 0; variant < tree.variant_count; ++variant)
            models.push_back(fmt::format("{}_{}", tree.key, variant));
        // A map with its own trees needs a counterpart of both the large and the ordinary models.
        // The suffix goes to the very end: with the suffix "_a", the model tree_0 becomes
        // tree_0_a.
        for (const MapConfig& map : _tables.Get<MapConfig>()) {
            const std::string suffix = GetMapCustomArgByKey(map, "tree_pf");
            if (suffix.empty()) continue;
            for (const std::string& model : models)
                Need(MapConfig::Table, fmt::format("row {}", map.id), "custom_args", model + suffix);
        }
    }

    // Reports a missing model of the building's worker, and a missing effect of his blows.
    void NeedWorker(const BuildingConfig& building) {
        const std::string& resource = building.production_config.nr_catch;
        // If `nr_catch` is not the key of a resource, there is no worker to look for, so this is
        // no problem.
        if (std::ranges::count(_tables.Get<NrResourceConfig>(), resource, &NrResourceConfig::key) == 0) return;
        const std::string figure = building.production_config.WorkerFigure();
        // The effect has the same name as the model. It is looked up only if the model exists, so
        // that a wrong name gives one problem and not two.
        if (Need(building, "nr_catch", figure) && !_effects.Find(figure))
            _problems.Add("building_config.json", building.key, "nr_catch", "there is no effect called {}", figure);
    }

    // Reports a missing model, or a model without the clips that crowds play.
    template <typename Row>
    void NeedFigure(const Row& row, std::string_view column, const std::string& model) {
        // Need has reported the missing model by now, and without it there are no clips to look
        // at.
        if (!Need(row, column, model)) return;
        for (const std::string_view clip : {"idle", "walk", "attack", "die"}) {
            if (!_models.Get(model).FindClip(clip))
                _problems.Add(fmt::format("{}.json", Row::Table), row.key, column, "the model {} has no clip called {}",
                              model, clip);
        }
    }

    // Refuses clips with events, because crowds ignore them.
    template <typename Row>
    void NeedNoEvents(const Row& row, std::string_view column, const std::string& model) {
        // Silent on purpose: callers run NeedFigure on the same model first, and that reports a
        // missing one.
        if (!_models.Has(model)) return;
        for (const Clip& clip : _models.Get(model).clips) {
            if (!clip.events.empty())
                _problems.Add(fmt::format("{}.json", Row::Table), row.key, column,
                              "the clip {} of {} has events, which only a large enemy has", clip.name, model);
        }
    }

    void NeedOnItsTiles(const BuildingConfig& building, const std::string& name) {
        if (!Need(building, "key", name)) return;
        const Bounds extent = _models.Get(name).extent;
        // The greatest distance from the origin of the model along x or z. The low ends are
        // negated to make them distances too. The height does not count.
        const float reach = std::max({-extent.low.x, extent.high.x, -extent.low.z, extent.high.z});
        // The origin is taken as the middle of the tiles. A width of 3 allows a reach of 1.5 + 0.5
        // = 2. A model from -1 to 2.2 reaches 2.2 and is reported with 4.4 tiles, twice its
        // farther side, even though it is only 3.2 long.
        if (reach > float(building.width) / 2 + MostOverhang)
            _problems.Add("building_config.json", building.key, "width", "is {}, but the model {} takes {:.1f} tiles",
                          building.width, name, 2 * reach);
    }

    // Finds the name of the row at compile time: the field `key` if the row type has one,
    // otherwise the result of Key().
    template <typename Row>
    bool Need(const Row& row, std::string_view column, const std::string& model) {
        if constexpr (requires { row.key; }) {
            return Need(Row::Table, row.key, column, model);
        } else {
            return Need(Row::Table, row.Key(), column, model);
        }
    }

    // Returns whether the model exists, so that callers go on to fetch it only after a true.
    bool Need(std::string_view table, std::string_view row, std::string_view column, const std::string& model) {
        if (_models.Has(model)) return true;
        _problems.Add(fmt::format("{}.json", table), row, column, "there is no model called {}", model);
        return false;
    }

    const Configurator& _tables;
    Models& _models;
    const ParticleEffects& _effects;
    Problems& _problems;
};

// ReadSounds must run before NeedSound. With an empty set, NeedSound reports whatever key it looks
// up.
class BattleCues {
public:
    BattleCues(const ParticleEffects& effects, Problems& problems) : _effects(effects), _problems(problems) {}

    void ReadSounds(const std::filesystem::path& folder) {
        // The iterator below would throw for a missing folder. Returning leaves the set empty, so
        // the missing sounds show up at the rows that use them.
        if (!exists(folder)) return;
        for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder)) {
            // Only files directly in the folder count, because the iterator does not enter
            // subfolders.
            if (file.extension() != ".sounds") continue;
            try {
                for (const SoundRecipe& recipe :
                     ReadSoundRecipes(ReadFile(file).value_or(""), file.filename().string()))
                    _sounds.insert(recipe.key);
            } catch (const std::runtime_error& mistake) {
                // One faulty file does not end the search. Keys that it did not deliver are
                // missing from the set, so rows that use them may be reported as well.
                _problems.Add("sounds", "", "", "{}", mistake.what());
            }
        }
    }

    template <typename Row>
    void NeedEffect(const Row& row, std::string_view column, const std::string& key) {
        if (NamesSomething(key) && !_effects.Find(key))
            _problems.Add(fmt::format("{}.json", Row::Table), row.Key(), column, "there is no effect called {}", key);
    }

    // Reports a key that names neither a sound nor a set of variants.
    template <typename Row>
    void NeedSound(const Row& row, std::string_view column, const std::string& key) {
        // A set of variants is recognized by its first member: the key "hit" passes if the recipes
        // contain "hit" or "hit_0".
        if (NamesSomething(key) && !_sounds.contains(key) && !_sounds.contains(key + "_0"))
            _problems.Add(fmt::format("{}.json", Row::Table), row.Key(), column, "there is no sound called {}", key);
    }

private:
    const ParticleEffects& _effects;
    Problems& _problems;
    std::set<std::string> _sounds;
};

// The effect that `custom_args` names; empty if the enemy's variant has none.
std::string EffectOfBlow(const MonoEnemyConfig& enemy) {
    const std::string& arguments = enemy.custom_args;
    const size_t bar = arguments.find('|');
    // The effect is the part before the first bar: "fire|3" gives "fire". Without a bar, `bar` is
    // npos and substr takes the whole text.
    if (enemy.variant == MonoEnemyVariant::WithAttackEndVfx) return arguments.substr(0, bar);
    if (enemy.variant != MonoEnemyVariant::BossSnowMaiden || bar == arguments.npos) return {};
    // The effect is the second part. In "3|ice|5" the bars are at 1 and 5, so this takes 5 - 1 - 1
    // = 3 characters from place 2, "ice". Without a second bar the length becomes huge, and substr
    // stops at the end of the text.
    return arguments.substr(bar + 1, arguments.find('|', bar + 1) - bar - 1);
}

}  // namespace

void CheckRowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems) {
    RowLooks looks(tables, models, effects, problems);
    looks.CheckBuildings();
    looks.CheckUnits();
    looks.CheckNature();
    looks.CheckTreasure();
}

void CheckBattleCues(const Configurator& tables, const ParticleEffects& effects, const std::filesystem::path& sounds,
                     Problems& problems) {
    BattleCues cues(effects, problems);
    cues.ReadSounds(sounds);
    for (const WeaponConfig& weapon : tables.Get<WeaponConfig>()) {
        cues.NeedEffect(weapon, "born_effect", weapon.born_effect);
        cues.NeedEffect(weapon, "end_effect", weapon.end_effect);
        cues.NeedEffect(weapon, "destroy_effect", weapon.destroy_effect);
        cues.NeedSound(weapon, "end_sound", weapon.end_sound);
    }
    for (const BuildingWeaponConfig& tower : tables.Get<BuildingWeaponConfig>()) {
        cues.NeedEffect(tower, "attack_effect", tower.attack_effect);
        cues.NeedSound(tower, "atk_sound", tower.atk_sound);
    }
    for (const SoldierConfig& soldier : tables.Get<SoldierConfig>()) {
        cues.NeedEffect(soldier, "attack_effect", soldier.attack_effect);
        cues.NeedSound(soldier, "atk_sound", soldier.atk_sound);
        cues.NeedSound(soldier, "dead_sound", soldier.dead_sound);
    }
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) cues.NeedEffect(enemy, "dead_effect", enemy.dead_effect);
    // The effect has no column of its own here. It is cut out of `custom_args`, so a problem names
    // that column.
    for (const MonoEnemyConfig& enemy : tables.Get<MonoEnemyConfig>())
        cues.NeedEffect(enemy, "custom_args", EffectOfBlow(enemy));
}
