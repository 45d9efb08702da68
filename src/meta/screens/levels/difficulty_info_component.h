#pragma once

#include <deque>

#include "engine/ui/text/label.h"
#include "meta/screens/levels/difficulty_contents.h"

// Shows what the player can meet at the selected difficulty.
class DifficultyInfoComponent : public Component {
public:
    Ref<Object> BuildingHealthTitle, MapTitle, MapHolder, EnemyTitle, EnemyHolder, LeaderBuffTitle, LeaderBuffHolder;
    Ref<Label> BuildingHealthText;

    void Init(int difficulty);

    RECORD(DifficultyInfoComponent, BuildingHealthTitle, MapTitle, MapHolder, EnemyTitle, EnemyHolder, LeaderBuffTitle,
           LeaderBuffHolder, BuildingHealthText)

private:
    void Updated() override;

    void ShowBuildingHealth(int highestDifficulty);
    void ShowMaps();
    void ShowEnemies();
    void ShowLeaderBuffs(int highestDifficulty);

    int _difficulty = -1;
    std::deque<std::function<void()>> _icons;  // Calls that each add one icon. One of them runs in each frame.
};
