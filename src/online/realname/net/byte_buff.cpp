/*
 * Reads and writes texts and raw bytes at a position that moves only when enough bytes are left.
 */
#include "online/realname/net/byte_buff.h"

#include <bit>

#include "engine/text/utf8.h"

static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

void BaseByteBuff::WriteString(std::string_view text) {
    const auto length = uint16_t(text.size());
    WriteUInt16(length);
    WriteBuf(text.substr(0, length));
}

std::string BaseByteBuff::ReadString() {
    std::string text = ReadBytes(ReadUInt16());
    return IsUtf8(text) ? text : EncodeUtf8(DecodeUtf8(text));
}

// With 3 bytes left, a request for 5 returns 5 zero bytes, sets RanShort and leaves the position
// unchanged.
std::string BaseByteBuff::ReadBytes(size_t length) {
    if (_readAt + length > Size()) {
        _ranShort = true;
        return std::string(length, '\0');
    }
    // `exchange` yields the old position while storing the new one.
    return _bytes.substr(std::exchange(_readAt, _readAt + length), length);
}

void BaseByteBuff::ReadTo(char* target, size_t size) {
    if (_readAt + size > Size()) {
        _ranShort = true;
    } else {
        _bytes.copy(target, size, std::exchange(_readAt, _readAt + size));
    }
}
