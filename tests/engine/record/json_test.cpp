/*
 * Checks that records, containers and numbers survive the way to JSON text and back, and that bad
 * text raises a JsonError. Most tests compare exact text, because member order and number form are
 * part of what is kept. The helpers Read and ErrorOf parse under the source name "save", which
 * then leads the error messages. The later tests cover polymorphic members, which carry their
 * class name, and records with hooks around writing and reading.
 */
#include "engine/record/json.h"

#include <gmock/gmock.h>

#include <cfloat>

#include "engine/containers/ordered_map.h"
#include "engine/record/json_utility_arrays.h"

namespace json_test {

enum class State : uint8_t { Planned, Built = 2 };

struct Cost {
    std::string key;
    int count = 0;
    bool operator==(const Cost&) const = default;
    RECORD(Cost, key, count)
};

// Has one field for each kind of member that is written differently: the enum becomes its number,
// an empty optional becomes null, and the deque is wrapped in an object with a "_list" member,
// unlike the vector and the array.
struct Building {
    int64_t player_id = 0;
    State state = State::Planned;
    bool selected = false;
    float ratio = 1;
    std::vector<Cost> costs;
    std::optional<int> level;
    std::shared_ptr<Cost> refund;
    std::array<int, 2> size = {1, 1};
    std::deque<int> queue;
    RECORD(Building, player_id, state, Unsaved(selected), ratio, costs, level, refund, size, queue)
};

template <typename T>
T Read(std::string_view json) {
    T value{};
    ReadJson(json, value, "save");
    return value;
}

// Returns "none" when reading succeeds, so a missing error shows up as a mismatch of texts.
// Exceptions other than JsonError pass through and fail the test.
std::string ErrorOf(std::string_view json) {
    try {
        Read<Building>(json);
    } catch (const JsonError& error) {
        return error.what();
    }
    return "none";
}

TEST(Json, WritesSavedFieldsInTheirOrderAndReadsThemBack) {
    Building building;
    building.player_id = INT64_MIN;
    building.state = State::Built;
    // Set to true so that the checks below can tell an unsaved field, which reads back as false,
    // from one that was written.
    building.selected = true;
    building.ratio = 0.1f;
    building.costs = {{"wood \"dry\"", 5}, {"石\n\x01\\", -1}};
    building.refund = std::make_shared<Cost>("ink", 1);
    building.queue = {3, 1, 2};
    const std::string json = WriteJson(building);
    EXPECT_EQ(json, R"({"player_id":-9223372036854775808,"state":2,"ratio":0.1,)"
                    R"("costs":[{"key":"wood \"dry\"","count":5},{"key":"石\n\u0001\\","count":-1}],)"
                    R"("level":null,"refund":{"key":"ink","count":1},"size":[1,1],"queue":{"_list":[3,1,2]}})");

    const auto read = Read<Building>(json);
    EXPECT_EQ(read.costs, building.costs);
    EXPECT_EQ(*read.refund, *building.refund);
    EXPECT_EQ(read.queue, building.queue);
    EXPECT_FALSE(read.selected);
    EXPECT_EQ(WriteJson(read), json);
}

// Unknown members are skipped as a whole, including a brace inside a string. `selected` is in the
// text but stays false because it is unsaved. The number 9007199254740993 is 2^53 + 1, which a
// double cannot hold, so integers must not pass through one. Text and zero bytes after the closing
// brace are ignored.
TEST(Json, ToleratesWhatOtherVersionsWrote) {
    // The text has unknown members, and `ratio` is missing.
    const auto building = Read<Building>(R"( { "level" : 3, "new":{"a":[1,{"b":[]}],"c":"}"}, "selected":true,
        "state":null, "player_id":9007199254740993, "more":-1.5e300, "size":[2] }filler)" +
                                         std::string(3, '\0'));
    EXPECT_EQ(building.level, 3);
    EXPECT_EQ(building.player_id, 9007199254740993);
    EXPECT_EQ(building.ratio, 1);
    EXPECT_FALSE(building.selected);
    // The text gives one element, so the second keeps its default of 1.
    EXPECT_THAT(building.size, testing::ElementsAre(2, 1));
}

TEST(Json, AMapIsTwoListsInItsOrder) {
    const OrderedMap<std::string, int> map = {{"wood", 1}, {"ink", 2}};
    EXPECT_EQ(WriteJson(map), R"({"keys":["wood","ink"],"values":[1,2]})");

    // The key 9 has no value and is dropped, so the shorter list sets the size. A repeated key, in
    // contrast, is an error.
    const auto read = Read<OrderedMap<int64_t, bool>>(R"({"keys":[7,5,9],"values":[true,false]})");
    EXPECT_EQ(WriteJson(read), R"({"keys":[7,5],"values":[true,false]})");
    EXPECT_THROW((Read<OrderedMap<int, int>>(R"({"keys":[7,7],"values":[1,2]})")), JsonError);
}

TEST(Json, NumbersKeepEveryBit) {
    const std::vector<double> doubles = {0.1, -0.0, DBL_MAX, DBL_TRUE_MIN, 1e22, 1.0 / 3};
    // Compares the texts rather than the numbers, because -0.0 equals 0.0 and a lost sign would go
    // unnoticed.
    EXPECT_EQ(WriteJson(Read<std::vector<double>>(WriteJson(doubles))), WriteJson(doubles));
    EXPECT_TRUE(std::signbit(Read<double>("-0")));
    EXPECT_EQ(Read<float>(WriteJson(FLT_MAX)), FLT_MAX);
    EXPECT_EQ(Read<uint64_t>("18446744073709551615"), UINT64_MAX);
    // JSON has no form for NaN or infinity, so both are written as null.
    EXPECT_EQ(WriteJson(std::vector<float>{1, NAN, INFINITY}), "[1,null,null]");
    // One above the largest int8_t. Values that do not fit are refused rather than wrapped or cut.
    EXPECT_THROW(Read<int8_t>("128"), JsonError);
    EXPECT_THROW(Read<uint8_t>("-1"), JsonError);
    EXPECT_THROW(Read<int>("1.5"), JsonError);
    EXPECT_THROW(Read<float>("-inf"), JsonError);
    EXPECT_EQ(Read<float>(" -2"), -2);
}

TEST(Json, BytesAreNumbersOrBase64) {
    const std::vector<uint8_t> bytes = {8, 1, 255};
    EXPECT_EQ(WriteJson(bytes), "[8,1,255]");
    // The bits of 8, 1, 255 regroup into the sixes 2, 0, 7, 63, which are the Base64 digits C, A,
    // H and /.
    EXPECT_EQ(WriteJson(bytes, {.base64Bytes = true}), R"("CAH/")");
    EXPECT_EQ(Read<std::vector<uint8_t>>("[8,1,255]"), bytes);
    // Both forms are read without any option. The escaped slash has to be resolved before the
    // Base64 is decoded.
    EXPECT_EQ(Read<std::vector<uint8_t>>(R"("CAH\/")"), bytes);
    // Base64 comes in groups of four characters, so three are refused.
    EXPECT_THROW(Read<std::vector<uint8_t>>(R"("CAH")"), JsonError);
    EXPECT_THROW(Read<std::vector<uint8_t>>("[256]"), JsonError);
}

TEST(Json, ListsCanBeWrappedAndIndented) {
    EXPECT_EQ(JsonUtilityArrays::ToJson(std::vector<int>{}), R"({"Items":[]})");
    // The first item holds a bracket, a backslash, a quote and a comma, which the indenting must
    // not take for structure.
    const std::vector<std::string> items = {R"([a\",)", "b"};
    const std::string json = JsonUtilityArrays::ToJson(items, true);
    EXPECT_EQ(json, "{\n  \"Items\": [\n    \"[a\\\\\\\",\",\n    \"b\"\n  ]\n}");
    EXPECT_EQ(JsonUtilityArrays::FromJson<std::string>(json), items);
}

TEST(Json, ReadsEscapedTexts) {
    // The last two escapes are the halves of one character outside the 16-bit range and must be
    // joined. Half a pair alone is refused below.
    EXPECT_EQ(Read<std::string>(R"("\u0041\/\t\u00e9\u77f3\ud83d\ude00")"), "A/\té石😀");
    EXPECT_THROW(Read<std::string>(R"("\ud83d")"), JsonError);
    EXPECT_THROW(Read<std::string>(R"("\u12")"), JsonError);
}

// Places are line and column, both counted from 1. In the first text the 5 is the eleventh
// character of the second line, hence 2:11. When the text ends too early, the place is one past
// its last character: 11 for a text of ten.
TEST(Json, AnErrorNamesTheSourceAndThePlace) {
    EXPECT_EQ(ErrorOf("{\"player_id\":1,\n \"costs\": 5}"), "save:2:11: expected an array");
    EXPECT_EQ(ErrorOf(""), "save:1:1: expected an object");
    EXPECT_EQ(ErrorOf("{\"ratio\":1"), "save:1:11: expected ',' or '}'");
    EXPECT_EQ(ErrorOf("{\"ratio\" 1}"), "save:1:10: expected ':'");
    EXPECT_EQ(ErrorOf("{\"costs\":[{\"key\":\"wo"), "save:1:21: the text does not end");
    // `new` is an unknown member, so the limit on depth has to hold for skipped values too.
    EXPECT_THAT(ErrorOf("{\"new\":" + std::string(100000, '[')), testing::HasSubstr("nested too deeply"));
}

struct Weather {
    virtual ~Weather() = default;
    int strength = 0;
    RECORD(Weather, strength)
};
struct Rain : Weather {
    int drops = 0;
    RECORD_OF_BASE(Rain, Weather, drops)
};
struct Fog : Weather {
    RECORD_OF_BASE(Fog, Weather)
};
// A by-reference member is written as an object whose single key is the class name, or as null
// when the pointer is empty.
struct Sky {
    std::vector<std::shared_ptr<Weather>> weathers;
    std::shared_ptr<Cost> cost;
    RECORD(Sky, ByReference(weathers), ByReference(cost))
};

}  // namespace json_test

// Lists the classes that may stand behind a Weather pointer. The specialization must come before
// the first use that would instantiate the template for Weather, and it cannot be declared inside
// json_test, which is why that namespace is closed and reopened.
template <>
struct ConcreteClasses<json_test::Weather> : ClassList<json_test::Rain, json_test::Fog> {};

namespace json_test {

TEST(Json, ByReferenceMembersKeepTheirClass) {
    Sky sky;
    auto rain = std::make_shared<Rain>();
    rain->strength = 2;
    rain->drops = 7;
    sky.weathers = {rain, nullptr, std::make_shared<Fog>()};
    const std::string json = WriteJson(sky);
    EXPECT_EQ(json, R"({"weathers":[{"Rain":{"strength":2,"drops":7}},null,{"Fog":{"strength":0}}],"cost":null})");

    const auto read = Read<Sky>(json);
    ASSERT_EQ(read.weathers.size(), 3);
    EXPECT_EQ(dynamic_cast<Rain&>(*read.weathers[0]).drops, 7);
    EXPECT_EQ(read.weathers[1], nullptr);
    EXPECT_TRUE(dynamic_cast<Fog*>(read.weathers[2].get()));
    EXPECT_EQ(read.cost, nullptr);

    // Snow is not among the listed classes, so its name cannot be turned into an object.
    EXPECT_THROW(Read<Sky>(R"({"weathers":[{"Snow":{}}]})"), JsonError);
    // Weather itself is not listed either, so writing fails instead of producing text that could
    // not be read back.
    sky.weathers = {std::make_shared<Weather>()};
    EXPECT_THROW(WriteJson(sky), JsonError);
}

// Keeps `live` as JSON text in `stored`. The hooks convert it before writing and after reading.
struct Offer {
    // Mutable because OnBeforeSerialize is const and still has to refresh it.
    mutable std::string stored;
    std::vector<int> live;
    void OnBeforeSerialize() const { stored = WriteJson(live); }
    void OnAfterDeserialize() { ReadJson(stored, live); }
    RECORD(Offer, stored, Unsaved(live))
};

TEST(Json, RecordsPrepareAndCompleteThemselves) {
    // `stored` starts empty and `live` is unsaved, so the numbers can arrive only if both hooks
    // run, here for an element of a vector.
    const std::vector<Offer> offers = {{.stored = {}, .live = {1, 2}}};
    EXPECT_EQ(WriteJson(offers), R"([{"stored":"[1,2]"}])");
    EXPECT_THAT(Read<std::vector<Offer>>(WriteJson(offers))[0].live, testing::ElementsAre(1, 2));
}

}  // namespace json_test
