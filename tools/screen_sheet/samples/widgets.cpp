#include "engine/template/templates.h"
#include "engine/ui/text/label.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"
#include "view/ui/widgets/items/item_component.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

void ShowTownHall(Object& screen) {
    auto& preview = *screen.GetWithin<UICameraControllerBase>();
    preview.Background.SetQualityStyle(1);
    preview.InitRotateAngle = 0;
    preview.SetModel("headquarter_2", UICameraControllerBase::PresetEuler::Building, 25);
}

// Adds a counter that a tip can point at or an icon can fly to.
RectTransform& AddCounterBeside(Object& screen) {
    Object& counter = *screen.GetScope().Need<Templates>().Instantiate("kit_counter", *screen.Parent());
    counter.SetSiblingIndex(0);
    counter.GetWithin<Label>()->SetText("318");
    RectTransform::Of(counter).SetPlacement(Anchor::TopLeft, {24, -24}, {96, 44});
    return RectTransform::Of(counter);
}

void FlyFromTown(Object& screen) {
    screen.Get<FlyingIcon>()->Init(AddCounterBeside(screen), MiddleOfTown(screen), {}, {});
}

void FlyFromScreen(Object& screen) {
    screen.Get<FlyingIconScreenPosOnly>()->Init(screen.Position(), AddCounterBeside(screen), {});
}

void PointAtCounter(Object& screen) {
    auto& tip = *screen.Get<ToolTipsView>();
    tip.Text->SetKey("sample_tip");
    tip.ShowTips(AddCounterBeside(screen), std::string(tip.Text->Text()), true);
}

void ShowWound(Object& screen) {
    screen.Get<ProgressBar>()->SetProgress(0.7f);
    screen.Get<UISceneFollower>()->followConstantPos = true;
    screen.Get<UISceneFollower>()->constantPos = MiddleOfTown(screen);
}

void MoveWidgets(Object& screen) {
    for (const auto& [name, from, to] : {std::tuple{"gain", 0.3f, 0.8f}, {"loss", 0.9f, 0.4f}}) {
        screen.FindWithin(name)->Get<ProgressBar>()->SetProgress(from);
        screen.FindWithin(name)->Get<ProgressBar>()->DoFillAmount(to, 3);
    }
    screen.GetWithin<SliderBar>()->SetEnable(true);
    screen.GetWithin<SliderBar>()->SetRatio(0.75f);
    for (const float x : {-120.f, 0.f, 120.f}) screen.GetWithin<UILineDrawer>()->AddLine({0, 26}, {x, -26}, 4);
}

void ShowBoxAsReward(Object& screen) {
    screen.Get<TreasureBoxRewardItem>()->Init({15, 1});
    screen.Get<TreasureBoxRewardItem>()->ShowOpeningTime(15);
}

void ShowRewards(Object& screen) {
    screen.GetWithin<RewardItemListComponent>()->SetRewardItemList({{1, 640}, {5, 12}, {7, 2}, {9, 4}, {15, 1}});
    screen.GetWithin<ItemComponent>()->SetItemData({6, 3});
}

void ShowAttribute(Object& line) {
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {212, 30});
    line.Get<PresetCardDetailItem>()->Init("dmg_penetrate", "14×3", PresetCardDetailItem::ItemType::Attribute);
}

}  // namespace

SampleList WidgetsSamples() {
    return {
        {"attack_attr_item", ShowAttribute},
        {"attack_attr_item_fade", ShowAttribute},
        {"exp_flying_icon", FlyFromScreen},
        {"kit_scene_bar", ShowWound},
        {"model_preview", ShowTownHall},
        {"resource_flying_icon", FlyFromTown},
        {"sample_kit", ShowTownHall},
        {"sample_rewards", ShowRewards},
        {"sample_widgets", MoveWidgets},
        {"tool_tips_view", PointAtCounter},
        {"treasure_box_reward_item", ShowBoxAsReward},
    };
}
