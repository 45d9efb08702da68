/*
 * Checks the JSON dialects used for messages: how each writes names, numbers, enums and dates, and
 * how strictly it reads. One Letter is taken through WireJson and BackendJson and must come out
 * the same. WireJson is the default of the Read helper and refuses nulls and missing members that
 * BackendJson lets pass. PlainJson appears only when writing, where it keeps the field names as
 * declared and writes empty optionals.
 */
#include "engine/record/wire_json.h"

#include <gmock/gmock.h>

namespace wire_json_test {

using testing::HasSubstr;
using testing::ThrowsMessage;

// Tin follows Iron and so is 2204. As a value a Metal is written as its number, as a map key by
// its name.
ENUM(Metal, Gold, Iron = 2203, Tin);
// Written by name as a value too, but also read from its number.
ENUM_BY_NAME(Channel, Unknown, Guest = 11);

struct Letter {
    Guid Id;
    int64_t PlayerId = 0;
    std::optional<std::string> Title;
    std::string Code, Sender;
    Channel Via{};
    Metal Seal{};
    DateTimeOffset SentAt;
    OrderedMap<Metal, int64_t> Gifts;
    RawJson Extra;
    // Other names get a small first letter in WireJson, while the names given here, Check_code and
    // from, are used as they are.
    RECORD(Letter, Id, PlayerId, Title, Named(Code, "Check_code"), NotNull(Sender, "from"), Via, Seal, SentAt, Gifts,
           Extra)
};

template <typename T>
T Read(std::string_view json, JsonDialect dialect = WireJson) {
    T value{};
    ReadJson(json, value, dialect);
    return value;
}

TEST(WireJson, WritesAndReadsAMessage) {
    // Has no title, because WireJson leaves out an empty optional. The final comparison depends on
    // that.
    const std::string json = R"({"id":"0f8fad5b-d9cb-469f-a165-70867728950e","playerId":-9007199254740993,)"
                             R"("Check_code":"7","from":"","via":"Guest","seal":2204,)"
                             R"("sentAt":"2024-05-01T08:30:00.25-03:30","gifts":{"Tin":1,"Gold":2},"extra":[1,{}]})";
    const auto letter = Read<Letter>(json);
    EXPECT_EQ(letter.Seal, Metal::Tin);
    // 08:30 at an offset of -03:30 is 12:00 UTC, and .25 seconds add the 250 at the end.
    EXPECT_EQ(letter.SentAt.UnixMilliseconds(), 1'714'564'800'250);
    EXPECT_EQ(WriteJson(letter, WireJson), json);

    const std::string ofBackend = WriteJson(letter, BackendJson);
    // BackendJson writes 64-bit integers as strings. WireJson reads them in that form too, as the
    // next check shows.
    EXPECT_THAT(ofBackend, HasSubstr(R"("playerId":"-9007199254740993")"));
    EXPECT_EQ(WriteJson(Read<Letter>(ofBackend), WireJson), json);
    EXPECT_THAT(WriteJson(Letter(), PlainJson), HasSubstr(R"("PlayerId":0,"Title":null)"));
    EXPECT_THAT(WriteJson(Letter(), WireJson), HasSubstr("0001-01-01T00:00:00+00:00"));
    // Member names match regardless of case.
    EXPECT_EQ(Read<Letter>(R"({"VIA":11,"title":null})").Via, Channel::Guest);
}

TEST(WireJson, RefusesNullsOnlyWhereTheDialectDoes) {
    for (const std::string name : {"id", "playerId", "from", "via", "sentAt"}) {
        EXPECT_THROW(Read<Letter>("{\"" + name + "\":null}"), JsonError) << name;
        EXPECT_NO_THROW(Read<Letter>("{\"" + name + "\":null}", BackendJson)) << name;
    }
    // These members accept null even in WireJson, although Code is a plain string like Sender.
    // NotNull makes the difference.
    EXPECT_NO_THROW(Read<Letter>(R"({"Check_code":null,"gifts":null,"extra":null})"));
}

struct Parcel {
    std::string Label;
    int Weight = 0;
    std::vector<int> Contents;
    // Required asks for the member to be present and not null. An empty text or list is enough.
    RECORD(Parcel, Required(Label), Weight, Required(Contents))
};

TEST(WireJson, RefusesWhatLacksARequiredMember) {
    EXPECT_EQ(WriteJson(Read<Parcel>(R"({"contents":[],"label":""})"), WireJson),
              R"({"label":"","weight":0,"contents":[]})");
    // In the last text `labels` is merely an unknown member and does not stand in for `label`.
    for (const char* json : {"{}", R"({"label":"a","weight":1})", R"({"label":null,"contents":[]})",
                             R"({"label":"a","contents":null})", R"({"contents":[1],"labels":"a"})"}) {
        EXPECT_THROW(Read<Parcel>(json), JsonError) << json;
        EXPECT_NO_THROW(Read<Parcel>(json, BackendJson)) << json;
    }
    EXPECT_THAT([] { Read<Parcel>(R"({"label":"a"})"); }, ThrowsMessage<JsonError>(HasSubstr("Contents is missing")));
}

TEST(WireJson, RefusesWhatIsMalformed) {
    // Among these, 2023 is no leap year, the offset +8 lacks its form of hours and minutes, and
    // "{} x" has text after its end.
    for (const char* json :
         {R"({"via":"Pigeon"})", R"({"playerId":"12x"})", R"({"playerId":""})", R"({"playerId":"1)", "{} x",
          R"({"id":"0f8fad5b-d9cb-469f-a165-7086772895-e"})", R"({"sentAt":"2023-02-29T00:00:00Z"})",
          R"({"sentAt":"2024-05-01T08:30:00+8"})", R"({"gifts":{"Lead":1}})"}) {
        EXPECT_THROW(Read<Letter>(json), JsonError) << json;
    }
}

TEST(WireJson, ParsesTheKeysOfMaps) {
    using Counts = OrderedMap<int, int>;
    EXPECT_EQ(Read<Counts>(R"({"1":5,"2":7})").At(2), 7);
    // An enum key may be a name in any case or a number: 2203 is Iron.
    EXPECT_EQ(Read<Letter>(R"({"gifts":{"gold":3,"2203":4}})").Gifts.At(Metal::Iron), 4);
    // "1" and "01" differ as text but are the same int, so the second is refused as a repeated
    // key.
    EXPECT_THAT([] { Read<Counts>(R"({"1":1,"01":2})"); }, ThrowsMessage<JsonError>(HasSubstr("json property 01")));
    EXPECT_THAT([] { Read<Counts>(R"({"x":1})"); }, ThrowsMessage<JsonError>(HasSubstr("property x into int")));
}

struct Open {
    int Known = 0;
    // Not listed in RECORD, yet it collects the unknown members. They are written after the known
    // ones, which is why `known` moves to the front, and a null among them is kept.
    OrderedMap<std::string, RawJson> AdditionalProperties;
    RECORD(Open, Known)
};

TEST(WireJson, KeepsUnknownMembersWhereAskedTo) {
    EXPECT_EQ(WriteJson(Read<Open>(R"({"a":null,"known":1,"b":["c"]})"), WireJson),
              R"({"known":1,"a":null,"b":["c"]})");
}

}  // namespace wire_json_test
