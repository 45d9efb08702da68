#pragma once

#include <span>

#include "view/panels/choices/level_up_tab_base.h"

struct LabItemConfig;

// The cards that the town's next level offers.

class LevelUpTabResources : public LevelUpTabBase {
public:
    Ref<Label> resText;
    Ref<Image> band;

    void Refresh() override;
    std::string GetSelectedIntro() const override;

    RECORD_OF_BASE(LevelUpTabResources, LevelUpTabBase, resText, band)

private:
    void OnInit(const LevelUpSelection& selection) override;

    std::vector<ResourceKeyPair> _resourceList;
};

// A building: its picture, its level, what it takes and what it brings.
class LevelUpTabBuilding : public LevelUpTabBase {
public:
    Ref<Image> buildingIcon;
    Ref<Label> levelText, costText, resText;

    std::string GetSelectedIntro() const override;
    std::string_view GetBuildingKey() const override { return _key; }

    RECORD_OF_BASE(LevelUpTabBuilding, LevelUpTabBase, buildingIcon, levelText, costText, resText)

protected:
    // The first of the buildings. The others are described once it is selected.
    void Show(std::span<const std::string> buildings);

    std::string _key, _figures;
};

class LevelUpTabLab : public LevelUpTabBuilding {
public:
    Ref<Object> hallHint;  // Shown on the way to the hall's next level.

    RECORD_OF_BASE(LevelUpTabLab, LevelUpTabBuilding, hallHint)

private:
    void OnInit(const LevelUpSelection& selection) override;
    bool LeadsToGreaterHall(const LabItemConfig& discovery) const;
};

// One more of a building that is granted one by one.
class LevelUpTabAddBuildingCount : public LevelUpTabBuilding {
public:
    Ref<Object> permission;  // Says that one more may be built, unless the card is locked.

    RECORD_OF_BASE(LevelUpTabAddBuildingCount, LevelUpTabBuilding, permission)

private:
    void OnInit(const LevelUpSelection& selection) override;
    int GetQuality() const override { return QualityOfCard(_key); }
};
