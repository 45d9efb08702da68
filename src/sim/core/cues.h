#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/event/event_bus.h"

// What the match has to tell the screen and the services: a hint, a sound, a building added or ruined. Cues are events
// with plain arguments, which name tiles and ids. The match writes them and does not know their listeners; the code
// that shows the match raises them on a bus of its own after each update.
class Cues {
    struct Nothing {};

public:
    template <typename Event>
    using Argument = std::conditional_t<std::is_void_v<typename Event::Argument>, Nothing, typename Event::Argument>;

    template <typename Event>
    void Tell(Argument<Event> argument = {});

    // As Tell, for what is mere show: left out while missed frames are caught up.
    template <typename Event>
    void Show(Argument<Event> argument = {}) {
        if (!_catchingUp) Tell<Event>(std::move(argument));
    }
    void SetCatchingUp(bool catchingUp) { _catchingUp = catchingUp; }

    // Raises what the last update told, in its order.
    void RaiseOn(const EventBus& bus) const {
        for (const Place& place : _told.order) _told.lists[place.event]->Raise(bus, place.index);
    }

    // The match does this at the end of each update: what was written since the last one can now be raised.
    void Publish();

private:
    // The arguments of one event. The lists keep their room, so that a tick allocates nothing.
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
                bus.Ask<Event>(arguments[index]);  // A copy: other listeners may read the same cues.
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

        std::vector<std::unique_ptr<List>> lists;  // By type index.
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

// A short message for the player. A cue: the screen hands both members to Localization::Translate.
struct HintArg {
    std::string text;                    // In Chinese; content/texts/static has its English.
    std::vector<std::string> arguments;  // For {0}, {1} ..., as the player is to read them.
};
struct SHOW_HINT : EventWith<HintArg> {};
struct SHOW_MESSAGE : EventWith<HintArg> {};  // In the list of what has happened.
