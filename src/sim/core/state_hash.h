#pragma once

#include <algorithm>
#include <bit>
#include <concepts>
#include <cstring>
#include <ranges>
#include <span>
#include <string_view>

#include "engine/record/record.h"

// Folds the state of a match into numbers, to find out in which tick two peers or two builds part. A controller adds
// what all players share and what only concerns its own player apart.
class StateHash {
public:
    template <typename T>
    void Shared(const T& state) {
        Fold(_shared, state);
    }
    template <typename T>
    void Own(const T& state) {
        Fold(_own, state);
    }

    // The same on every peer.
    uint64_t SharedValue() const { return _shared; }

    // The same for every run of one device.
    uint64_t FullValue() const { return std::rotl(_own, 32) ^ _shared; }

private:
    static void Fold(uint64_t& hash, uint64_t value) {
        hash = std::rotl((hash ^ value) * 0x9E3779B97F4A7C15, 29) * 0xBF58476D1CE4E5B9;
    }

    // Eight at a time, for the maps of a match are large.
    static void FoldBytes(uint64_t& hash, std::span<const std::byte> bytes) {
        for (; !bytes.empty(); bytes = bytes.subspan(std::min<size_t>(8, bytes.size()))) {
            uint64_t word = 0;
            std::memcpy(&word, bytes.data(), std::min<size_t>(8, bytes.size()));
            Fold(hash, word);
        }
    }

    template <typename T>
    static constexpr bool IsNumber = std::integral<T> || std::is_enum_v<T>;

    // Records fold their saved fields. Floating-point numbers only serve the screen and are left out.
    template <typename T>
    static void Fold(uint64_t& hash, const T& state) {
        if constexpr (std::floating_point<T>) {
            return;
        } else if constexpr (IsNumber<T>) {
            Fold(hash, uint64_t(int64_t(state)));
        } else if constexpr (Recorded<T>) {
            ForEachField<T>([&](auto field) {
                if constexpr (field.Mark != FieldMark::Unsaved) Fold(hash, field.Of(state));
            });
        } else if constexpr (std::ranges::sized_range<T>) {
            Fold(hash, uint64_t(std::ranges::size(state)));
            if constexpr (std::ranges::contiguous_range<T> && IsNumber<std::ranges::range_value_t<T>>) {
                FoldBytes(hash, std::as_bytes(std::span(state)));
            } else {
                for (const auto& element : state) Fold(hash, element);
            }
        } else if constexpr (requires { state.first, state.second; }) {
            Fold(hash, state.first);
            Fold(hash, state.second);
        } else {  // An optional or a pointer to a record.
            Fold(hash, uint64_t(bool(state)));
            if (state) Fold(hash, *state);
        }
    }

    uint64_t _shared = 1, _own = 1;
};
