#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct LeaderBuffConfig;

// Not used by the game yet. A buff of a leader: its name, and a line for each of its effects.
class HeroSkillItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> NameText, DescriptionText;

    void Init(const LeaderBuffConfig& leaderBuff);

    RECORD(HeroSkillItem, IconImage, NameText, DescriptionText)
};
