#pragma once

#include "view/panels/choices/level_up_tab_base.h"

struct AttributeTexts;
struct GameBuffConfig;
struct UnitValues;

// The cards that the army's next level offers.

// A card for soldiers or a tower.
class LevelUpTabUnit : public LevelUpTabBase {
public:
    Ref<Image> Icon;
    Ref<Label> LevelText, TagText;
    Ref<Object> AttrItemHolder, AttachedWeaponHolder;
    std::string attributeItem = "attack_attr_item";  // The template of an attribute's line.

    std::string GetSelectedIntro() const override { return _endingBoons + _selectDescription; }
    BondTags GetBondTag() const override { return _tags; }

    RECORD_OF_BASE(LevelUpTabUnit, LevelUpTabBase, Icon, LevelText, TagText, AttrItemHolder, AttachedWeaponHolder,
                   attributeItem)

protected:
    int GetQuality() const override { return QualityOfCard(_key); }

    // `level` counts from 1.
    void ShowSoldiers(const std::string& prefix, int level, int levelCount);
    void ShowTower(const std::string& key, int level, int levelCount);
    void ShowTags(BondTags tags);
    void ShowAttributes(const AttributeTexts& attributes);
    void ShowPriceOfLastLevel(const LevelUpSelection& selection);

    std::string _selectDescription;

private:
    std::string _key;
    std::string _endingBoons;  // The boons that this card would end. Shown first, because a long text may be cut off.
    BondTags _tags;
};

class LevelUpTabAddSoldierGroup : public LevelUpTabUnit {
    void OnInit(const LevelUpSelection& selection) override;
};

class LevelUpTabUpgradeSoldierGroup : public LevelUpTabUnit {
    void OnInit(const LevelUpSelection& selection) override;
};

class LevelUpTabAddDefenceTower : public LevelUpTabUnit {
    void OnInit(const LevelUpSelection& selection) override;
};

class LevelUpTabUpgradeDefenceTower : public LevelUpTabUnit {
    void OnInit(const LevelUpSelection& selection) override;
};

// A card with buffs, offered for one of the player's units.
class LevelUpTabAddHeroBuff : public LevelUpTabBase {
public:
    Ref<Image> IconImage;
    Ref<Label> DescriptionText;

    std::string GetSelectedIntro() const override { return _endingBoons + _description + _gains; }
    BondTags GetBondTag() const override { return {.tag_1 = _extraTag, .IsAddBond = true}; }

    RECORD_OF_BASE(LevelUpTabAddHeroBuff, LevelUpTabBase, IconImage, DescriptionText)

private:
    void OnInit(const LevelUpSelection& selection) override;
    int GetQuality() const override { return _quality; }
    // The unit's values if it also had these buffs.
    UnitValues ValuesWith(const std::vector<int>& buffs, const std::string& unit) const;
    std::string WhyIdle(const std::string& unit, const GameBuffConfig& buff) const;

    std::string _endingBoons, _description, _extraTag;
    std::string _gains;
    int _quality = 0;
};
