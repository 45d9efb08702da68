/*
 * Fills a screen or a widget with sample content chosen by its key. FillWithSample offers the key
 * to FillPanelWithSample first and turns to Samples only if that declines; the function found
 * there sets up a component on the object or within it. Helpers supply what several samples share:
 * TextOf gives translated text, HallOf and RowOf give data of the local player, and MiddleOfTown
 * gives a spot in the world. That spot is worked out from the camera, so the camera must stand
 * where it is wanted before a sample runs.
 */
#include "screen_sheet/screen_samples.h"

#include <map>

#include "engine/object/get_or_add.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/ui/text/label.h"
#include "screen_sheet/screen_panel_samples.h"
#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "view/hud/alerts/ui_red_area_panel.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_info_panel.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/ui_building_name.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/placing/building_confirm_static_view.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro_panel.h"
#include "view/hud/placing/wall_confirm_view.h"
#include "view/hud/room/chat_view.h"
#include "view/hud/room/microphone_btn.h"
#include "view/hud/room/online_users_panel.h"
#include "view/hud/room/resource_exchange_panel.h"
#include "view/hud/room/resource_exchange_requests.h"
#include "view/hud/room/room_signal_views.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/hud/stock/resource_widgets.h"
#include "view/hud/stock/ui_resource_introduce.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/tips_view_big.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/dialogs/confirm_view.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_text.h"
#include "view/ui/widgets/items/item_component.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

// Serves model_preview and sample_kit, and searches within the screen, so the preview may sit
// deeper inside. The background and the starting angle are set before SetModel, so that they are
// in place when the model is asked for.
void ShowTownHall(Object& screen) {
    auto& preview = *screen.GetWithin<UICameraControllerBase>();
    preview.Background.SetQualityStyle(1);
    preview.InitRotateAngle = 0;
    preview.SetModel("headquarter_2", UICameraControllerBase::PresetEuler::Building, 25);
}

// What a tip points at, or an icon flies to.
RectTransform& AddCounterBeside(Object& screen) {
    // The counter becomes a sibling of the screen and not a child, so it keeps its corner when the
    // screen itself is moved. The screen must have a parent to take it, and each call makes
    // another counter.
    Object& counter = *screen.GetScope().Need<Templates>().Instantiate("kit_counter", *screen.Parent());
    // Behind the screen, so that the counter does not cover the tip or the icon.
    counter.SetSiblingIndex(0);
    counter.GetWithin<Label>()->SetText("318");
    RectTransform::Of(counter).SetPlacement(Anchor::TopLeft, {24, -24}, {96, 44});
    return RectTransform::Of(counter);
}

// Takes the middle of the picture and finds the point of the world seen there, so the answer
// changes when the camera moves. It is the town only while the camera looks at the town.
Vector3 MiddleOfTown(Object& screen) {
    const CameraUtil& camera = screen.GetScope().Get<CameraUtil>();
    return camera.GetScreenWorldPosition(camera.ScreenSize() / 2, 1);
}

// Starts from a point in the world, while FlyFromScreen starts from where the icon itself is. Both
// end at a counter made for the purpose.
void FlyFromTown(Object& screen) {
    screen.Get<FlyingIcon>()->Init(AddCounterBeside(screen), MiddleOfTown(screen), {}, {});
}

void FlyFromScreen(Object& screen) {
    screen.Get<FlyingIconScreenPosOnly>()->Init(screen.Position(), AddCounterBeside(screen), {});
}

void PointAtCounter(Object& screen) {
    auto& tip = *screen.Get<ToolTipsView>();
    tip.Text->SetKey("sample_tip");
    // The label translates the key first and its text is then read back, so ShowTips gets the
    // words and not the key. The copy keeps them whole even if ShowTips writes to the same label.
    tip.ShowTips(AddCounterBeside(screen), std::string(tip.Text->Text()), true);
}

void ShowWound(Object& screen) {
    screen.Get<ProgressBar>()->SetProgress(0.7f);
    // Pins the bar to a fixed point, as there is no wounded unit here for it to follow.
    screen.Get<UISceneFollower>()->followConstantPos = true;
    screen.Get<UISceneFollower>()->constantPos = MiddleOfTown(screen);
}

void ShowCost(Object& screen) {
    screen.Get<UIResourceModifiedView>()->SetResourcePairDontDestroy({"wood", -25}, MiddleOfTown(screen), {});
}

void DescribeWood(Object& screen) { screen.Get<UIResourceIntroduce>()->SetResourceInfo("wood"); }

void OfferClearing(Object& screen) {
    // Init wants a tile, so the point in the world is turned into the index of the tile it lies
    // on.
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(MiddleOfTown(screen));
    screen.Get<ResourceRemoveConfirmView>()->Init(tile, {"wood", 3}, {"food", 2});
}

void DescribeTrees(Object& screen) {
    const auto& tables = screen.GetScope().Need<Configurator>();
    // Takes whichever row comes first, so no key is needed here, but the table must not be empty.
    screen.Get<NaturalResourceIntroView>()->InitByNrResourceConfig(*tables.Get<NrResourceConfig>().begin());
}

void ShowLeaderBuff(Object& screen) {
    // Serves game_info_leader_buff and tab_leader_buff. Both components are asked for, and one
    // that the object lacks is passed over. The card also needs row 5 to be in the table.
    if (const auto node = screen.Get<GameInfoLeaderBuffNode>()) node->Init(1);
    if (const auto card = screen.Get<TabLeaderBuffItem>())
        card->Init(*screen.GetScope().Need<Configurator>().Get<LeaderBuffConfig>().At(5));
}

void OfferResources(Object& screen) { screen.Get<UILevelUpResource>()->SetData({{"wood", 30}, {"food", 20}}); }

void MoveWidgets(Object& screen) {
    for (const auto& [name, from, to] : {std::tuple{"gain", 0.3f, 0.8f}, {"loss", 0.9f, 0.4f}}) {
        // The bar is put at its first value before it is sent to the second, so the move has a
        // known start: gain climbs from 0.3 to 0.8, and loss falls from 0.9 to 0.4.
        screen.FindWithin(name)->Get<ProgressBar>()->SetProgress(from);
        screen.FindWithin(name)->Get<ProgressBar>()->DoFillAmount(to, 3);
    }
    screen.GetWithin<SliderBar>()->SetEnable(true);
    screen.GetWithin<SliderBar>()->SetRatio(0.75f);
    // The lines fan out from one point, one straight and two slanting, so different angles can be
    // seen together.
    for (const float x : {-120.f, 0.f, 120.f}) screen.GetWithin<UILineDrawer>()->AddLine({0, 26}, {x, -26}, 4);
}

// Of a key, or of a Chinese sentence.
std::string TextOf(Object& screen, std::string_view key, const Localization::Arguments& arguments = {}) {
    // Arguments go into the numbered places of the text, {0} first. AnnounceWave passes 3 and 5,
    // so it speaks of wave 3 with 5 still to come.
    return screen.GetScope().Need<Localization>().Translate(key, arguments);
}

void AskToLeave(Object& screen) {
    screen.Get<NewConfirmView>()->ShowView({TextOf(screen, "sample_question")});
    // Called after ShowView, so that showing the question cannot undo it.
    screen.Get<NewConfirmView>()->ShowGameOverHideButton();
}

void ShowNotice(Object& screen) { screen.Get<ConfirmView>()->Show(TextOf(screen, "探索发现了一批敌人正在向我们走来")); }

void ShowNews(Object& screen) { screen.Get<TipsViewBig>()->Init(TextOf(screen, "sample_news")); }

void AnnounceWave(Object& screen) {
    screen.Get<CommonAlterView>()->Init(TextOf(screen, "第{0}波进攻！\n还剩下{1}个波次！", {"3", "5"}));
}

void AnnounceLastWave(Object& screen) {
    screen.Get<WarningAlertView>()->Init(TextOf(screen, "最后一波！！\n敌人倾巢而出！！！"));
}

void ShowLongHint(Object& screen) {
    screen.Get<HintText>()->SetText(TextOf(screen, "当所有玩家都解锁城镇中心的升级科技后，才能升级城镇中心"));
}

void ShowMessage(Object& screen) {
    // The effect is translated by itself before it goes into {0}; otherwise a Chinese phrase could
    // stand inside a translated sentence.
    screen.Get<MessageText>()->SetText(TextOf(screen, "触发了效果：{0}", {TextOf(screen, "本次探索返还全部所需资源")}));
}

// Held still, for it begins beyond the screen.
void ShowChatLine(Object& screen) {
    screen.Get<BulletText>()->SetText(TextOf(screen, "sample_chat"));
    // Stopped only once the text is in place. The scale is then written by hand, so the line is
    // seen at full size whatever it was before.
    screen.Get<BulletText>()->SetEnabled(false);
    screen.SetLocalScale({1, 1, 1});
}

void ShowBox(Object& screen) { screen.Get<TreasureBoxRewardItem>()->Init({15, 1}); }

void ShowRewards(Object& screen) {
    screen.GetWithin<RewardItemListComponent>()->SetRewardItemList({{1, 640}, {5, 12}, {7, 2}, {9, 4}, {15, 1}});
    screen.GetWithin<ItemComponent>()->SetItemData({6, 3});
}

void PlanAHouse(Object& screen) {
    auto& head = *screen.Get<BuildingHeadHolder>();
    const std::string made[] = {"population", "food"};
    // The head gets its place first and its icons afterwards. Five kinds of icon are shown
    // together, with a loss among the gains, so that their places can be compared in one picture.
    head.FollowTarget(MiddleOfTown(screen), {});
    head.ShowProductionBuffIcon(Fix(1.25), made, true);
    head.ShowBuffIcon({"population", 2}, true);
    head.ShowHeroBuffIcon({"food", -1}, true);
    head.ShowExpIcon(5);
    head.ShowResIcon({"food", 6}, true);
}

void ShowPrice(Object& screen) {
    screen.Get<BuildingResourceItem>()->UpdateData("wood", "25", BuildingResourceItem::ItemStyle::cost, true);
    // Comes after UpdateData, so the colour for lacking holds whatever colour UpdateData chose. No
    // stock is compared: the wood is called lacking even if the player has plenty.
    screen.Get<BuildingResourceItem>()->SetTextColor(BuildingResourceItem::TextColorStyle::lacking);
}

void ShowPrices(Object& screen) {
    // Numbers of one to four digits, below and above zero, so the row has to fit both short and
    // long ones. Only the food carries the mark.
    const ResourceKeyPairMark prices[] = {{"food", -1, true}, {"wood", -25}, {"stone", -9999}, {"population", 5}};
    screen.Get<UIBuildingOperationResource>()->ShowData(TextOf(screen, "building_modify_view_upgrade_cost"), prices,
                                                        true);
}

// The local player must have a headquarter, since the result is used without a test. The reference
// leads into the model of the match; callers take the index or the position from it at once and do
// not keep it.
const BuildingDao& HallOf(Object& screen) {
    return *screen.GetScope().Need<MatchView>().Read<BuildingModel>().GetHeadquarter(LocalPlayer);
}

// Hangs the view two units above the hall's position, so that it floats over the building and not
// at its foot. It is a whole sample for building_issue_icon and building_rebuild_view, and the
// first step of others, which therefore need a UISceneFollower as well.
void HangOverHall(Object& screen) {
    screen.Get<UISceneFollower>()->HangOver(HallOf(screen).GetBuildingPos().ToVector3(), {0, 2, 0});
}

void AskToUpgradeHall(Object& screen) {
    screen.Get<BuildingModifyView>()->Init(BuildingUpgradeContext, {HallOf(screen).index});
}

void DescribeHall(Object& screen) { screen.Get<BuildingInfoPanel>()->InitByBuildingDao(HallOf(screen).index); }

// Everything that could ever be offered.
void OfferOperations(Object& screen) {
    HangOverHall(screen);
    // The buttons are switched on without asking what the hall allows, so some may stand here
    // together that do not meet in play. Only the holder's own children are touched, not what lies
    // deeper.
    for (const Ref<Object>& button : screen.Get<BuildingOperationView>()->holder->Children()) button->SetActive(true);
}

void NameHall(Object& screen) {
    HangOverHall(screen);
    screen.Get<UIBuildingName>()->SetName(TextOf(screen, "building_name_headquarter_1"));
    // The level goes in as text and not as a number: one star sprite, repeated three times.
    screen.Get<UIBuildingName>()->SetLevel(Miscs::Repeat(Miscs::ToSpriteName("level_star"), 3));
    screen.Get<UIBuildingName>()->SetBuildPriority(12);
}

void OfferExploration(Object& screen) {
    HangOverHall(screen);
    const TileIndex hall = HallOf(screen).index;
    // Two tiles side by side, so the view has more than a single tile to deal with.
    screen.Get<FogSearcherConfirmView>()->Init({{hall, hall + TileIndex{1, 0}}, -12});
}

void HitOnAllSides(Object& screen) {
    for (const Ref<Image>& side : screen.Get<UIRedAreaPanel>()->redSideList) side->GetObject().SetActive(true);
}

// Placing buildings

const BuildingConfig& RowOf(Object& screen, std::string_view key) {
    // Looks in the tables of the local player and not in the Configurator used above, so the
    // sample shows the values that hold for that player. The key must name a row, as there is
    // nothing to fall back on.
    return *screen.GetScope().Need<MatchView>().Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
}

void DescribeFarm(Object& screen) { screen.Get<BuildingIntroPanel>()->Init(RowOf(screen, "farmland_0")); }

void RefusePlace(Object& screen) {
    using enum BuildingFailedError::ReasonType;
    // Two reasons and two resources are given together, so the view has to lay out more than one
    // of each.
    screen.Get<BuildingConfirmView>()->failedView->SetFailedReason(
        {{TOO_CLOSE, COVERED_CONFLICT}, {{{"wood", 12}, {"stone", 4}}}, ""});
    screen.Get<UISceneFollower>()->HangOver(MiddleOfTown(screen), {});
}

// A component that is already there is kept, so running this twice does not add a second. Nothing
// more is set, and the view shows what it makes of itself.
void OfferPlace(Object& screen) { GetOrAddComponent<BuildingConfirmStaticView>(screen); }

void SteerWall(Object& screen) {
    const Ref<WallPlaceHolder> wall = screen.AddChild("wall")->Add<WallPlaceHolder>();
    const TileIndex meadow = MapAlgorithms::GetTileIndexByPosition(MiddleOfTown(screen)) + TileIndex{0, -7};
    wall->InitTileAt(meadow, RowOf(screen, "wall_0"));
    // Tested after InitTileAt, for if the placeholder is gone by then, the view is left without
    // Init. The wall hangs under the screen, so it belongs to the screen and not to this function.
    if (wall) screen.Get<WallConfirmView>()->Init(*wall);
}

// The other players

void SayHello(Object& line) {
    // Sized by hand, because no chat list is built here to give the line its width.
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {300, 30});
    line.Get<ChatMessageHolder>()->Init({.Message = TextOf(line, "sample_words")});
}

void ShowFriend(Object& card) {
    // A name is shown as it is written, so it goes through SetText. The status goes through
    // SetKey, which translates the sentence and puts 12480 in the place of {0}.
    card.Get<OnlineUserInfoCard>()->UserNameText->SetText("Old Tom of the Hill");
    card.Get<OnlineUserInfoCard>()->UserStatusText->SetKey("得分：{0}", {"12480"});
}

void AskForWood(Object& request) {
    request.Get<ResourceExchangeRequestNode>()->Init(
        {.PlayerId = 7, .Key = "wood", .Count = 120, .PlayerState = {{3, true}}});
}

void ShowExchangedWood(Object& line) {
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {560, 50});
    line.Get<ResourceExchangeResNode>()->Init("wood");
}

void ShowGiftedFriend(Object& button) {
    button.Get<ResourceExchangePlayerNode>()->NameText->SetText("Old Tom of the Hill");
}

// Shared by signal_icon and signal_icon_map. Where there is a follower the mark hangs over the
// town; without one it keeps the place it already has.
void PointAtTown(Object& mark) {
    mark.Get<SignalIcon>()->Init(2, LocalPlayer);
    if (const auto follower = mark.Get<UISceneFollower>()) follower->HangOver(MiddleOfTown(mark), {});
}

void ListenToPlayer(Object& view) { view.Get<TalkIconView>()->SetLeftTime(30); }

// Objects with the same component can share a function, as hint_text and hint_text_external do.
// The key alone decides which function runs, and many of them use their component without a test,
// so a key must be paired with a function that fits its template.
const std::map<std::string_view, void (*)(Object& screen)> Samples = {
    {"building_confirm_static_view", OfferPlace},
    {"building_confirm_view", RefusePlace},
    {"building_head", PlanAHouse},
    {"building_info_panel", DescribeHall},
    {"building_intro_panel", DescribeFarm},
    {"building_issue_icon", HangOverHall},
    {"building_modify_view", AskToUpgradeHall},
    {"building_name", NameHall},
    {"building_operation_resource", ShowPrices},
    {"building_operation_view", OfferOperations},
    {"building_rebuild_view", HangOverHall},
    {"building_resource_item", ShowPrice},
    {"bullet_text", ShowChatLine},
    {"chat_message_holder", SayHello},
    {"common_alert_view", AnnounceWave},
    {"confirm_view", ShowNotice},
    {"exp_flying_icon", FlyFromScreen},
    {"fog_searcher_confirm_view", OfferExploration},
    {"game_info_leader_buff", ShowLeaderBuff},
    {"hint_text", ShowLongHint},
    {"hint_text_external", ShowLongHint},
    {"hud_red_areas", HitOnAllSides},
    {"kit_scene_bar", ShowWound},
    {"level_up_resource", OfferResources},
    {"message_text", ShowMessage},
    {"model_preview", ShowTownHall},
    {"new_confirm_view", AskToLeave},
    {"new_confirm_view_external", AskToLeave},
    {"nr_resource_intro_view", DescribeTrees},
    {"res_modified_view", ShowCost},
    {"online_user_info_card", ShowFriend},
    {"resource_exchange_player_node", ShowGiftedFriend},
    {"resource_exchange_request", AskForWood},
    {"resource_exchange_res_node", ShowExchangedWood},
    {"resource_flying_icon", FlyFromTown},
    {"resource_intro", DescribeWood},
    {"resource_remove_confirm_view", OfferClearing},
    {"sample_kit", ShowTownHall},
    {"sample_rewards", ShowRewards},
    {"sample_widgets", MoveWidgets},
    {"signal_hint", [](Object& hint) { hint.Get<SignalHint>()->Init(0, LocalPlayer); }},
    {"signal_icon", PointAtTown},
    {"signal_icon_map", PointAtTown},
    {"tab_leader_buff", ShowLeaderBuff},
    {"talk_icon_view", ListenToPlayer},
    {"tips_view_big", ShowNews},
    {"tool_tips_view", PointAtCounter},
    {"treasure_box_reward_item", ShowBox},
    {"wall_confirm_view", SteerWall},
    {"warning_alert_view", AnnounceLastWave},
};

}  // namespace

void FillWithSample(std::string_view key, Object& screen) {
    // Panels go first, so a key that stood in both tables would be filled from PanelSamples and
    // never reach the one here.
    if (FillPanelWithSample(key, screen)) return;
    // A key found in neither table is no error: the screen is left as it came, and the caller is
    // not told.
    if (const auto sample = Samples.find(key); sample != Samples.end()) sample->second(screen);
}
