/*
 * Describes the arena service's messages and operations. The structs list their fields with RECORD
 * for conversion to JSON, and the constants in ArenaApi tie a path to its request and reply types.
 * TextOrNull has its own JsonForm at the end, because an absent room id must still appear as null.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/backend/backend_operation.h"

// Arenas are matches that players offer to each other. The game does not use arenas yet, only rooms.
namespace ArdentideMatch {

// A text that is written as null if it is absent, not left out.
struct TextOrNull {
    std::optional<std::string> text;

    TextOrNull() = default;
    // Implicit, as is the next one, so that a plain string can be assigned to a field such as
    // RoomId. The pointer must not be null, since std::string is built from it.
    TextOrNull(std::string value) : text(std::move(value)) {}  // NOLINT
    TextOrNull(const char* value) : text(value) {}             // NOLINT
    bool operator==(const TextOrNull&) const = default;
};

enum class ArenaErrorCode : int {
    SUCCESS = 0,
    INVALID_INPUT = 1,
    TEMPORARY_UNAVAILABLE = 4,
    // The names below count on from here: GAME_VERSION_INVALID is 20001, ROOM_NOT_FOUND 20005 and
    // HOST_LEFT 20011. A name inserted in the middle would shift the later codes away from the
    // service's numbers.
    INTERNAL_ERROR = 20000,
    GAME_VERSION_INVALID,
    FEATURE_DISABLED,
    GAME_VERSION_GT_ARENA_OWNER,
    GAME_VERSION_LT_ARENA_OWNER,
    ROOM_NOT_FOUND,
    CREATE_ROOM_FAILED,
    INVALID_ARENA,
    DUPLICATED_REPORT,
    INVALID_ROUND,
    PLAYER_BANNED,
    HOST_LEFT,
};

struct Location {
    float Lng = 0, Lat = 0;
    RECORD(Location, Lng, Lat)
};

struct ArenaCreateArgs {
    RawJson Payload;
    bool IsPublic = false;
    // The type needs its namespace, because the field has the same name and would otherwise hide
    // it.
    std::optional<ArdentideMatch::Location> Location;
    RECORD(ArenaCreateArgs, Payload, IsPublic, Location)
};

struct ArenaUniqueWhereInput {
    TextOrNull RoomId;
    RECORD(ArenaUniqueWhereInput, RoomId)
};

struct ArenaUpdateInput {
    RawJson Payload;
    bool Ispublic = false;  // As the service spells it.
    RECORD(ArenaUpdateInput, Payload, Ispublic)
};

// `Where` picks the arena by its room id and `Data` brings the new values.
struct ArenaUpdateArgs {
    ArenaUniqueWhereInput Where;
    ArenaUpdateInput Data;
    RECORD(ArenaUpdateArgs, Where, Data)
};

// Conditions for a number. All that are set must hold.
struct IntFilter {
    std::optional<int> Equals, Not;
    std::optional<std::vector<int>> Has, NotIn;  // `Has` lists the allowed values, `NotIn` the forbidden ones.
    // Bounds combine with the other conditions: Gte 2, Lt 5 and Not 3 together leave 2 and 4.
    std::optional<int> Lt, Lte, Gt, Gte;
    RECORD(IntFilter, Equals, Not, Has, NotIn, Lt, Lte, Gt, Gte)
};

// Conditions for an arena's payload. False flags and a Star of 0 match everything.
struct ArenaFilter {
    bool Cooperative = false;
    int GameMode = 0;
    std::optional<IntFilter> Difficulty, DifficultyLevel;
    int Star = 0;
    bool Ranked = false, Beginners = false, Voice = false;
    RECORD(ArenaFilter, Cooperative, GameMode, Difficulty, DifficultyLevel, Star, Ranked, Beginners, Voice)
};

struct MatchArenaArgs {
    ArdentideMatch::Location Location;
    ArenaFilter Filter;
    RECORD(MatchArenaArgs, Location, Filter)
};

struct JoinableArena {
    TextOrNull RoomId;
    std::optional<std::string> SignalingRoom, SignalingServer, TurnConfig;
    std::optional<RawJson> Payload;
    RECORD(JoinableArena, RoomId, SignalingRoom, SignalingServer, TurnConfig, Payload)
};

// Sent as numbers, from DropFrame as 0 to Good as 5, so the order must stay.
enum class ReportType : int { DropFrame, HighDelay, Bug, Hacker, HangUp, Good };

struct ConfirmReportArgs {
    TextOrNull RoomId;
    int Round = 0;
    TextOrNull ReporterDeviceId;
    std::optional<std::string> TargetDeviceId;
    int64_t TargetPlayerId = 0;
    // The braces set it to 0, which is DropFrame. Set it explicitly for another kind of report.
    ArdentideMatch::ReportType ReportType{};
    std::optional<std::string> TargetChannel, Message;
    RECORD(ConfirmReportArgs, RoomId, Round, ReporterDeviceId, TargetDeviceId, TargetPlayerId, ReportType,
           TargetChannel, Message)
};

enum class SubmitEventType : int { RoundStart, RoundEnd };

struct MemberInfo {
    int64_t PlayerId = 0;
    std::optional<std::string> Channel, DeviceId;
    RECORD(MemberInfo, PlayerId, Channel, DeviceId)
};

struct SubmitArgs {
    SubmitEventType EventType = SubmitEventType::RoundStart;
    TextOrNull RoomId;
    int Round = 0;
    std::vector<MemberInfo> MemberInfos;
    RECORD(SubmitArgs, EventType, RoomId, Round, MemberInfos)
};

namespace ArenaApi {
// The middle `Nothing` is the query: arena arguments travel in the body. Create, Update, Report
// and Submit are Changing, so they are not marked as repeatable, whereas Match and Find are.
inline constexpr auto Create = Changing<JoinableArena, Nothing, ArenaCreateArgs>("/Arena/Create");
inline constexpr auto Update = Changing<JoinableArena, Nothing, ArenaUpdateArgs>("/Arena/Update");
inline constexpr auto Match = Reading<std::vector<JoinableArena>, Nothing, MatchArenaArgs>("/Arena/Match");
inline constexpr auto Find = Reading<JoinableArena, Nothing, ArenaUniqueWhereInput>("/Arena/Find");
inline constexpr auto Report = Changing<Nothing, Nothing, ConfirmReportArgs>("/Arena/Report");
inline constexpr auto Submit = Changing<Nothing, Nothing, SubmitArgs>("/Arena/Submit");
}  // namespace ArenaApi

}  // namespace ArdentideMatch

// Stands outside ArdentideMatch, because a specialization must be in a namespace that encloses its
// template. Passing on `text` itself keeps the wrapper out of the JSON.
template <>
struct JsonForm<ArdentideMatch::TextOrNull> {
    static void Write(JsonWriter& json, const ArdentideMatch::TextOrNull& value) { WriteValue(json, value.text); }
    static void Read(JsonReader& json, ArdentideMatch::TextOrNull& value) { ReadValue(json, value.text); }
};
