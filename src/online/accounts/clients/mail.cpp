#include "online/accounts/clients/mail.h"

#include <utility>

#include "online/services/service_call.h"  // Instantiates the calls.

namespace MailService {
namespace {

template <typename Reply>
Task<ApiResult<Reply>> WithFailedMailIds(Task<ApiResult<Reply>> call, Mail::Ids requested) {
    ApiResult<Reply> reply = co_await std::move(call);
    if (reply.IsOk() && !reply.Data().FailedMailBoxIds) {
        std::vector<Guid>& failed = reply.Data().FailedMailBoxIds.emplace();
        if (reply.Data().ErrCode == MailErrCode::Failed && requested) failed = std::move(*requested);
    }
    co_return reply;
}

}  // namespace

MailClient::MailClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, {"Pandrel.MailService.V1"}) {}

Task<ApiResult<GetMailsResponse>> Mail::GetMailsAsync(
    std::optional<OrderedMap<std::string, std::string>> customArgs) const {
    return _client.GetMailsAsync({std::move(customArgs)});
}

Task<ApiResult<ReadMailsResponse>> Mail::ReadMailsAsync(const Ids& mailBoxIds) const {
    return WithFailedMailIds(_client.ReadMailsAsync({mailBoxIds}), mailBoxIds);
}

Task<ApiResult<AcceptAttachmentsResponse>> Mail::AcceptAttachmentsAsync(const Ids& mailBoxIds) const {
    return WithFailedMailIds(_client.AcceptAttachmentsAsync({mailBoxIds}), mailBoxIds);
}

Task<ApiResult<DeleteMailsResponse>> Mail::DeleteMailsAsync(const Ids& mailBoxIds) const {
    return WithFailedMailIds(_client.DeleteMailsAsync({mailBoxIds}), mailBoxIds);
}

}  // namespace MailService
