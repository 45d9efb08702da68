#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/event/event_bus.h"

// What the match has to tell the screen and the services: a hint, a sound, a building added or ruined. Cues are events
// with plain arguments, which name tiles and ids. The match writes them and never learns who hears them; whoever shows
// the match raises them on a bus of its own after each update.
class Cues {
public:
    template <typename Event, typename Argument = typename Event::Argument>
    requires(!std::is_void_v<Argument>) void Tell(std::type_identity_t<Argument> argument) {
        Write<Event>().push_back(std::move(argument));
    }

    template <typename Event>
    requires(std::is_void_v<typename Event::Argument>) void Tell() { Write<Event>().emplace_back(); }

    // The same for what is mere show: left out while missed frames are caught up.
    template <typename Event, typename... Arguments>
    void Show(Arguments&&... argument) {
        if (!_catchingUp) Tell<Event>(std::forward<Arguments>(argument)...);
    }
    void SetCatchingUp(bool catchingUp) { _catchingUp = catchingUp; }

    // Raises what the last update told, in its order.
    void RaiseOn(const EventBus& bus) const {
        for (const Place& place : _told.order) _told.lists[place.event]->Raise(bus, place.index);
    }

    // The match does this at the end of each update: what was written since the last one can now be raised.
    void Publish() {
        std::swap(_told, _written);
        _written.order.clear();
        for (auto& list : _written.lists) {
            if (list) list->Clear();
        }
    }

private:
    struct List {
        virtual ~List() = default;
        virtual void Raise(const EventBus& bus, size_t index) const = 0;
        virtual void Clear() = 0;
    };
    struct Nothing {};
    template <typename Event>
    struct ListOf : List {
        static constexpr bool Empty = std::is_void_v<typename Event::Argument>;
        std::vector<std::conditional_t<Empty, Nothing, typename Event::Argument>> arguments;

        void Raise(const EventBus& bus, size_t index) const override {
            if constexpr (Empty) {
                bus.Dispatch<Event>();
            } else {
                bus.Ask<Event>(arguments[index]);  // A copy: there may be others who read the cues.
            }
        }
        void Clear() override { arguments.clear(); }
    };
    struct Place {
        uint32_t event;
        uint32_t index;
    };
    struct Batch {
        std::vector<std::unique_ptr<List>>
            lists;  // By type index; they keep their room, so that a tick allocates nothing.
        std::vector<Place> order;
    };

    template <typename Event>
    auto& Write() {
        const uint32_t event = TypeIndexes<Cues>::Of<Event>();
        if (event >= _written.lists.size()) _written.lists.resize(event + 1);
        auto& list = _written.lists[event];
        if (!list) list = std::make_unique<ListOf<Event>>();
        auto& arguments = static_cast<ListOf<Event>&>(*list).arguments;
        _written.order.push_back({event, uint32_t(arguments.size())});
        return arguments;
    }

    Batch _written, _told;
    bool _catchingUp = false;
};

// A short message for the player. A cue.
struct HintArg {
    std::string text;
};
struct SHOW_HINT : EventWith<HintArg> {};
struct SHOW_MESSAGE : EventWith<HintArg> {};  // In the list of what has happened.
