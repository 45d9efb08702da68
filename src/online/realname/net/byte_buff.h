#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

// A buffer in the servers' format. Numbers are little-endian. Each text follows its length in bytes.
class BaseByteBuff {
public:
    BaseByteBuff() = default;
    explicit BaseByteBuff(std::string bytes) : _bytes(std::move(bytes)) {}

    const std::string& Buffer() const { return _bytes; }
    std::string LeftBuf() const { return _readAt < Size() ? _bytes.substr(_readAt) : ""; }
    size_t Size() const { return _bytes.size(); }
    void SetPosRead(size_t position) { _readAt = position; }

    void WriteBool(bool value) { Write<uint8_t>(value); }
    void WriteInt8(int8_t value) { Write(value); }
    void WriteUInt8(uint8_t value) { Write(value); }
    void WriteInt16(int16_t value) { Write(value); }
    void WriteUInt16(uint16_t value) { Write(value); }
    void WriteInt32(int32_t value) { Write(value); }
    void WriteUInt32(uint32_t value) { Write(value); }
    void WriteInt64(int64_t value) { Write(value); }
    void WriteUInt64(uint64_t value) { Write(value); }
    void WriteFloat(float value) { Write(value); }
    void WriteDouble(double value) { Write(value); }
    void WriteString(std::string_view text);  // Writes the length with 16 bits. Keeps only size % 65536 bytes.
    void WriteBuf(std::string_view bytes) { _bytes += bytes; }

    bool ReadBool() { return Read<uint8_t>() != 0; }
    int8_t ReadInt8() { return Read<int8_t>(); }
    uint8_t ReadUInt8() { return Read<uint8_t>(); }
    int16_t ReadInt16() { return Read<int16_t>(); }
    uint16_t ReadUInt16() { return Read<uint16_t>(); }
    int32_t ReadInt32() { return Read<int32_t>(); }
    uint32_t ReadUInt32() { return Read<uint32_t>(); }
    int64_t ReadInt64() { return Read<int64_t>(); }
    uint64_t ReadUInt64() { return Read<uint64_t>(); }
    float ReadFloat() { return Read<float>(); }
    double ReadDouble() { return Read<double>(); }
    std::string ReadString();  // Replaces invalid UTF-8 with U+FFFD.
    std::string ReadBytes(size_t length);

    // Whether something was read beyond the end. If so, discard everything that was read.
    bool RanShort() const { return _ranShort; }

protected:
    template <typename Number>
    void Write(Number value) {
        WriteBuf({reinterpret_cast<const char*>(&value), sizeof value});
    }
    template <typename Number>
    Number Read() {
        Number value = 0;
        ReadTo(reinterpret_cast<char*>(&value), sizeof value);
        return value;
    }
    void ReadTo(char* target, size_t size);  // Leaves `target` unchanged if there are not enough bytes.

    std::string _bytes;

private:
    size_t _readAt = 0;
    bool _ranShort = false;
};
