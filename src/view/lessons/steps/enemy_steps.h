#pragma once

#include "view/lessons/steps/finger_steps.h"

// Steps about fights, research and exploration.

class SpawnStep : public GuideStepAction {
protected:
    using Way = std::pair<TileIndex, TileIndex>;
    SpawnStep(std::vector<Way> ways, SpawnEnemies wave) : _ways(std::move(ways)), _wave(std::move(wave)) {}

private:
    void Act() override;

    // The enemies fill the rectangle between the two tiles of a pair.
    // If both tiles are the same, they fill a band from there to the end of the map.
    const std::vector<Way> _ways;
    const SpawnEnemies _wave;
};

class GuideStepSpawnIdleEnemy : public SpawnStep {
public:
    GuideStepSpawnIdleEnemy(TileIndex startIndex, int id, int count);
};

// Not used by the game yet.
class GuideStepSpawnEnemy : public SpawnStep {
public:
    GuideStepSpawnEnemy(TileIndex startIndex, int id, int count);
};
class GuideStepSpawnManyEnemy : public SpawnStep {
public:
    GuideStepSpawnManyEnemy(std::vector<Way> indexes, std::vector<int> ids, std::vector<int> counts);
};

class GuideStepWakeUpEnemy : public GuideStepAction {
    void Act() override { Stage().match.Send(WakeUpEnemies()); }
};

class GuideStepWaitDefeatEnemy : public GuideStepBase {
public:
    bool CheckFinish() override { return Stage().EnemyCount() < 1; }

private:
    void OnEnter() override {}
};

class GuideStepMoveSoldier : public GuideStepBase {
public:
    GuideStepMoveSoldier(TileIndex targetIndex, int groupId, bool moveAll)
        : _targetIndex(targetIndex), _groupId(groupId), _moveAllSoldier(moveAll) {}

    void OnUpdate() override;
    bool CheckBreak() override { return breaked && !finished; }

private:
    static constexpr float RingRadius = 4;

    void OnEnter() override;

    const TileIndex _targetIndex;
    const int _groupId;
    const bool _moveAllSoldier;
};

// Not used by the game yet.
class GuideStepUpgradeSoldierGroupToBeforeMax : public GuideStepAction {
public:
    explicit GuideStepUpgradeSoldierGroupToBeforeMax(int groupId) : _groupId(groupId) {}

private:
    void Act() override;

    const int _groupId;
};

// Not used by the game yet.
class GuideStepUnlockLabItem : public GuideStepAction {
public:
    explicit GuideStepUnlockLabItem(std::string key) : _labItemKey(std::move(key)) {}

private:
    void Act() override { Stage().match.Send(UnlockLab{.key = _labItemKey}); }

    const std::string _labItemKey;
};

// Gives the player the whole price of the offered exploration if he cannot pay it.
class GuideStepAddResearchResourceIfNotEnough : public GuideStepBase {
    void OnEnter() override;
};

class GuideStepUnlockTile : public GuideStepBase {
public:
    GuideStepUnlockTile(TileIndex guideTarget, std::string dialogKey)
        : GuideTarget(guideTarget), _dialogKey(std::move(dialogKey)) {}

    TileIndex TileUnlockTarget() const override { return GuideTarget; }
    void OnUpdate() override { Stage().KeepAskingFor(_dialogKey); }

protected:
    void OnEnter() override;
    void OnBreak() override { Stage().StopTalking(); }

    TileIndex GuideTarget;

private:
    const std::string _dialogKey;
};

class GuideStepUnlockTileByEnemyHint : public GuideStepUnlockTile {
public:
    explicit GuideStepUnlockTileByEnemyHint(std::string dialogKey)
        : GuideStepUnlockTile(GuideSystem::NoTile, std::move(dialogKey)) {}

private:
    void OnEnter() override;
};

// Not used by the game yet.
class GuideStepUnlockTileConfirm : public GuideStepFingerClickButton {
public:
    explicit GuideStepUnlockTileConfirm(TileIndex target)
        : GuideStepFingerClickButton(GuideMarkType::FogSearchConfirmButton, TargetNullAction::NullBreak),
          _guideTarget(target) {}

    TileIndex TileUnlockTarget() const override { return _guideTarget; }

private:
    const TileIndex _guideTarget;
};
