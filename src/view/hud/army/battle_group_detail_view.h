#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/texts/unit_attributes.h"
#include "view/ui/framework/screens/ui_view_base.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

struct DefenceTowerDao;
struct FightUnit;
struct InGameBuffDao;
struct SoldierGroupDao;
struct WeaponConfig;

// The current state of a group of soldiers or a kind of tower. Its values include its buffs.
class BattleGroupDetailView : public UIViewBase {
public:
    Ref<Image> Icon, TeamColorImg;
    Ref<Label> NameText, LevelText, TagText;
    Ref<ProgressBar> HpBar;
    Ref<Object> BuffContent, AttrContent, AttachedWeaponHolder;

    void Init(const SoldierGroupDao& group);
    void Init(const DefenceTowerDao& tower);

    RECORD_OF_BASE(BattleGroupDetailView, UIViewBase, Icon, TeamColorImg, NameText, LevelText, TagText, HpBar,
                   BuffContent, AttrContent, AttachedWeaponHolder)

private:
    // Calls `update` now, then every GroupBtn::UpdateInterval.
    void KeepCurrent(const std::function<void()>& update);
    void UpdateHpBar(const SoldierGroupDao& group);
    void UpdateHpBar(const DefenceTowerDao& tower);
    void ShowHealth(float ratio, Color teamColor);
    void ShowTags(const FightUnit& unit);
    void ShowBuffList(const std::vector<const InGameBuffDao*>& buffs, const AttackBoons& boons);
    void ShowSoldierCount(const SoldierGroupDao& group);
    void ShowAttributes(const UnitValues& unit, const WeaponConfig& weapon, const BuffContainer& buffs);
    Ref<PresetCardDetailItem> InitAttrItem(std::string_view key, std::string_view content, Ref<Object> holder = {});

    Ref<PresetCardDetailItem> _soldierCount;
};

// Open the view of a group or of a kind of tower, even while the player builds.
void ShowBattleGroupDetailView(Scope& scene, const SoldierGroupDao& group);
void ShowBattleGroupDetailView(Scope& scene, const DefenceTowerDao& tower);

// A buff that the player has chosen for a unit, and how often.
class InGameBuffItem : public Component {
public:
    Ref<Image> IconImage;
    Ref<Label> NumText;

    void Init(const InGameBuffDao& buff, const AttackBoons& boons);
    void SetNum(int number);
    int Num() const { return _num; }
    void OnClick();

    RECORD(InGameBuffItem, IconImage, NumText)
    HANDLERS(InGameBuffItem, OnClick)

private:
    std::vector<int> _buffs;  // The buffs' unique ids.
    AttackBoons _boons;
    int _num = 1;
};
