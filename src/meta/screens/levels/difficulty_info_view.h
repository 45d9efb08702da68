#pragma once

#include <vector>

#include "engine/ui/text/label.h"
#include "meta/screens/levels/difficulty_contents.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct DifficultyConfig;

// What a single difficulty adds to the game.
class DifficultyInfoView : public EUIBaseView {
public:
    Ref<Label> TitleText, BuildingHealthText;
    Ref<Object> BuildingHealthTitle, MapTitle, MapHolder, EliteTitle, EliteHolder, BossTitle, BossHolder,
        LeaderBuffTitle, LeaderBuffHolder;

    void Init(const DifficultyConfig& difficulty);

    RECORD_OF_BASE(DifficultyInfoView, EUIBaseView, TitleText, BuildingHealthText, BuildingHealthTitle, MapTitle,
                   MapHolder, EliteTitle, EliteHolder, BossTitle, BossHolder, LeaderBuffTitle, LeaderBuffHolder)

private:
    void ShowIcons(Object& title, Object& holder, std::vector<IconNode> nodes) const;
    std::vector<IconNode> EnemyNodes(const std::vector<int>& enemyIds) const;
};
