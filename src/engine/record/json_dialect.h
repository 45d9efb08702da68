#pragma once

// What the JSON of a save and that of a message differ in. The default is the form of saves.
struct JsonDialect {
    // The JSON that other programs speak: a map is an object, a number may come in quotes, a member's name in any case,
    // and nothing may follow the value.
    bool foreign = false;
    bool base64Bytes = false;      // Else a list of numbers. Bytes are read in either form.
    bool camelCase = false;        // The member `PlayerId` is written as "playerId".
    bool leavesOutAbsent = false;  // Else a member without a value is written as null.
    bool refusesNull = false;      // For a number, flag, enumeration, GUID, time, and a member marked so.
    bool longsAsText = false;      // Signed 64-bit integers are written in quotes.
};

// Files and texts of the platform kit: members under their own names.
inline constexpr JsonDialect PlainJson{.foreign = true, .base64Bytes = true};

// Messages of the services.
inline constexpr JsonDialect WireJson{
    .foreign = true, .base64Bytes = true, .camelCase = true, .leavesOutAbsent = true, .refusesNull = true};

// Messages of the game's backend, where no member is required.
inline constexpr JsonDialect BackendJson{
    .foreign = true, .base64Bytes = true, .camelCase = true, .leavesOutAbsent = true, .longsAsText = true};
