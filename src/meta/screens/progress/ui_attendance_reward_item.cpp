#include "meta/screens/progress/ui_attendance_reward_item.h"

#include "online/player/match_player.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "sim/math/bits_utils.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void UIAttendanceRewardItem::Init(const AttendanceRewardConfig& config) {
    _day = config.day_count;
    TestText->SetKey("第{0}天", {std::to_string(_day + 1)});
    ShowGift(config);
}

// Shows only the first item of the day.
void UIAttendanceRewardItem::ShowGift(const AttendanceRewardConfig& config) const {
    auto& icons = GetScope().Need<PrefabManager>();
    const int itemId = config.item_list.at(0);
    const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(itemId);
    const bool isCard = item && item->IsCard();
    Icon->SetSprite(isCard ? icons.GetItemIconByItemId(itemId) : icons.GetBagItemIconSpriteByIconKey(config.icon));
    const ItemQuality quality = isCard ? item->quality : ItemQuality();
    QualityText->SetText(Descriptions(GetScope()).GetQualityNameColored(int(quality)));
    QualityImg->SetColor(Miscs::GetQualityColor(quality));
    CountText->SetText("×" + std::to_string(config.count_list.at(0)));
}

void UIAttendanceRewardItem::Refresh() const {
    const auto& attendance = PlayerScope(GetScope()).Need<UserAttendanceManager>();
    const bool isTaken = BitsUtils::GetNthBits(attendance.UserAttendanceData()->RewardIndex, _day) == 1;
    const bool canTake = attendance.CanTake(_day);
    button->SetInteractable(canTake, isTaken ? "已领取" : "改日登录即可领取");
    claimed->SetActive(isTaken);
    claimable->SetActive(canTake);
    ClaimText->GetObject().SetActive(isTaken || canTake);
    ClaimText->SetKey(isTaken ? "已领取" : "可领取");
    ClaimText->SetStyle(isTaken ? "small" : "button");
}

void UIAttendanceRewardItem::OnClaimBtnClicked() {
    auto& attendance = PlayerScope(GetScope()).Need<UserAttendanceManager>();
    GetScope().Need<EUIViewManager>().PresentReward(attendance.TakeAttendance(_day));
}
