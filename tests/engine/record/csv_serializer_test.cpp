/*
 * Checks the two stages of reading CSV: ParseCSV splits text into rows of cells, and the
 * Deserialize functions fill records from them by field name.
 */
#include "engine/record/csv_serializer.h"

#include <gmock/gmock.h>

#include "support/expected_log.h"

namespace csv_serializer_test {

using CSVSerializer::Deserialize;
using CSVSerializer::ParseCSV;
using Rows = std::vector<CSVSerializer::Row>;

ENUM(Mood, Calm, Wild = 5);

struct Term {
    std::string texten = "none";
    int count = 7;
    std::vector<float> sizes;
    Mood mood{};
    bool shown = false;
    RECORD(Term, texten, count, sizes, mood, shown)
};

TEST(CsvSerializer, ParsesQuotesAndEmptyCells) {
    // A comma at the end of a line adds no cell, and the blank line adds no row.
    EXPECT_EQ(ParseCSV("a,,b,\r\n\r\nc"), (Rows{{"a", "", "b"}, {"c"}}));
    // Within quotes, both a doubled quote and \" give a quote, and \n gives a line break. A quote
    // left open runs to the end.
    EXPECT_EQ(ParseCSV(R"(x"a""b\"\n,","",z,"open)"), (Rows{{"xa\"b\"\n,", "", "z", "open"}}));
    EXPECT_EQ(ParseCSV("a,b;\"1\n2\"", ';'), (Rows{{"a,b", "1\n2"}}));
}

TEST(CsvSerializer, FillsRecordsByColumnOrById) {
    // Text_EN finds `texten`, since case and underscores do not count. Halves round to the even
    // neighbour: 2.5 gives 2 and 3.5 gives 4. Empty or absent cells keep the defaults.
    const auto terms = Deserialize<Term>("Text_EN,count,sizes,mood,shown,other\nHi,2.5,\"1,2.5\",Wild,TRUE,x\n,3.5");
    ASSERT_EQ(terms.size(), 2u);
    EXPECT_THAT(terms[0], testing::FieldsAre("Hi", 2, testing::ElementsAre(1, 2.5), Mood::Wild, true));
    EXPECT_THAT(terms[1], testing::FieldsAre("none", 4, testing::IsEmpty(), Mood::Calm, false));

    const ExpectedLog missing("Miss ");
    EXPECT_EQ(CSVSerializer::DeserializeIdValue<Term>(ParseCSV("key,value\ncount  ,3\nshown")).count, 3);
    EXPECT_THAT(missing.Lines(), testing::ElementsAre("Miss texten", "Miss sizes", "Miss mood"));
}

TEST(CsvSerializer, RefusesWhatDoesNotFit) {
    // A_b and ab clash because they are the same name once case and underscores are dropped.
    for (const char* text : {"", "a,a", "A_b,ab", "mood\nwild", "count\nx", "count\n3000000000.0", "shown\n1"}) {
        EXPECT_THROW(Deserialize<Term>(text), std::invalid_argument) << text;
    }
}

}  // namespace csv_serializer_test
