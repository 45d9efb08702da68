#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <concepts>
#include <cstring>
#include <ranges>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/type_name.h"
#include "engine/record/record.h"
#include "sim/core/state_dump.h"

// Hashes the state of a match, to find the tick in which two peers or two builds diverge.
class StateHash {
public:
    StateHash() = default;
    explicit StateHash(StateDump& dump) : _dump(&dump) {}  // Also dumps all that is added.

    template <typename T>
    void Shared(std::string_view name, const T& state) {
        Add(_shared, name, state);
    }
    template <typename T>
    void Own(std::string_view name, const T& state) {
        Add(_own, name, state);
    }

    // Records need no name: their fields have names.
    void Shared(const Recorded auto& record) { Shared("", record); }
    void Own(const Recorded auto& record) { Own("", record); }

    // Adds all components that an ECS query finds, entity by entity.
    void SharedColumns(std::string_view name, auto&& query);

    // While a section exists, its name is part of the path of all dumped lines.
    class [[nodiscard]] Section {
    public:
        Section(StateDump* dump, auto name) : _dump(dump) {
            if (_dump) _dump->Enter(name());
        }
        ~Section() {
            if (_dump) _dump->Leave();
        }
        Section(const Section&) = delete;
        Section& operator=(const Section&) = delete;

    private:
        StateDump* _dump;
    };
    Section Enter(const std::type_info& type) {
        return {_dump, [&] { return TypeName(type); }};
    }
    template <typename... Arguments>
    Section Enter(fmt::format_string<const Arguments&...> name, const Arguments&... arguments) {
        return {_dump, [&] { return fmt::format(name, arguments...); }};
    }

    // The same on all devices of a cooperation match.
    uint64_t SharedValue() const { return _shared; }

    // The hash of the whole state, including what may differ between the devices.
    uint64_t FullValue() const { return std::rotl(_own, 32) ^ _shared; }

private:
    struct Folding {
        void Enter(auto) {}
        void Leave() {}
        void Write(int64_t number) {
            hash = std::rotl((hash ^ uint64_t(number)) * 0x9E3779B97F4A7C15, 29) * 0xBF58476D1CE4E5B9;
        }
        void Write(Fix number) { Write(number.Raw()); }
        void Write(std::string_view text) {
            Write(std::ssize(text));
            WriteBytes(std::as_bytes(std::span(text)));
        }

        // Eight bytes at a time, because the maps of a match are large.
        void WriteBytes(std::span<const std::byte> bytes) {
            for (; !bytes.empty(); bytes = bytes.subspan(std::min<size_t>(8, bytes.size()))) {
                int64_t word = 0;
                std::memcpy(&word, bytes.data(), std::min<size_t>(8, bytes.size()));
                Write(word);
            }
        }

        uint64_t hash;
    };

    template <typename T>
    static constexpr bool IsNumber = std::integral<T> || std::is_enum_v<T>;

    template <typename T>
    void Add(uint64_t& hash, std::string_view name, const T& state);

    // Hash and dump share one walk, so that both cover the same values.
    template <typename Sink, typename T>
    static void Walk(Sink& sink, const T& state);
    static void WalkInto(auto& sink, auto name, const auto& state) {
        sink.Enter(name);
        Walk(sink, state);
        sink.Leave();
    }

    uint64_t _shared = 1, _own = 1;
    StateDump* _dump = nullptr;
};

void StateHash::SharedColumns(std::string_view name, auto&& query) {
    const auto addComponent = [this](const auto& component) {
        const Section section = Enter(typeid(component));
        Shared("", component);
    };
    const Section section = Enter("{}", name);
    Shared("size", query.Count());
    query.ForEach([&](int number, const auto&... components) {
        const Section entity(_dump, [number] { return size_t(number); });
        (addComponent(components), ...);
    });
}

template <typename T>
void StateHash::Add(uint64_t& hash, std::string_view name, const T& state) {
    Folding folding = {hash};
    Walk(folding, state);
    hash = folding.hash;
    if (!_dump) return;
    _dump->SetOwn(&hash == &_own);
    WalkInto(*_dump, name, state);
}

// Visits a record's saved fields, but no floating-point numbers.
template <typename Sink, typename T>
void StateHash::Walk(Sink& sink, const T& state) {
    if constexpr (std::floating_point<T>) {
        return;
    } else if constexpr (IsNumber<T>) {
        sink.Write(int64_t(state));
    } else if constexpr (std::same_as<T, Fix>) {
        sink.Write(state);
    } else if constexpr (std::same_as<T, std::string>) {
        sink.Write(std::string_view(state));
    } else if constexpr (Recorded<T>) {
        ForEachField<T>([&](auto field) {
            if constexpr (field.Mark != FieldMark::Unsaved) WalkInto(sink, field.name, field.Of(state));
        });
    } else if constexpr (std::ranges::sized_range<T>) {
        WalkInto(sink, "size", std::ranges::size(state));
        if constexpr (std::same_as<Sink, Folding> && std::ranges::contiguous_range<T> &&
                      IsNumber<std::ranges::range_value_t<T>>) {
            sink.WriteBytes(std::as_bytes(std::span(state)));
        } else {
            size_t place = 0;
            for (const auto& element : state) WalkInto(sink, place++, element);
        }
    } else if constexpr (requires { state.first, state.second; }) {
        WalkInto(sink, "key", state.first);
        WalkInto(sink, "value", state.second);
    } else {  // An optional or a pointer to a record.
        WalkInto(sink, "present", bool(state));
        if (state) Walk(sink, *state);
    }
}
