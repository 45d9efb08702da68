#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/progress_messages.h"

struct UserAttendanceClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserAttendanceRecordAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserAttendanceApi::GetUserAttendanceRecord, {timeZoneOffset});
    }
    auto TakeAttendanceAsync(std::optional<int> dayIndex) const {
        return Call(UserAttendanceApi::TakeAttendance, {dayIndex});
    }
};
