#pragma once

#include <span>

#include "view/panels/choices/level_up_tab_base.h"

struct BuildingConfig;

// The cards that the town's next level offers.

class LevelUpTabResources : public LevelUpTabBase {
public:
    Ref<Label> resText;

    std::string GetSelectedIntro() const override;

    RECORD_OF_BASE(LevelUpTabResources, LevelUpTabBase, resText)

private:
    void OnInit(const LevelUpSelection& selection) override;

    std::vector<ResourceKeyPair> _resourceList;
};

// A building: its picture, its level, and what it makes.
class LevelUpTabBuilding : public LevelUpTabBase {
public:
    Ref<Image> buildingIcon;
    Ref<Label> levelText, resText;

    std::string GetSelectedIntro() const override;

    RECORD_OF_BASE(LevelUpTabBuilding, LevelUpTabBase, buildingIcon, levelText, resText)

protected:
    // The first of the buildings, with what all of them make.
    void Show(std::span<const std::string> buildings);

    std::string _key;
};

class LevelUpTabLab : public LevelUpTabBuilding {
    void OnInit(const LevelUpSelection& selection) override;
};

// One more of a building that is granted one by one.
class LevelUpTabAddBuildingCount : public LevelUpTabBuilding {
    void OnInit(const LevelUpSelection& selection) override;
    int GetQuality() const override { return QualityOfCard(_key); }
};
