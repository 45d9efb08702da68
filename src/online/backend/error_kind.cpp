#include "online/backend/error_kind.h"

#include <algorithm>
#include <iterator>

namespace {

struct ErrorMessage {
    ErrorKind kind;
    std::string_view text;
};

constexpr ErrorMessage ErrorMessages[] = {
    {ErrorKind::INVALID_INPUT, "无效的输入"},
    {ErrorKind::TEMPORARY_UNAVAILABLE, "暂时不可用"},
    {ErrorKind::INTERNAL_ERROR, "发生了未知的错误"},
    {ErrorKind::INVALID_PLAYER_ICON_INDEX, "无效的玩家头像"},
    {ErrorKind::INVALID_USER_NAME, "昵称中包含非法字符，请检查输入"},
    {ErrorKind::DUPLICATE_RECORDS, "用户数据已存在"},
    {ErrorKind::USER_NAME_LENGTH_LIMIT, "昵称最多六位数"},
    {ErrorKind::USER_NAME_ALREADY_EXIST, "该昵称已存在，请换一个昵称再试"},
    {ErrorKind::NO_USER_RECORDS, "未找到用户数据"},
    {ErrorKind::NO_COMMODITY_CONFIG, "未找到对应的商城配置"},
    {ErrorKind::COIN_NOT_ENOUGH, "所需钱币不足"},
    {ErrorKind::DIAMOND_NOT_ENOUGH, "所需玉璧不足"},
    {ErrorKind::NO_ITEM_CONFIG, "未找到对应的物品配置"},
    {ErrorKind::WRONG_PAYMENT_OPTION, "无效的购买选项"},
    {ErrorKind::WRONG_USER_LEVEL, "无效的用户等级"},
    {ErrorKind::USER_LEVEL_NOT_ENOUGH, "等级不足"},
    {ErrorKind::HASH_VERIFY_FAILED, "数据校验失败"},
    {ErrorKind::BAD_MESSAGE_FORMAT, "无效的数据格式"},
    {ErrorKind::MESSAGE_INVALID, "数据已失效"},
    {ErrorKind::CARD_INVALID_LEVEL, "无效的卡牌等级"},
    {ErrorKind::EXP_NOT_ENOUGH, "升级所需卡牌数量不足"},
    {ErrorKind::NO_USER_ASSET, "未找到用户数据"},
    {ErrorKind::NO_SOLDIER_CARD_CONFIG, "未找到对应的卡牌配置"},
    {ErrorKind::CARD_ALREADY_MAX_LEVEL, "当前卡牌已达最大等级"},
    {ErrorKind::INVALID_ARGUMENT, "无效的参数"},
    {ErrorKind::ITEM_NOT_ENOUGH, "所需的物品数量不足"},
    {ErrorKind::NO_ITEM_TYPE_FOUND, "未找到对应的物品类型"},
    {ErrorKind::NO_BUILDING_CARD_CONFIG, "未找到对应的卡牌配置"},
    {ErrorKind::TREASURE_BOX_NOT_TIME_YET, "宝箱开启时间未到"},
    {ErrorKind::NO_KEY_TO_OPEN_BOX, "开启宝箱所需钥匙不足"},
    {ErrorKind::TREASURE_BOX_ALREADY_OPENING, "该宝箱已在开启中"},
    {ErrorKind::OTHER_TREASURE_BOX_OPENING, "其他宝箱正在开启"},
    {ErrorKind::TREASURE_BOX_NOT_UNLOCK, "请先解锁宝箱"},
    {ErrorKind::NO_PARAM_CONFIG, "未找到对应的参数配置"},
    {ErrorKind::CANNOT_OPEN_BOX_BY_KEY, "该宝箱无法使用钥匙开启"},
    {ErrorKind::INVALID_CONFIG, "无效的配置"},
    {ErrorKind::HERO_CARD_NOT_ENOUGH, "未达到解锁该领袖所需的最小卡牌数量"},
    {ErrorKind::HERO_ALREADY_EXIST, "已拥有该领袖，无需重复解锁"},
    {ErrorKind::REPEAT_BUYING, "已买过该商品"},
    {ErrorKind::LEVEL_REWARD_ALREADY_CLAIMED, "等级奖励已被领取"},
    {ErrorKind::CARD_UPGRADE_FAILED, "卡牌升级异常"},
};

}  // namespace

std::string_view ErrorHandler::GetErrorMessage(ErrorKind errorKind) {
    const auto found = std::ranges::find(ErrorMessages, errorKind, &ErrorMessage::kind);
    return found == std::end(ErrorMessages) ? "" : found->text;
}
