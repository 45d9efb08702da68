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

class LevelUpTabBuilding : public LevelUpTabBase {
public:
    Ref<Image> buildingIcon;
    Ref<Label> levelText, costText, resText;

    std::string GetSelectedIntro() const override;
    std::string_view GetBuildingKey() const override { return _key; }

    RECORD_OF_BASE(LevelUpTabBuilding, LevelUpTabBase, buildingIcon, levelText, costText, resText)

protected:
    // The card shows the first building. The text of the selected card describes all of them.
    void Show(std::span<const std::string> buildings);

    std::string _key, _figures;
};

class LevelUpTabLab : public LevelUpTabBuilding {
public:
    Ref<Object> hallHint;  // Tells that the discovery is a step towards the headquarters' next level.

    RECORD_OF_BASE(LevelUpTabLab, LevelUpTabBuilding, hallHint)

private:
    void OnInit(const LevelUpSelection& selection) override;
    bool LeadsToGreaterHall(const LabItemConfig& discovery) const;
};

// Allows the town one more of a building whose number is limited.
class LevelUpTabAddBuildingCount : public LevelUpTabBuilding {
public:
    Ref<Object> permission;  // Tells that one more may be built. Hidden if the card is locked when the panel opens.

    RECORD_OF_BASE(LevelUpTabAddBuildingCount, LevelUpTabBuilding, permission)

private:
    void OnInit(const LevelUpSelection& selection) override;
    int GetQuality() const override { return QualityOfCard(_key); }
};
