#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct BattleCardConfig;

class BattleCard : public Component {
public:
    Ref<Label> Title, SpriteText, Desc;
    Ref<Image> Icon, QualityImage;
    Ref<Label> QualityNameText, QualityLevelText;

    void Init(const BattleCardConfig& card) const;

    RECORD(BattleCard, Title, SpriteText, Desc, Icon, QualityImage, QualityNameText, QualityLevelText)

private:
    std::string Describe(const BattleCardConfig& card) const;
};
