#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct LeaderBuffConfig;

// A buff of a leader. Not used by the game yet.
class HeroSkillItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> NameText, DescriptionText;

    void Init(const LeaderBuffConfig& leaderBuff);

    RECORD(HeroSkillItem, IconImage, NameText, DescriptionText)
};
