#pragma once

#include <string_view>
#include <vector>

#include "online/platform/bridge/native_bridge.h"

namespace PermissionUtil {

// Whether all permissions are granted. Throws if the list is empty or the platform's side fails.
bool CheckPermissions(const NativeBridge& bridge, const std::vector<std::string_view>& permissions);

// Makes the platform ask the player for the permissions. CheckPermissions then tells his answer.
void RequestPermissions(const NativeBridge& bridge, const std::vector<std::string_view>& permissions);

namespace AndroidPermissions {
inline constexpr std::string_view READ_CALENDAR = "android.permission.READ_CALENDAR";
inline constexpr std::string_view WRITE_CALENDAR = "android.permission.WRITE_CALENDAR";
inline constexpr std::string_view CAMERA = "android.permission.CAMERA";
inline constexpr std::string_view WRITE_CONTACTS = "android.permission.WRITE_CONTACTS";
inline constexpr std::string_view GET_ACCOUNTS = "android.permission.GET_ACCOUNTS";
inline constexpr std::string_view READ_CONTACTS = "android.permission.READ_CONTACTS";
inline constexpr std::string_view ACCESS_FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
inline constexpr std::string_view ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
inline constexpr std::string_view RECORD_AUDIO = "android.permission.RECORD_AUDIO";
inline constexpr std::string_view READ_CALL_LOG = "android.permission.READ_CALL_LOG";
inline constexpr std::string_view READ_PHONE_STATE = "android.permission.READ_PHONE_STATE";
inline constexpr std::string_view CALL_PHONE = "android.permission.CALL_PHONE";
inline constexpr std::string_view WRITE_CALL_LOG = "android.permission.WRITE_CALL_LOG";
inline constexpr std::string_view USE_SIP = "android.permission.USE_SIP";
inline constexpr std::string_view PROCESS_OUTGOING_CALLS = "android.permission.PROCESS_OUTGOING_CALLS";
inline constexpr std::string_view ADD_VOICEMAIL = "android.permission.ADD_VOICEMAIL";
inline constexpr std::string_view BODY_SENSORS = "android.permission.BODY_SENSORS";
inline constexpr std::string_view READ_SMS = "android.permission.READ_SMS";
inline constexpr std::string_view RECEIVE_WAP_PUSH = "android.permission.RECEIVE_WAP_PUSH";
inline constexpr std::string_view RECEIVE_MMS = "android.permission.RECEIVE_MMS";
inline constexpr std::string_view RECEIVE_SMS = "android.permission.RECEIVE_SMS";
inline constexpr std::string_view SEND_SMS = "android.permission.SEND_SMS";
inline constexpr std::string_view READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
inline constexpr std::string_view WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
}  // namespace AndroidPermissions

}  // namespace PermissionUtil
