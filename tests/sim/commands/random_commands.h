#pragma once

#include <random>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

// All commands of player_commands.h.
using AllCommands =
    std::tuple<AddBuilding, AddBuildingList, RepairBuildingList, RemoveBuildingList, UpgradeBuildingList,
               UnlockTileList, AddSoldierGroup, SetSoldierTarget, UpgradeSoldierGroup, UnlockLab, UnlockDefenceTower,
               UpgradeDefenceTower, AddHeroBuff, RemoveNaturalResource, AskForResource, ReplyAskForResource,
               GiveResource, ClickMilitaryButton, OpenLabSelectionPanel, UseSoldierLevelUpContent, UseLabLevelUpContent,
               PayForTrainSoldier, AddBuff, RemoveBuff, CutInLine, ChooseBossEvent, SkipToBattle, TakeResourcesCard,
               GrantResources, RaiseBuildingCount, SpawnEnemies, WakeUpEnemies, SetSoldierGroupLevel,
               SetBuildDurationRate, HalveBuildDurations, TakeBuildingCountCard, HitBuilding, DebugUploadFrameInfo,
               BuildingAdded, BuildingListRemoved, BuildingDamaged, BuildingRecovered, AddBattleCardToPlayingList,
               RemoveBattleCardFromPlayingList, SyncResourceList, RecordAddResource, HeartBeat, SendChatMessage,
               SyncEnemyPos, SyncTotalExp, SendRoomSignal>;

template <typename Visitor>
void ForEachCommand(Visitor&& visit) {
    std::apply([&](auto... command) { (visit(command), ...); }, AllCommands());
}

// Random values for the fields of commands. With the keys of a match and the middle of its map, many of the values are
// valid in that match.
class RandomFields {
public:
    explicit RandomFields(int seed, std::vector<std::string> keys = {}, TileIndex middle = {})
        : _random(seed), _keys(std::move(keys)), _middle(middle) {}

    int64_t Number() {
        switch (_random() % 4) {
            case 0:
                return int64_t(_random()) << 32 | _random();
            case 1:
                return -int64_t(_random() % 100);
            default:
                return _random() % 4;
        }
    }

    template <typename T>
    void Fill(T& value) {
        if constexpr (std::integral<T> || std::is_enum_v<T>) {
            value = T(Number());
        } else if constexpr (Recorded<T>) {
            ForEachField<T>([&](auto field) { Fill(field.Of(value)); });
            if constexpr (std::is_same_v<T, TileIndex>) {
                if (IsReal()) value = _middle + TileIndex{int(_random() % 21) - 10, int(_random() % 21) - 10};
            }
        } else if constexpr (std::is_same_v<T, std::string>) {
            value.assign(_random() % 5, char('a' + _random() % 26));
            if (IsReal()) value = _keys[_random() % _keys.size()];
        } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
            if (_random() % 2) Fill(value.emplace());
        } else {
            value.resize(_random() % 5);
            for (auto& element : value) Fill(element);
        }
    }

    std::mt19937& Source() { return _random; }

private:
    bool IsReal() { return !_keys.empty() && _random() % 2 == 0; }

    std::mt19937 _random;
    const std::vector<std::string> _keys;
    const TileIndex _middle;
};

// Returns a random command. About three of four are damaged.
inline SyncCommand RandomCommand(RandomFields& random) {
    SyncCommand result;
    size_t left = random.Source()() % std::tuple_size_v<AllCommands>;
    ForEachCommand([&](auto command) {
        if (left-- != 0) return;
        random.Fill(command);
        result = {command.Id, CommandMessage::ToBytes(command)};
    });
    auto& bytes = result.args;
    switch (random.Source()() % 4) {
        case 0:
            if (!bytes.empty()) bytes[random.Source()() % bytes.size()] ^= 1 << random.Source()() % 8;
            break;
        case 1:
            bytes.resize(random.Source()() % (bytes.size() + 3));
            break;
        case 2:
            result.message = SyncMessage(random.Source()());
            break;
        default:
            break;
    }
    return result;
}
