#include "engine/files/zip_archive.h"

#include <zip.h>

#include <cstdint>
#include <memory>
#include <new>
#include <stdexcept>

namespace {

using ZipArchive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

zip_source_t* SourceOf(std::string_view bytes) {
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
    if (!source) throw std::bad_alloc();
    return source;
}

// Takes ownership of `source`.
ZipArchive OpenArchive(zip_source_t* source, int flags) {
    ZipArchive archive(zip_open_from_source(source, flags, nullptr), zip_discard);
    if (archive) return archive;
    zip_source_free(source);
    throw std::invalid_argument("not a zip archive");
}

void AddFile(zip_t* archive, const std::string& name, std::string_view content) {
    constexpr uint16_t FirstDate = 1 << 5 | 1;  // 1 January 1980. The current date would change the archive's bytes.
    const zip_int64_t place = zip_file_add(archive, name.c_str(), SourceOf(content), ZIP_FL_ENC_UTF_8);
    if (place < 0 || zip_file_set_dostime(archive, zip_uint64_t(place), 0, FirstDate, 0) != 0)
        throw std::runtime_error("cannot zip " + name);
}

std::string BytesOf(zip_source_t* source) {
    zip_stat_t written;
    if (zip_source_stat(source, &written) != 0 || zip_source_open(source) != 0) throw std::bad_alloc();
    std::string bytes(written.size, '\0');
    zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    return bytes;
}

}  // namespace

std::string ZipOfFile(const std::string& name, std::string_view content) {
    const std::unique_ptr<zip_source_t, decltype(&zip_source_free)> target(SourceOf({}), zip_source_free);
    // Keeps the source, because it is read after the archive is closed.
    zip_source_keep(target.get());
    ZipArchive archive = OpenArchive(target.get(), ZIP_TRUNCATE);
    AddFile(archive.get(), name, content);
    if (zip_close(archive.get()) != 0) throw std::runtime_error("cannot zip " + name);
    static_cast<void>(archive.release());
    return BytesOf(target.get());
}

std::optional<std::string> UnzipToString(std::string_view archive, size_t limit) {
    constexpr size_t Piece = 64 << 10;  // Reads piece by piece, because the sizes in an archive may be false.
    const ZipArchive opened = OpenArchive(SourceOf(archive), ZIP_RDONLY);
    if (zip_get_num_entries(opened.get(), 0) == 0) return std::nullopt;
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(opened.get(), 0, 0), zip_fclose);
    std::string content;
    for (zip_int64_t read = 1; read > 0;) {
        const size_t size = content.size();
        if (size > limit) throw std::invalid_argument("the archive holds too much");
        content.resize(size + Piece);
        read = file ? zip_fread(file.get(), &content[size], Piece) : -1;
        if (read < 0) throw std::invalid_argument("the archive is damaged");
        content.resize(size + size_t(read));
    }
    return content;
}
