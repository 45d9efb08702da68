#pragma once

#include <array>
#include <atomic>
#include <span>
#include <utility>
#include <vector>

class PassOutputBase;

// The part of a parallel pass that a thread works on.
struct alignas(64) PassPart {
    static constexpr int MaxCount = 64;

    int number = 0;                        // 0 for the first part of the pass.
    std::vector<PassOutputBase*> outputs;  // Containers to call EndPass on. Each is in the list of only one thread.

    static inline constinit thread_local PassPart* Current = nullptr;  // The part of this thread. Null outside a pass.
};

class PassOutputBase {
public:
    virtual ~PassOutputBase() = default;
    virtual void EndPass() = 0;
};

// Base of the containers that parallel jobs fill without locks.
// Values that are appended in a pass appear at its end, in the same order as without threads.
template <typename T>
class PassOutput : private PassOutputBase {
protected:
    void Append(T value) {
        PassPart* part = PassPart::Current;
        if (!part) return Take({&value, 1});
        std::vector<T>& values = _parts[part->number].values;
        if (values.empty() && !_filled.exchange(true)) part->outputs.push_back(this);
        if (values.capacity() == 0) values.reserve(FirstRoom);
        values.push_back(std::move(value));
    }

    virtual void Take(std::span<T> values) = 0;

private:
    // The initial capacity of a part's list, in values.
    static constexpr size_t FirstRoom = 256;

    void EndPass() final {
        for (Part& part : _parts) {
            if (part.values.empty()) continue;
            Take(part.values);
            part.values.clear();
        }
        _filled = false;
    }

    struct alignas(64) Part {  // Aligned, so that no two parts share a cache line.
        std::vector<T> values;
    };
    std::array<Part, PassPart::MaxCount> _parts;
    std::atomic<bool> _filled = false;
};
