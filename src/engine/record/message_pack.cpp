#include "engine/record/message_pack.h"

#include <msgpack/pack.h>

#include <bit>

namespace {

int AppendPacked(void* bytes, const char* data, size_t size) {
    static_cast<std::string*>(bytes)->append(data, size);
    return 0;
}

msgpack_packer PackerTo(std::string& bytes) { return {&bytes, AppendPacked}; }

}  // namespace

void MessagePackWriter::Nil() {
    msgpack_packer packer = PackerTo(_bytes);
    msgpack_pack_nil(&packer);
}

void MessagePackWriter::Bool(bool value) {
    msgpack_packer packer = PackerTo(_bytes);
    value ? msgpack_pack_true(&packer) : msgpack_pack_false(&packer);
}

void MessagePackWriter::Integer(int64_t value) {
    msgpack_packer packer = PackerTo(_bytes);
    msgpack_pack_int64(&packer, value);
}

void MessagePackWriter::Float(float value) {
    msgpack_packer packer = PackerTo(_bytes);
    msgpack_pack_float(&packer, value);
}

void MessagePackWriter::Text(std::string_view value) {
    msgpack_packer packer = PackerTo(_bytes);
    msgpack_pack_str(&packer, value.size());
    msgpack_pack_str_body(&packer, value.data(), value.size());
}

void MessagePackWriter::BeginArray(size_t size) {
    msgpack_packer packer = PackerTo(_bytes);
    msgpack_pack_array(&packer, size);
}

// This reader does not use the MessagePack library, which would allocate whatever size an array claims.

bool MessagePackReader::TakeNil() {
    if (_left.empty() || uint8_t(_left[0]) != 0xC0) return false;
    _left.remove_prefix(1);
    return true;
}

bool MessagePackReader::Bool() {
    const uint8_t type = TakeByte();
    if (type != 0xC2 && type != 0xC3) throw MessagePackError("no flag");
    return type == 0xC3;
}

int64_t MessagePackReader::Integer(int64_t min, int64_t max) {
    const uint8_t type = TakeByte();
    int64_t value = 0;
    if (type < 0x80 || type >= 0xE0) {
        value = int8_t(type);
    } else if (type >= 0xCC && type <= 0xCF) {
        const uint64_t number = TakeNumber(1 << (type - 0xCC));
        if (number > INT64_MAX) throw MessagePackError("too large a number");
        value = int64_t(number);
    } else if (type >= 0xD0 && type <= 0xD3) {
        const int bytes = 1 << (type - 0xD0), shift = 64 - 8 * bytes;
        value = int64_t(TakeNumber(bytes) << shift) >> shift;
    } else {
        throw MessagePackError("no whole number");
    }
    if (value < min || value > max) throw MessagePackError("a number is out of its range");
    return value;
}

float MessagePackReader::Float() {
    const uint8_t type = _left.empty() ? 0 : uint8_t(_left[0]);
    if (type != 0xCA && type != 0xCB) return float(Integer(INT64_MIN, INT64_MAX));
    TakeByte();
    return type == 0xCA ? std::bit_cast<float>(uint32_t(TakeNumber(4))) : float(std::bit_cast<double>(TakeNumber(8)));
}

std::string_view MessagePackReader::Text() {
    const uint8_t type = TakeByte();
    if (type >= 0xA0 && type < 0xC0) return TakeBytes(type & 0x1F);
    if (type < 0xD9 || type > 0xDB) throw MessagePackError("no text");
    return TakeBytes(TakeNumber(1 << (type - 0xD9)));
}

size_t MessagePackReader::BeginArray() {
    const uint8_t type = TakeByte();
    const bool isShort = type >= 0x90 && type < 0xA0;
    if (!isShort && type != 0xDC && type != 0xDD) throw MessagePackError("no array");
    const uint64_t size = isShort ? type & 0x0F : TakeNumber(type == 0xDC ? 2 : 4);
    if (size > _left.size()) throw MessagePackError("an array is cut off");
    return size_t(size);
}

void MessagePackReader::Skip(int depth) {
    constexpr int DeepestNesting = 32;
    if (depth > DeepestNesting) throw MessagePackError("nested too deeply");
    const uint8_t type = _left.empty() ? 0 : uint8_t(_left[0]);
    if (type == 0xC0 || type == 0xC2 || type == 0xC3) {
        TakeByte();
    } else if (type == 0xCA || type == 0xCB) {
        Float();
    } else if ((type >= 0xA0 && type < 0xC0) || (type >= 0xD9 && type <= 0xDB)) {
        Text();
    } else if ((type >= 0x90 && type < 0xA0) || type == 0xDC || type == 0xDD) {
        for (size_t left = BeginArray(); left > 0; --left) Skip(depth + 1);
    } else {
        Integer(INT64_MIN, INT64_MAX);
    }
}

void MessagePackReader::ExpectEnd() const {
    if (!_left.empty()) throw MessagePackError("something follows the record");
}

uint8_t MessagePackReader::TakeByte() { return uint8_t(TakeNumber(1)); }

uint64_t MessagePackReader::TakeNumber(int bytes) {
    uint64_t number = 0;
    for (const char byte : TakeBytes(uint64_t(bytes))) number = number << 8 | uint8_t(byte);
    return number;
}

std::string_view MessagePackReader::TakeBytes(uint64_t size) {
    if (size > _left.size()) throw MessagePackError("the message is cut off");
    const std::string_view bytes = _left.substr(0, size);
    _left.remove_prefix(size);
    return bytes;
}
