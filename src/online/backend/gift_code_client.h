#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/store_messages.h"

// Claims what exchanged codes have given; GiftCode::V1::GiftCodeClient exchanges them.
struct GiftCodeClient : BackendClient {
    using BackendClient::BackendClient;
    auto ClaimAttachmentsAsync() const { return Call(GiftCodeApi::ClaimAttachments); }
};
