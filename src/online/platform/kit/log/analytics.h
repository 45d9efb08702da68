#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "engine/base/scope.h"
#include "engine/record/wire_json.h"
#include "engine/task/workers.h"

// Records what players do, for the game's designers. The data stays on the device, in two files: when the newer is
// full, it replaces the older. The app's scope has one.
//
//     analytics.Track("claim_task_reward", ClaimedTask{.task_id = 7});
//
// The properties are a record. Its fields' names are stored unchanged.
class Analytics : public Owner {
public:
    explicit Analytics(Scope& app);
    ~Analytics();

    // Logs "app_install" at the first start, then "app_start", and later "app_end".
    void TrackApp(bool isFirstStart);

    template <typename Properties = Nothing>
    void Track(std::string_view event, const Properties& properties = {}) {
        TrackJson(event, ObjectOf(properties));
    }

    // Like Track, with the properties as a JSON object.
    void TrackJson(std::string_view event, std::string_view properties);

    // Sets a property that is added to every later event.
    template <typename Value>
    void SetSuperProperty(const std::string& name, const Value& value) {
        _superProperties[name] = {WriteJson(value, PlainJson)};
    }

    // Set a property of the player himself. With SetUserPropertyOnce, only the first value counts.
    template <typename Value>
    void SetUserProperty(const std::string& name, const Value& value) {
        KeepProperty("user", name, WriteJson(value, PlainJson));
    }
    template <typename Value>
    void SetUserPropertyOnce(const std::string& name, const Value& value) {
        KeepProperty("user_once", name, WriteJson(value, PlainJson));
    }

    // Joins the members of two JSON objects.
    static std::string Join(std::string_view object, std::string_view other);

private:
    template <typename Properties>
    static std::string ObjectOf(const Properties& properties) {
        if constexpr (std::is_same_v<Properties, Nothing>)
            return "{}";
        else
            return WriteJson(properties, PlainJson);
    }

    void KeepProperty(std::string_view kind, const std::string& name, std::string value);
    void Keep(std::string_view kind, std::string_view object);
    Task<> WriteLines();

    Workers& _workers;
    const class WallClock& _clock;
    const std::filesystem::path _file;
    OrderedMap<std::string, RawJson> _superProperties;
    std::string _lines;  // Not yet written.
    bool _writing = false;
    bool _tracksApp = false;
};
