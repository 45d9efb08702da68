#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

namespace MailService {

ENUM(MailErrCode, Ok, PartialOk, Failed);

struct AttachmentProperties {
    std::optional<std::string> Id, Value;
    RECORD(AttachmentProperties, Id, Value)
};

struct Attachment {
    std::optional<std::string> Id;  // An item's id, in decimal digits.
    int64_t Count = 0;
    std::optional<std::vector<AttachmentProperties>> Properties;
    std::optional<std::string> Extra, MinVersion;
    RECORD(Attachment, Id, Count, Properties, Extra, MinVersion)
};

// A mail's content.
struct ApiMailBoxResponse {
    Guid MailBoxId;
    std::optional<std::string> Title, Content, Sender;
    DateTimeOffset SendTime;
    std::optional<std::vector<Attachment>> Attachments;
    DateTimeOffset ExpiredAt;
    std::optional<std::vector<std::string>> Code;
    RECORD(ApiMailBoxResponse, MailBoxId, Title, Content, Sender, SendTime, Attachments, ExpiredAt, Code)
};

struct ApiMailResponse {
    std::optional<ApiMailBoxResponse> MailBox;
    bool IsRead = false, IsAccepted = false;
    RECORD(ApiMailResponse, MailBox, IsRead, IsAccepted)
};

struct GetMailsRequest {
    std::optional<OrderedMap<std::string, std::string>> CustomArgs;
    RECORD(GetMailsRequest, CustomArgs)
};

struct GetMailsResponse {
    std::optional<std::vector<ApiMailResponse>> Mails;
    RECORD(GetMailsResponse, Mails)
};

struct MailListRequest {
    std::optional<std::vector<Guid>> MailBoxIds;
    RECORD(MailListRequest, MailBoxIds)
};

struct MailListResponse {
    MailErrCode ErrCode = MailErrCode::Ok;
    std::optional<std::vector<Guid>> FailedMailBoxIds;
    RECORD(MailListResponse, ErrCode, FailedMailBoxIds)
};

using ReadMailsRequest = MailListRequest;
using AcceptAttachmentsRequest = MailListRequest;
using DeleteMailsRequest = MailListRequest;

// Each reply has its own type, because error messages contain the type's name.
struct ReadMailsResponse : MailListResponse {
    RECORD_OF_BASE(ReadMailsResponse, MailListResponse)
};

struct AcceptAttachmentsResponse : MailListResponse {
    RECORD_OF_BASE(AcceptAttachmentsResponse, MailListResponse)
};

struct DeleteMailsResponse : MailListResponse {
    RECORD_OF_BASE(DeleteMailsResponse, MailListResponse)
};

inline constexpr auto GetMails =
    Operation<GetMailsRequest, GetMailsResponse>(HttpMethod::Post, "/Mail/GetMails").ReadingOnly();
inline constexpr auto ReadMails = Operation<ReadMailsRequest, ReadMailsResponse>(HttpMethod::Post, "/Mail/ReadMails");
inline constexpr auto AcceptAttachments =
    Operation<AcceptAttachmentsRequest, AcceptAttachmentsResponse>(HttpMethod::Post, "/Mail/AcceptAttachments");
inline constexpr auto DeleteMails =
    Operation<DeleteMailsRequest, DeleteMailsResponse>(HttpMethod::Post, "/Mail/DeleteMails");

}  // namespace MailService
