#pragma once

#include <array>
#include <string_view>

#include "engine/math/color.h"
#include "sim/math/fix.h"

struct MatchSetup;

// Constants that the match, the saves, the start-up and the menu share.
namespace Consts {

inline constexpr Fix GameUpdateDuration = 20;  // A game day, in seconds of match time.
inline constexpr int SecondOneMinute = 60, SecondOneHour = 3600, SecondOneDay = 86400;

inline constexpr int SoldierLevelUpSelectionCount = 3;  // Not in use: SoldierOffers has its own count.
inline constexpr int MaxAdviceSlotCount = 3;
inline constexpr int MaxFileBackTime = 1;  // How often a lost run can go back to its backup.

// The maximum lengths in wide characters, such as Chinese ones. A narrow character counts as half.
inline constexpr int MaxUserNameLength = 6;
inline constexpr int MaxUserSignatureLength = 100;

// Added to a card's level for display. The number in the name is the card's quality.
inline constexpr int FightCardBaseLevel1 = 4, FightCardBaseLevel2 = 6, FightCardBaseLevel3 = 8;
inline constexpr int BuildingCardBaseLevel1 = 3, BuildingCardBaseLevel2 = 5, BuildingCardBaseLevel3 = 7;

// Folders on the device, and files in them.
inline constexpr std::string_view NormalGameSaveKey = "NormalGameSave";
inline constexpr std::string_view EndlessGameSaveKey = "EndlessGameSave";
inline constexpr std::string_view GameConfigKey = "GameConfig", CommonConfigName = "Common.json";
inline constexpr std::string_view GameApkKey = "GameApk";
inline constexpr std::string_view BattleModeSaveKey = "BattleSave", BattleModeSaveFile = "localFrameData";
inline constexpr std::string_view EndlessModeSaveKey = "EndlessSave", EndlessSaveFileName = "endless.json";

// Keys of the preferences, except for FileBackKey.
inline constexpr std::string_view OpenTreasureBoxCacheKey = "OPEN_TREASURE_BOX_CACHE_KEY";
inline constexpr std::string_view AgreePrivacyPolicyKey = "AGREE_PRIVACY_POLICY";
inline constexpr std::string_view FileBackKey = "file_back_time";  // In the run's save: the number of restores.

inline constexpr std::string_view BattleBGM = "bgm_game_battle";
inline constexpr std::string_view BuildingBGM = "bgm_game_normal";
inline constexpr std::string_view MainMenuBGM = "bgm_main_menu";

inline constexpr Color EmphasizeTextColor = Color::Hex(0xF5B95A);
inline constexpr Color IncreasedTextColor = Color::Hex(0x2C8F00);
inline constexpr Color DecreasedTextColor = Color::Hex(0xC83233);  // Also for missing resources.
inline constexpr Color DefaultTeamColor = {0.5f, 0.5f, 0.5f};

inline constexpr std::array ColorByQuality = {Color::Hex(0x787878), Color::Hex(0x4169A0), Color::Hex(0xD29132),
                                              Color::Hex(0x6950A5)};
inline constexpr std::array ColorByDifficulty = {Color::Hex(0x787878), Color::Hex(0x6EAAC3), Color::Hex(0xD29132),
                                                 Color::Hex(0x6950A5)};
inline constexpr std::array BattleCardColorByType = {Color::Hex(0xD7464B), Color::Hex(0x4BA032), Color::Hex(0x4664D7),
                                                     Color::Hex(0xAFAFAF)};
inline constexpr std::array TeamColors = {Color{0.6f, 0.1f, 0.05f}, Color{0.05f, 0.2f, 0.6f}, Color{0.8f, 0.4f, 0.05f},
                                          Color{0.05f, 0.4f, 0.1f}};
inline constexpr std::array TeamSpriteColors = {Color::Hex(0xFF5F55), Color::Hex(0x5A82EB), Color::Hex(0xFAAA3C),
                                                Color::Hex(0x50B94B)};

// The team's colour for the local player's units, black for all others.
Color GetTeamColorByTeamId(int teamId, int64_t playerId, const MatchSetup& setup);

Color GetTeamSpriteColorByTeamId(int teamId);

}  // namespace Consts
