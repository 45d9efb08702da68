/*
 * Creates packets with a zeroed header and starts reading behind it.
 */
#include "online/realname/net/net_pack.h"

NetPack::NetPack(RpcEnum opCode) : NetPack(std::string(HEADER_SIZE, '\0')) {
    SetNetPackType(TYPE_TCP);
    SetOpCode(opCode);
}

NetPack::NetPack(std::string received) : BaseByteBuff(std::move(received)) { SetPosRead(HEADER_SIZE); }

void NetPack::Clear() {
    // Saved first, because the assignment replaces the header too.
    const uint32_t index = ReqIdx();
    *this = NetPack();
    SetReqIdx(index);
}
