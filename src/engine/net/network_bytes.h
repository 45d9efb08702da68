/*
 * Turns numbers into bytes and back for messages between peers. Nothing marks types or lengths, so
 * a reader must ask for the same types in the same order as the writer wrote them.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <type_traits>
#include <vector>

// Writes numbers in network byte order, the highest byte first.
class NetworkWriter {
public:
    template <typename Number>
    NetworkWriter& Write(Number value) {
        // For a uint16_t 0x1234, `left` is 1 and then 0, which appends 0x12 and 0x34.
        for (size_t left = sizeof(Number); left-- > 0;)
            _bytes.push_back(uint8_t(std::make_unsigned_t<Number>(value) >> 8 * left));
        return *this;
    }
    NetworkWriter& WriteBytes(std::span<const uint8_t> bytes) {
        _bytes.insert(_bytes.end(), bytes.begin(), bytes.end());
        return *this;
    }

    size_t Size() const { return _bytes.size(); }
    std::vector<uint8_t> Take() { return std::move(_bytes); }

private:
    std::vector<uint8_t> _bytes;
};

// Thrown when a message from a peer cannot be read.
struct MalformedMessage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class NetworkReader {
public:
    explicit NetworkReader(std::span<const uint8_t> bytes) : _left(bytes) {}

    template <typename Number>
    Number Read() {
        std::make_unsigned_t<Number> value = 0;
        for (const uint8_t byte : ReadBytes(sizeof(Number))) value = std::make_unsigned_t<Number>(value << 8 | byte);
        return Number(value);
    }
    // The result points into the bytes given to the constructor, which must outlive it. A failed
    // read takes nothing, because the check comes before `_left` changes.
    std::span<const uint8_t> ReadBytes(size_t count) {
        if (count > _left.size()) throw MalformedMessage("the message ends too early");
        const auto bytes = _left.first(count);
        _left = _left.subspan(count);
        return bytes;
    }
    std::span<const uint8_t> Rest() { return ReadBytes(_left.size()); }

private:
    std::span<const uint8_t> _left;
};
