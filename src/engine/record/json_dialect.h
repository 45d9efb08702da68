#pragma once

// The default is the JSON of saves.
struct JsonDialect {
    // The JSON of other programs, where a map is an object and a number may be quoted.
    bool foreign = false;
    bool base64Bytes = false;      // Writes bytes as Base64, not as a list of numbers. Both can be read.
    bool camelCase = false;        // The member `PlayerId` is written as "playerId".
    bool leavesOutAbsent = false;  // Leaves out an empty optional instead of writing null.
    bool refusesNull = false;      // Rejects null for scalars, GUIDs, times, and fields marked NotNull or Required.
    bool longsAsText = false;      // Writes signed 64-bit integers in quotes.
};

// Leaves the names of members unchanged.
inline constexpr JsonDialect PlainJson{.foreign = true, .base64Bytes = true};

// For messages of the online services, such as accounts.
inline constexpr JsonDialect WireJson{
    .foreign = true, .base64Bytes = true, .camelCase = true, .leavesOutAbsent = true, .refusesNull = true};

// For messages of the game's backend.
inline constexpr JsonDialect BackendJson{
    .foreign = true, .base64Bytes = true, .camelCase = true, .leavesOutAbsent = true, .longsAsText = true};
