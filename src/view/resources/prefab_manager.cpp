#include "view/resources/prefab_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

#include "engine/base/log.h"
#include "engine/files/folders.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/paint/atlas.h"
#include "engine/ui/paint/sprites.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/units/soldiers/army_records.h"

namespace {

using Icon = PrefabManager::Icon;

constexpr std::string_view MatchTemplateFolders[] = {"Tiles", "NaturalResources", "Buildings", "FX", "UI", "Labor",
                                                     "Sfx"};

constexpr std::string_view ResourceIconFolder = "Icons/InGame/ResourceIcons";
constexpr std::string_view PlayerHeadFolder = "Icons/OnlyExternal/PlayerHead";
constexpr std::string_view DefaultBuildingIcon = "Icons/InGame/BuildingIcons/building_icon_default";
constexpr std::string_view DefaultBagIcon = "Icons/InGame/BagItems/bag_item_icon_default";

// GetItemIconByItemId looks up no row for this id and goes straight to the bag icon numbered with
// it.
constexpr int ItemWithoutRow = -4;

// Nullopt if the file is missing, or if `path` is absolute or contains "..".
std::optional<std::filesystem::path> FindResourceFile(const std::filesystem::path& resources, const std::string& path) {
    std::error_code noSuchFile;
    // Joining an absolute path would discard the resource folder, and ".." could climb out of it.
    // The test is on plain text, so a name like "a..b" is refused too.
    if (path.starts_with('/') || path.find("..") != path.npos || !exists(resources / path, noSuchFile)) return {};
    return resources / path;
}

}  // namespace

PrefabManager::PrefabManager(Scope& app)
    : _resources(app.Need<Folders>().readOnly),
      _tables(app.Need<Configurator>()),
      _templates(app.Need<Templates>()),
      _sprites(app.Need<Sprites>()),
      _atlas(app.Need<Atlas>()) {
    // Runs at every scene load, but reads the index only the first time and after an unload.
    app.Get<EventBus>().Listen<ON_SCENE_LOADED>(*this, [this](const auto&) { LoadResourcePaths(); });
}

template <typename... Pieces>
std::string_view PrefabManager::Path(const Pieces&... pieces) {
    // Pieces may be text or numbers: PlayerHeadFolder, "/player_head_" and 3 give
    // "Icons/OnlyExternal/PlayerHead/player_head_3".
    _stringBuilder.clear();
    (fmt::format_to(std::back_inserter(_stringBuilder), "{}", pieces), ...);
    return _stringBuilder;
}

void PrefabManager::LoadResourcePaths() {
    if (_loaded) return;
    _templates.ReadIndex();
    // Set only after reading, so if ReadIndex throws, a later call tries again.
    _loaded = true;
}

Ref<Object> PrefabManager::GetPrefab(const std::string& key) { return _loaded ? _templates.Find(key) : Ref<Object>(); }

void PrefabManager::LoadGameResources() {
    for (const std::string_view folder : MatchTemplateFolders) _templates.Preload(Path("Prefabs/", folder));
    // The returned icons are dropped; the lookups are made for their effect on _sprites.
    for (const std::string& path : _sprites.PathsIn(ResourceIconFolder)) GetSprite(path);
}

void PrefabManager::UnloadUnusedResources() {
    // Without this, LoadResourcePaths would return early and the index would stay unloaded.
    _loaded = false;
    _templates.Unload();
    _sprites.UnloadUnused();
    _atlas.Clear();  // Otherwise reloaded icons would be in it twice.
}

Icon PrefabManager::GetSprite(std::string_view path) { return _sprites.Find(path); }

Icon PrefabManager::SpriteOr(std::string_view path, std::string_view standIn) {
    if (Icon icon = GetSprite(path)) return icon;
    // The set keeps its own copy of the path, since the view points into the shared buffer. It is
    // not cleared on unloading, so a missing icon is not reported again after a reload.
    if (!_reported.contains(path)) LogWarning("没有找到{}", *_reported.emplace(path).first);
    return GetSprite(standIn);
}

Icon PrefabManager::GetResourceIconSprite(std::string_view key) {
    return GetSprite(Path(ResourceIconFolder, "/resource_icon_", key));
}

Icon PrefabManager::GetCommonIconSprite(std::string_view key) { return GetSprite(Path("Icons/InGame/Common/", key)); }

Icon PrefabManager::GetDivisionIconSprite(int division) {
    return GetSprite(Path("Icons/OnlyExternal/DivisionIcon/division_icon_", division));
}

Icon PrefabManager::GetStoryMapIcon(std::string_view key) {
    return GetSprite(Path("Icons/OnlyExternal/StoryMap/", key));
}

Icon PrefabManager::GetLabItemIconSprite(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/LabItemIcons/lab_item_icon_", key),
                    "Icons/InGame/LabItemIcons/lab_item_icon_default");
}

Icon PrefabManager::GetBagItemIconSpriteByItemId(int itemId) {
    // The id is only the end of the file name, so 12 gives "bag_item_icon_12".
    // GetBagItemIconSpriteByIconKey instead takes the whole name as its key.
    return SpriteOr(Path("Icons/InGame/BagItems/bag_item_icon_", itemId), DefaultBagIcon);
}

Icon PrefabManager::GetBagItemIconSpriteByIconKey(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/BagItems/", key), DefaultBagIcon);
}

Icon PrefabManager::GetSoldierIconSprite(std::string_view key, bool isMaxLevel) {
    // A missing "_final" picture leads to the default building icon, not to the soldier's normal
    // one. GetBuildingIconSprite behaves the same way.
    return SpriteOr(Path("Icons/InGame/SoldierIcons/soldier_icon_", key, isMaxLevel ? "_final" : ""),
                    DefaultBuildingIcon);
}

Icon PrefabManager::GetBuildingIconSprite(std::string_view key, bool isMaxLevel) {
    return SpriteOr(Path("Icons/InGame/BuildingIcons/building_icon_", key, isMaxLevel ? "_final" : ""),
                    DefaultBuildingIcon);
}

Icon PrefabManager::GetHeroIconSprite(std::string_view key) {
    return SpriteOr(Path("Icons/OnlyExternal/HeroIcons/hero_icon_", key),
                    "Icons/OnlyExternal/HeroIcons/hero_icon_default");
}

Icon PrefabManager::GetHeroPortraitSprite(std::string_view key, bool isBeaten) {
    const Icon beaten =
        isBeaten ? GetSprite(Path("Icons/NoPacking/HeroPortraits/hero_portrait_", key, "_beaten")) : Icon();
    if (beaten) return beaten;
    return SpriteOr(Path("Icons/NoPacking/HeroPortraits/hero_portrait_", key),
                    "Icons/NoPacking/HeroPortraits/hero_portrait_default");
}

Icon PrefabManager::GetGameBuffIconSprite(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/BuffIcons/", key), "Icons/InGame/BuffIcons/buff_icon_default");
}

Icon PrefabManager::GetBondIconSprite(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/BondIcons/bond_icon_", key), "Icons/InGame/BondIcons/bond_icon_default");
}

Icon PrefabManager::GetBossEventIconSprite(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/BossEventIcons/boss_event_icon_", key), DefaultBuildingIcon);
}

Icon PrefabManager::GetPlayerHeadIconSprite(int index) {
    return SpriteOr(Path(PlayerHeadFolder, "/player_head_", index), "Icons/OnlyExternal/PlayerHead/player_head_0");
}

Icon PrefabManager::GetAttributeIcon(std::string_view key) {
    return SpriteOr(Path("Icons/InGame/AttributeIcons/attribute_icon_", key),
                    "Icons/InGame/AttributeIcons/attribute_icon_default");
}

Icon PrefabManager::GetBattleCardIcon(int index) {
    return SpriteOr(Path("Icons/InGame/BattleCardIcons/battle_card_icon_", index),
                    "Icons/InGame/BattleCardIcons/battle_card_icon_0");
}

Icon PrefabManager::GetFunctionIcon(std::string_view key) {
    return SpriteOr(Path("Icons/OnlyExternal/FunctionIcons/function_icon_", key), DefaultBuildingIcon);
}

Icon PrefabManager::GetEnemyIcon(std::string_view key) {
    return SpriteOr(Path("Icons/OnlyExternal/EnemyIcon/enemy_icon_", key), DefaultBuildingIcon);
}

Icon PrefabManager::GetMapIcon(std::string_view key) {
    return SpriteOr(Path("Icons/OnlyExternal/MapIcon/map_icon_", key), DefaultBuildingIcon);
}

Icon PrefabManager::GetDifficultyIcon(int difficulty) {
    return SpriteOr(Path("Icons/OnlyExternal/DifficultyIcon/diff_icon_", difficulty), DefaultBuildingIcon);
}

Icon PrefabManager::GetRoomSignalIcon(int signalId) {
    return SpriteOr(Path("Icons/InGame/RoomSignal/room_signal_icon_", signalId), DefaultBuildingIcon);
}

Icon PrefabManager::GetBuildingIconSpriteIncludeFinal(std::string_view key, const DefenceTowerDao* tower) {
    // The level is asked for only if there is a tower and the key has a row among the defence
    // towers; other buildings get their normal icon.
    return GetBuildingIconSprite(key, tower && _tables.Get<DefenceTowerConfig>().Find(key) && tower->IsMaxLevel());
}

Icon PrefabManager::GetItemIconByItemId(int itemId) {
    // The order of the checks sets the priority: the item's own icon key, then the picture of the
    // card's soldier or building, and last the icon numbered with the id. An id without a row also
    // ends at the last.
    const ItemConfig* item = itemId == ItemWithoutRow ? nullptr : _tables.Get<ItemConfig>().At(itemId);
    if (!item) return GetBagItemIconSpriteByItemId(itemId);
    // A treasure box goes by its icon key even if that is empty, so it does not reach the icon by
    // id.
    if (!item->icon.empty() || item->type == ItemType::TreasureBox) return GetBagItemIconSpriteByIconKey(item->icon);
    // Cards show the normal look, never the one for the highest level.
    if (item->type == ItemType::SoldierCard) return GetSoldierIconSprite(item->detailed_key, false);
    if (item->type == ItemType::TowerCard || item->type == ItemType::BuildingCard)
        return GetBuildingIconSprite(item->detailed_key, false);
    return GetBagItemIconSpriteByItemId(itemId);
}

// Counts the pictures found in the folder, so adding one raises the number without a change here.
// It serves as an upper bound for indices only while the files are numbered from 0 without gaps.
int PrefabManager::GetPlayerHeadIconCount() const { return int(_sprites.PathsIn(PlayerHeadFolder).size()); }

PrefabManager::SoundFile PrefabManager::GetUISfxByKey(std::string_view key) const {
    // A const method cannot write to the buffer of Path, so the sound getters format a string of
    // their own.
    return FindResourceFile(_resources, fmt::format("Sfx/UI/{}.wav", key));
}

PrefabManager::SoundFile PrefabManager::GetBuildingSfxByBuildingKey(std::string_view key) const {
    // Building sounds carry a prefix that UI sounds lack: "mill" gives
    // "Sfx/Buildings/sfx_mill.wav".
    return FindResourceFile(_resources, fmt::format("Sfx/Buildings/sfx_{}.wav", key));
}
