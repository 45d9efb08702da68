#pragma once

#include <optional>
#include <string>

#include "engine/record/json_dialect.h"
#include "engine/record/record.h"

// Not used by the game yet. JSON messages between devices and a signalling server.

inline constexpr JsonDialect SignalingJson{.foreign = true, .base64Bytes = true, .camelCase = true};

enum class SdpType : int { Offer, Pranswer, Answer, Rollback };

struct SessionDescription {
    SdpType Type = SdpType::Offer;
    std::string Sdp;
    RECORD(SessionDescription, Type, Sdp)
};

struct IceCandidate {
    std::string Candidate;
    std::string SdpMid;
    std::optional<int> SdpMLineIndex;
    RECORD(IceCandidate, Candidate, SdpMid, SdpMLineIndex)
};

struct RegisterMessage {
    std::string Type = "register";
    std::string RoomId;
    std::string ClientId;
    bool IsHost = false;
    RECORD(RegisterMessage, Type, RoomId, ClientId, IsHost)
};

// Sent by the signalling server.
struct MemberChangeMessage {
    std::string Type;  // "join" or "leave"
    std::string ClientId;
    RECORD(MemberChangeMessage, Type, ClientId)
};

struct SDPMessage {
    std::string Type = "msg";
    std::string ClientId;  // The receiver when sent, the sender when received.
    std::optional<SessionDescription> Desc;
    std::optional<IceCandidate> Candidate;
    RECORD(SDPMessage, Type, ClientId, Desc, Candidate)
};
