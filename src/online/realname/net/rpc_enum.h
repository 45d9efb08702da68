#pragma once

#include "engine/text/named_enum.h"

// The requests to game-service servers, with the servers' own names. RpcEnumCnt is never sent.
// clang-format off
ENUM(RpcEnum,
    Rpc_regist = 1, Rpc_unregist, Rpc_svr_accept, Rpc_net_error, Rpc_svr_node_join, Rpc_http_node_quit,
    Rpc_recv_player_msg, Rpc_gm_cmd, Rpc_log, Rpc_meta_list, Rpc_update_file, Rpc_reload_csv, Rpc_get_meta,
    Rpc_timestamp, Rpc_center_account_login2, Rpc_center_account_reg2, Rpc_center_platform_reg,
    Rpc_center_reg_if2, Rpc_center_change_password2, Rpc_center_set_game_route2, Rpc_center_set_game_json2,
    Rpc_center_game_info2, Rpc_center_player_login_addr2, Rpc_center_bind_info2, Rpc_center_isvalid_bind_info2,
    Rpc_nric_set2, Rpc_nric_birthday2, Rpc_nric_copy_to2, Rpc_nric_online_time_get2, Rpc_nric_online_time_set2,
    Rpc_set_identity, Rpc_check_identity, Rpc_zoo_register = 100, Rpc_center_account_login,
    Rpc_center_account_reg, Rpc_center_reg_check, Rpc_center_change_password, Rpc_center_bind_info,
    Rpc_login_del_account_cache, Rpc_center_set_game_route, Rpc_login_account_login, Rpc_login_relay_to_center,
    Rpc_login_get_game_list, Rpc_gateway_check_identity = 112, Rpc_gateway_relay_game_login,
    Rpc_gateway_relay_game_create_player, Rpc_gateway_login_token, Rpc_gateway_relay, Rpc_center_create_visitor,
    Rpc_file_delete, Rpc_file_update_list, Rpc_friend_get_friend_list, Rpc_friend_add, Rpc_friend_del,
    Rpc_gateway_to_svr, Rpc_save_download_binary2, Rpc_save_get_meta_info, Rpc_save_upload_binary2,
    Rpc_save_download_data, Rpc_save_upload_binary, Rpc_save_download_binary, Rpc_game_login,
    Rpc_game_create_player, Rpc_game_login_token, Rpc_game_daily_sign_in, Rpc_game_look_over_daily_sign_in,
    Rpc_game_heart_beat, Rpc_game_logout, Rpc_order_success, Rpc_order_info, Rpc_game_get_svr_save = 141,
    Rpc_game_show_player_award, Rpc_game_get_player_award_ok, Rpc_login_bulletin, Rpc_login_move_player_db,
    Rpc_game_move_player_db, Rpc_game_move_player_db2, Rpc_save_check_mac, Rpc_save_unbind_mac_by_email,
    Rpc_center_set_game_json, Rpc_game_check_forbid, Rpc_center_get_game_json, Rpc_save_unbind_mac,
    Rpc_login_send_email, Rpc_center_account_reg_force, Rpc_center_get_account_by_aid,
    Rpc_center_isvalid_bind_info, Rpc_center_get_game_route, Rpc_login_gift_get, Rpc_center_player_login_addr,
    Rpc_center_reg_if, Rpc_center_nric_set, Rpc_center_nric_birthday, Rpc_nric_online_time_get,
    Rpc_nric_online_time_set, Rpc_nric_copy_to, Rpc_nric_get = 168, Rpc_save_get_time_info = 207,
    Rpc_save_unbind_mac2, Rpc_login_sms_code = 215, Rpc_login_sms_check, RpcEnumCnt);
// clang-format on
