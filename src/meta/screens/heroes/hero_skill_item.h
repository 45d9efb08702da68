#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct LeaderBuffConfig;

// Not used by the game yet.
// What a leader brings into a match: its name, and a line for each of its buffs.
class HeroSkillItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> NameText, DescriptionText;

    void Init(const LeaderBuffConfig& leaderBuff);

    RECORD(HeroSkillItem, IconImage, NameText, DescriptionText)
};
