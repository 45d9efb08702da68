#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/event/event_bus.h"

// Events for the screen and the services. They are raised after each update of the match.
class Cues {
    struct Nothing {};

public:
    template <typename Event>
    using Argument = std::conditional_t<std::is_void_v<typename Event::Argument>, Nothing, typename Event::Argument>;

    template <typename Event>
    void Tell(Argument<Event> argument = {});

    // Like Tell, for mere effects: skipped while the match catches up on missed frames.
    template <typename Event>
    void Show(Argument<Event> argument = {}) {
        if (!_catchingUp) Tell<Event>(std::move(argument));
    }
    void SetCatchingUp(bool catchingUp) { _catchingUp = catchingUp; }

    // Raises the cues of the last update, in the order of the Tell calls.
    void RaiseOn(const EventBus& bus) const {
        for (const Place& place : _told.order) _told.lists[place.event]->Raise(bus, place.index);
    }

    // Makes the cues of this update ready for RaiseOn.
    void Publish();

private:
    // The arguments of all cues of one event. Clear keeps the capacity, to save allocations.
    struct List {
        virtual ~List() = default;
        virtual void Raise(const EventBus& bus, size_t index) const = 0;
        virtual void Clear() = 0;
    };
    template <typename Event>
    struct ListOf : List {
        ListOf() { arguments.reserve(64); }
        void Raise(const EventBus& bus, size_t index) const override {
            if constexpr (std::is_void_v<typename Event::Argument>) {
                bus.Dispatch<Event>();
            } else {
                bus.Ask<Event>(arguments[index]);  // Passes a copy: listeners can't change the cue.
            }
        }
        void Clear() override { arguments.clear(); }

        std::vector<Argument<Event>> arguments;
    };
    struct Place {
        uint32_t event;
        uint32_t index;
    };
    struct Batch {
        Batch() { order.reserve(1024); }

        std::vector<std::unique_ptr<List>> lists;  // Indexed by the type of the event.
        std::vector<Place> order;
    };

    Batch _written, _told;
    bool _catchingUp = false;
};

template <typename Event>
void Cues::Tell(Argument<Event> argument) {
    const uint32_t event = TypeIndexes<Cues>::Of<Event>();
    if (event >= _written.lists.size()) _written.lists.resize(event + 1);
    auto& list = _written.lists[event];
    if (!list) list = std::make_unique<ListOf<Event>>();
    auto& arguments = static_cast<ListOf<Event>&>(*list).arguments;
    _written.order.push_back({event, uint32_t(arguments.size())});
    arguments.push_back(std::move(argument));
}

inline void Cues::Publish() {
    std::swap(_told, _written);
    _written.order.clear();
    for (auto& list : _written.lists) {
        if (list) list->Clear();
    }
}

// A cue: a short message for the player. The screen passes both fields to Localization::Translate.
struct HintArg {
    std::string text;                    // In Chinese. The English is in content/texts/static.
    std::vector<std::string> arguments;  // The values of {0}, {1} ..., in the player's language.
};
struct SHOW_HINT : EventWith<HintArg> {};
struct SHOW_MESSAGE : EventWith<HintArg> {};  // Shown in the list of recent events.
