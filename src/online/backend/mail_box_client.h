#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/store_messages.h"

struct MailBoxClient : BackendClient {
    using BackendClient::BackendClient;
    auto ClaimAttachmentsAsync() const { return Call(MailBoxApi::ClaimAttachments); }
};
