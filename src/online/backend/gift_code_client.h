#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/store_messages.h"

// Claims the gifts of exchanged codes. GiftCode::V1::GiftCodeClient exchanges the codes.
struct GiftCodeClient : BackendClient {
    using BackendClient::BackendClient;
    auto ClaimAttachmentsAsync() const { return Call(GiftCodeApi::ClaimAttachments); }
};
