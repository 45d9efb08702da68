#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "engine/base/scope.h"
#include "engine/record/wire_json.h"
#include "engine/task/workers.h"

// Records what the player does, in a file on this device.
//
//     analytics.Track("claim_task_reward", ClaimedTask{.task_id = 7});
class Analytics : public Owner {
public:
    explicit Analytics(Scope& app);
    ~Analytics();

    // Tracks "app_start" now and "app_end" when the game ends. The first start is also tracked as "app_install".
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

    // Writes a property of the player to the file, such as his cards.
    template <typename Value>
    void SetUserProperty(const std::string& name, const Value& value) {
        KeepProperty("user", name, WriteJson(value, PlainJson));
    }
    // Like SetUserProperty, but marked "user_once" in the file.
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
