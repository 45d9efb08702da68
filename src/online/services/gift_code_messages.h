#pragma once

#include <string>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

struct ExchangeRequest {
    std::string Code;
    RECORD(ExchangeRequest, NotNull(Code))
};

struct ExchangeReply {
    Guid Id;
    std::string Content;
    RECORD(ExchangeReply, Id, Content)
};

namespace GiftCode::V1 {

enum ErrorCode : int {
    DuplicateExchange = 20000,
    VersionInvalid,
    ChannelInvalid,
    UnderStock,
    OutOfDate,
    Offline,
    CodeInvalid,
    BusyStatus,
    ErrorUnknown,
    GiftIdLimit,
};

}  // namespace GiftCode::V1

namespace GiftCodeApi {
inline constexpr auto Exchange =
    Operation<ExchangeRequest, ExchangeReply>(HttpMethod::Post, "/v1/GiftCode/Exchange").TriedOffline();
}

namespace ScheduleApi {
inline constexpr Operation<Nothing, Nothing> RefreshStockInfoGet{HttpMethod::Get, "/v1/Schedule/RefreshStockInfo"};
inline constexpr Operation<Nothing, Nothing> RefreshStockInfoPost{HttpMethod::Post, "/v1/Schedule/RefreshStockInfo"};
}  // namespace ScheduleApi
