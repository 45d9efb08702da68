#pragma once

#include <random>
#include <tuple>

#include "sim/commands/player_commands.h"

// Every command that players can send, for tests that must leave none out.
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

// Values for the fields of commands: small ones, absurd ones and the players 0 to 3.
class RandomFields {
public:
    explicit RandomFields(int seed) : _random(seed) {}

    int64_t Number() {
        switch (_random() % 4) {
            case 0:
                return int64_t(_random()) << 33;
            case 1:
                return -int64_t(_random() % 100);
            default:
                return _random() % 4;
        }
    }

    template <typename T>
    void Fill(T& value) {
        if constexpr (std::integral<T>) {
            value = T(Number());
        } else if constexpr (Recorded<T>) {
            ForEachField<T>([&](auto field) { Fill(field.Of(value)); });
        } else if constexpr (std::is_same_v<T, std::string>) {
            value.assign(_random() % 5, char('a' + _random() % 26));
        } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
            if (_random() % 2) Fill(value.emplace());
        } else {
            value.resize(_random() % 5);
            for (auto& element : value) Fill(element);
        }
    }

    std::mt19937& Source() { return _random; }

private:
    std::mt19937 _random;
};
