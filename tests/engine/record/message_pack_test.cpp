/*
 * Pins the packed bytes of a record against fixed samples and checks how reading copes with other
 * input. Fields are packed by position and without names, so reordering the fields of Stone would
 * change the bytes. Reading accepts messages with fewer or more elements than fields, but no
 * message that is cut short.
 */
#include "engine/record/message_pack.h"

#include <gmock/gmock.h>

#include "engine/text/base64.h"

namespace message_pack_test {

struct Stone {
    std::optional<std::string> name;
    int64_t weight = -1;
    float width = 0;
    bool carved = false;
    std::vector<int> cracks;
    RECORD(Stone, name, weight, width, carved, cracks)
};

// The bytes come from another implementation of the format.
TEST(MessagePack, WritesAndReadsTheSameAsOthers) {
    // The values cross the format's size steps: -33 is one below the smallest one-byte integer,
    // and 40 characters exceed the 31 of the shortest string form.
    const struct {
        Stone stone;
        const char* base64;
    } cases[] = {
        {{}, "lcD/ygAAAADCkA=="},
        {{"a", 300, 60, true, {1, -33, 70000}}, "laFhzQEsykJwAADDkwHQ384AARFw"},
        {{std::string(40, 'x'), INT64_MIN, -1.5f, false, {-70000}},
         "ldkoeHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eHh4eNOAAAAAAAAAAMq/wAAAwpHS//7ukA=="},
    };
    for (const auto& [stone, base64] : cases) {
        EXPECT_EQ(EncodeBase64(PackMessage(stone)), base64);
        const auto read = UnpackMessage<Stone>(DecodeBase64(base64));
        // Stone has no comparison operator, so equality is checked through the packed bytes.
        EXPECT_EQ(PackMessage(read), PackMessage(stone));
    }
}

// The first message is given with its length because it contains zero bytes, at which a plain
// literal would end.
TEST(MessagePack, ReadsOtherFormsAndLengths) {
    // This message has an integer in place of a fraction, and additional elements.
    const auto more =
        UnpackMessage<Stone>(std::string("\x97\xC0\xCC\x05\x02\xC3\xC0\x92\xA1z\xC0\xCB\0\0\0\0\0\0\0\0", 20));
    EXPECT_EQ(more.weight, 5);
    EXPECT_EQ(more.width, 2);
    EXPECT_TRUE(more.carved && more.cracks.empty());
    EXPECT_EQ(UnpackMessage<Stone>("\x91\xA1q").name, "q");
}

TEST(MessagePack, RefusesWhatIsNoRecord) {
    const std::string whole = PackMessage(Stone{"a", 300, 60, true, {1, 2}});
    // Stops before the full size, so each proper prefix, the empty one included, must be refused.
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_THROW(UnpackMessage<Stone>(whole.substr(0, size)), MessagePackError) << size;
    for (const std::string_view bad : {"\x95\x05", "\xDD\xFF\xFF\xFF\xFF", "\x92\xC0\xA1z", "\x91\xC0\xC0",
                                       "\x92\xC0\xCF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"})
        EXPECT_THROW(UnpackMessage<Stone>(bad), MessagePackError);
    // The repeated bytes follow five elements, one for each field, so this checks elements that
    // are to be skipped.
    EXPECT_THROW(UnpackMessage<Stone>("\x97\xC0\xC0\xC0\xC0\xC0" + std::string(5000, '\x91')), MessagePackError);
}

}  // namespace message_pack_test
