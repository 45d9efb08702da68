#pragma once

#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "online/accounts/clients/mail_messages.h"
#include "online/services/service_client.h"

namespace MailService {

struct MailClient : ServiceClient {
    MailClient(std::string baseUrl, HttpClient& http);

    auto GetMailsAsync(const GetMailsRequest& body, std::stop_token stop = {}) const {
        return Call(GetMails, body, stop);
    }
    auto ReadMailsAsync(const ReadMailsRequest& body, std::stop_token stop = {}) const {
        return Call(ReadMails, body, stop);
    }
    auto AcceptAttachmentsAsync(const AcceptAttachmentsRequest& body, std::stop_token stop = {}) const {
        return Call(AcceptAttachments, body, stop);
    }
    auto DeleteMailsAsync(const DeleteMailsRequest& body, std::stop_token stop = {}) const {
        return Call(DeleteMails, body, stop);
    }
};

// Wraps MailClient, so that callers need no request objects.
class Mail {
public:
    using Ids = std::optional<std::vector<Guid>>;

    explicit Mail(HttpClient& http) : _client(http.BaseAddress(), http) {}

    Task<ApiResult<GetMailsResponse>> GetMailsAsync(
        std::optional<OrderedMap<std::string, std::string>> customArgs) const;

    // FailedMailBoxIds is never null in the replies of these calls.
    Task<ApiResult<ReadMailsResponse>> ReadMailsAsync(const Ids& mailBoxIds) const;
    Task<ApiResult<AcceptAttachmentsResponse>> AcceptAttachmentsAsync(const Ids& mailBoxIds) const;
    Task<ApiResult<DeleteMailsResponse>> DeleteMailsAsync(const Ids& mailBoxIds) const;

private:
    MailClient _client;
};

}  // namespace MailService
