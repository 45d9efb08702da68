/*
 * Packs texts with ZipOfFile and reads them back with UnzipToString, with intact, empty and
 * damaged archives.
 */
#include "engine/files/zip_archive.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace zip_archive_test {

TEST(ZipArchive, HoldsATextWithinALimitAndNoTime) {
    const std::string text(200'000, 'x'), archive = ZipOfFile("Common.json", text);
    EXPECT_LT(archive.size(), 1000u);
    // Bytes 10 to 13 of a zip entry's header are its time and date; 0 and 0x0021 mean midnight on
    // 1 January 1980.
    EXPECT_EQ(archive.substr(10, 4), std::string("\0\0\x21\0", 4)) << "or each day's archive had another digest";
    EXPECT_EQ(UnzipToString(archive, text.size()), text);
    EXPECT_THROW(UnzipToString(archive, text.size() - 1), std::invalid_argument);
    EXPECT_EQ(UnzipToString(ZipOfFile("empty", ""), 0), "");
    // A lone end record of 22 bytes is a valid archive without entries, hence nullopt and no
    // exception.
    EXPECT_EQ(UnzipToString(std::string("PK\5\6").append(18, '\0'), 9), std::nullopt) << "no files";
}

TEST(ZipArchive, IsRefusedWhenItIsDamaged) {
    std::string archive = ZipOfFile("a", "some text");
    for (const std::string& damaged : {std::string("no archive"), archive.substr(0, archive.size() / 2)})
        EXPECT_THROW(UnzipToString(damaged, 99), std::invalid_argument);
    // One flipped bit leaves the length as it was, so the size can't reveal this damage.
    archive[archive.find("some") + 1] ^= 1;
    EXPECT_THROW(UnzipToString(archive, 99), std::invalid_argument);
}

}  // namespace zip_archive_test
