#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/object/ref.h"
#include "engine/ui/paint/sprite.h"

class Atlas;
class Configurator;
class Object;
class Sprites;
class Templates;
struct DefenceTowerDao;

// Turns the game's keys into templates, icons and sounds. The app has one.
class PrefabManager : public Owner {
public:
    using Icon = SpriteRef;
    using SoundFile = std::optional<std::filesystem::path>;

    explicit PrefabManager(Scope& app);

    // Reads the index of the templates if it is not loaded.
    void LoadResourcePaths();
    bool IsLoaded() const { return _loaded; }

    // Null for an unknown key, and while the index is not loaded.
    Ref<Object> GetPrefab(const std::string& key);

    // Preloads templates and resource icons for a match.
    void LoadGameResources();
    void UnloadUnusedResources();  // Afterwards, GetPrefab returns null until LoadResourcePaths is called.

    // These give an empty result when the file does not exist.
    Icon GetSprite(std::string_view path);
    Icon GetResourceIconSprite(std::string_view key);
    Icon GetCommonIconSprite(std::string_view key);
    Icon GetDivisionIconSprite(int division);
    Icon GetStoryMapIcon(std::string_view key);
    SoundFile GetUISfxByKey(std::string_view key) const;
    SoundFile GetBuildingSfxByBuildingKey(std::string_view key) const;

    // For a missing icon, these return a stand-in, and log one warning.
    Icon GetLabItemIconSprite(std::string_view key);
    Icon GetBagItemIconSpriteByItemId(int itemId);
    Icon GetBagItemIconSpriteByIconKey(std::string_view key);
    Icon GetSoldierIconSprite(std::string_view key, bool isMaxLevel);
    Icon GetBuildingIconSprite(std::string_view key, bool isMaxLevel);
    Icon GetHeroIconSprite(std::string_view key);
    Icon GetHeroPortraitSprite(std::string_view key, bool isBeaten = false);
    Icon GetGameBuffIconSprite(std::string_view key);
    Icon GetBondIconSprite(std::string_view key);
    Icon GetBossEventIconSprite(std::string_view key);
    Icon GetPlayerHeadIconSprite(int index);
    Icon GetAttributeIcon(std::string_view key);
    Icon GetBattleCardIcon(int index);
    Icon GetFunctionIcon(std::string_view key);
    Icon GetEnemyIcon(std::string_view key);
    Icon GetMapIcon(std::string_view key);
    Icon GetDifficultyIcon(int difficulty);
    Icon GetRoomSignalIcon(int signalId);

    // A tower looks different at its last level. `tower` may be null.
    Icon GetBuildingIconSpriteIncludeFinal(std::string_view key, const DefenceTowerDao* tower);

    // The item's own icon. A card without an icon of its own shows that of its soldier or building.
    Icon GetItemIconByItemId(int itemId);

    int GetPlayerHeadIconCount() const;

private:
    // Joins the pieces to a path, which is valid until the next call.
    template <typename... Pieces>
    std::string_view Path(const Pieces&... pieces);

    Icon SpriteOr(std::string_view path, std::string_view standIn);

    const std::filesystem::path _resources;
    const Configurator& _tables;
    Templates& _templates;
    Sprites& _sprites;
    Atlas& _atlas;
    std::string _stringBuilder;
    bool _loaded = false;
    std::set<std::string, std::less<>> _reported;
};
