/*
 * Connects the match's buffs with the army. Constructing the object is enough: it counts the saved
 * buffs, subscribes to the events and takes over the command for buff cards, and from then on its
 * private handlers do the work.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/base/owner.h"

class ArmyNews;
class Bonds;
class DefenceTowers;
class GameBuffController;
class GameTimer;
class MatchTables;
class Scope;
class SoldierGroups;
class SoldierModel;
struct AddHeroBuff;
struct GameBuffBase;

// Applies the buffs that change the army itself, and adds the players' buff cards.
class ArmyBuffs : public Owner {
public:
    explicit ArmyBuffs(Scope& match);

private:
    void OnInputAddInGameBuff(const AddHeroBuff& command);

    void OnGameBuffAdded(const GameBuffBase& buff);
    void OnGameBuffRemoved(const GameBuffBase& buff);
    // `sign` is 1 for an added buff and -1 for a removed one.
    void AddTerm(const GameBuffBase& buff, int sign);
    void AddFightUnit(int64_t playerId, const std::string& key);
    void UpgradeFightUnit(int64_t playerId, const std::string& key);

    const MatchTables& _tables;
    const GameTimer& _timer;
    GameBuffController& _buffs;
    SoldierModel& _model;
    ArmyNews& _news;
    Bonds& _bonds;
    SoldierGroups& _groups;
    DefenceTowers& _towers;
};
