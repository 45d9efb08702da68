#pragma once

#include "online/realname/net/byte_buff.h"
#include "online/realname/net/rpc_enum.h"

// A request to a game-service server, or its reply: a short header and the operation's values.
class NetPack : public BaseByteBuff {
public:
    static constexpr size_t TYPE_INDEX = 0, OPCODE_INDEX = 1, REQ_IDX_INDEX = 3, HEADER_SIZE = 7;

    // Requests have TYPE_TCP. A reply of type BANPACKETTYPE means Err::Banned, and OFFLINEPACKETTYPE means
    // Err::Offline.
    static constexpr uint8_t TYPE_TCP = 135, TYPE_UDP = 136, TYPE_UNRELIABLE = 137, BANPACKETTYPE = 254,
                             OFFLINEPACKETTYPE = 255;

    explicit NetPack(RpcEnum opCode = {});
    explicit NetPack(std::string received);

    uint8_t NetPackType() const { return HeaderField<uint8_t>(TYPE_INDEX); }
    RpcEnum OpCode() const { return RpcEnum(HeaderField<uint16_t>(OPCODE_INDEX)); }
    uint32_t ReqIdx() const { return HeaderField<uint32_t>(REQ_IDX_INDEX); }
    void SetNetPackType(uint8_t type) { SetHeaderField(TYPE_INDEX, type); }
    void SetOpCode(RpcEnum opCode) { SetHeaderField(OPCODE_INDEX, uint16_t(opCode)); }
    void SetReqIdx(uint32_t index) { SetHeaderField(REQ_IDX_INDEX, index); }

    std::string Header() const { return _bytes.substr(0, HEADER_SIZE); }
    std::string Body() const { return Size() > HEADER_SIZE ? _bytes.substr(HEADER_SIZE) : ""; }

    void Clear();  // Clears everything but the request's index.

private:
    // Bytes that are missing from a short packet count as 0.
    template <typename Number>
    Number HeaderField(size_t index) const {
        Number value = 0;
        if (index < Size()) _bytes.copy(reinterpret_cast<char*>(&value), sizeof value, index);
        return value;
    }
    template <typename Number>
    void SetHeaderField(size_t index, Number value) {
        if (Size() < HEADER_SIZE) _bytes.resize(HEADER_SIZE);
        _bytes.replace(index, sizeof value, reinterpret_cast<const char*>(&value), sizeof value);
    }
};
