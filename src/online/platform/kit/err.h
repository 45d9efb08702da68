#pragma once

#include <string>

#include "engine/text/named_enum.h"

// Error codes. In a NetPack, a code is a 16-bit number.
// clang-format off
ENUM(Err,
    ConnectError, Success, Unknow_error, Not_in_the_time_zone, Not_found, Svr_not_working, Operate_too_often,
    Data_repeat, Version_not_match, Convert_err, Invalid, Is_forbidden, Passwd_err = 100, Account_mismatch_passwd,
    Account_forbidden, Account_repeat, Account_format_err, Passwd_format_err, BindInfo_format_err,
    BindInfo_already_in_use, Account_had_been_bound, None_free_game_server, None_center_server, None_login_server,
    None_gateway, None_game_server, None_battle_server, None_chat_server, None_file_server, None_friend_server,
    None_save_server, None_cross_server, None_sdk_server, Token_verify_err, Account_have_none_player, Sign_failed,
    Record_upload_failed, Record_cannot_find, Record_mac_already_bind, Record_bind_limit,
    Account_without_bind_info, Already_get_it, Pf_id_not_match, LoginSvr_not_match, GameInfo_set_fail,
    Name_format_err, Create_Player_failed, Email_try_send_please_check, Login_queue_full, Phone_not_verify,
    Email_not_verify, Email_unreachable, Email_format_err, Account_not_found, Record_bind_max, Change_times_max,
    Account_none, BindInfo_had_been_bound, Net_err_try_again, SMS_unreachable, Closed_by_gm, Phone_format_err,
    NRIC_not_match, ThirdParty_err, Owned, remoteCloudSaveDataBroke = 9000, Banned, Offline, ChangeLoginSvrTooMuch,
    UnExpectedException, DataHashChanged);
// clang-format on

namespace ErrCodeLocalize {

// Returns a Chinese text for Localization::Translate, or the code's name if it has no text.
std::string GetMessage(Err errCode);

}  // namespace ErrCodeLocalize
