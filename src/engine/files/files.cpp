#include "engine/files/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

namespace {

using std::filesystem::path;

constexpr const char* Unfinished = ".unfinished";  // Ends the name of a new file until it is complete.

void Check(bool succeeded, const char* problem, const path& file) {
    if (succeeded) return;
    throw std::filesystem::filesystem_error(problem, file, std::error_code(errno, std::generic_category()));
}

class OpenFile {
public:
    OpenFile(const path& file, int flags, FileAccess access = FileAccess::Usual)
        : _descriptor(open(file.c_str(), flags | O_CLOEXEC, access == FileAccess::OwnerOnly ? 0600 : 0666)) {
        Check(_descriptor >= 0, "cannot open", file);
        if (access == FileAccess::OwnerOnly) fchmod(_descriptor, 0600);  // open() sets the rights of new files only.
    }
    ~OpenFile() { close(_descriptor); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;
    operator int() const { return _descriptor; }

private:
    int _descriptor;
};

path FolderOf(const path& file) { return file.has_parent_path() ? file.parent_path() : "."; }

// Writes a folder's list of names to the disk. Until then, a power failure can lose new files.
void FlushFolder(const path& folder) { fsync(OpenFile(folder, O_RDONLY)); }

void WriteAll(int descriptor, std::string_view content, const path& file) {
    while (!content.empty()) {
        const ssize_t written = write(descriptor, content.data(), content.size());
        Check(written >= 0, "cannot write", file);
        content.remove_prefix(size_t(written));
    }
}

// Whether the open file still has this name. False if another file has replaced it.
bool IsNamed(int descriptor, const path& file) {
    struct stat opened, named;
    return fstat(descriptor, &opened) == 0 && stat(file.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
}

}  // namespace

void MakeFolder(const path& folder, FileAccess access) {
    std::filesystem::create_directories(folder);
    // A shared folder, such as /tmp, keeps its access rights.
    struct stat state;
    if (access == FileAccess::OwnerOnly && stat(folder.c_str(), &state) == 0 && !(state.st_mode & S_ISVTX)) {
        chmod(folder.c_str(), 0700);
    }
}

std::optional<std::string> ReadFile(const path& file) try {
    if (!std::filesystem::is_regular_file(file)) return std::nullopt;
    const OpenFile opened(file, O_RDONLY);
    std::string content(size_t(lseek(opened, 0, SEEK_END)), '\0');
    Check(pread(opened, content.data(), content.size(), 0) == ssize_t(content.size()), "cannot read", file);
    return content;
} catch (const std::filesystem::filesystem_error& error) {
    if (error.code() != std::errc::no_such_file_or_directory) throw;
    return std::nullopt;  // It was deleted or renamed just now.
}

void WriteFile(const path& file, std::string_view content, FileAccess access) {
    MakeFolder(FolderOf(file), access);
    const path beside = file.native() + Unfinished;
    const OpenFile fresh(beside, O_WRONLY | O_CREAT, access);
    flock(fresh, LOCK_EX);
    if (!IsNamed(fresh, beside)) return WriteFile(file, content, access);  // Another write has renamed or deleted it.

    try {
        Check(ftruncate(fresh, 0) == 0, "cannot write", file);
        WriteAll(fresh, content, file);
        Check(fsync(fresh) == 0, "cannot write", file);
        std::filesystem::rename(beside, file);
    } catch (...) {
        unlink(beside.c_str());
        throw;
    }
    FlushFolder(FolderOf(file));
}

void RenameFolder(const path& from, const path& to) {
    FlushFolder(from);
    std::filesystem::rename(from, to);
    FlushFolder(FolderOf(to));
}

void AppendLine(const path& file, std::string_view line, FileAccess access) {
    MakeFolder(FolderOf(file), access);
    const OpenFile opened(file, O_WRONLY | O_CREAT | O_APPEND, access);
    const off_t length = lseek(opened, 0, SEEK_END);
    try {
        WriteAll(opened, std::string(line) + '\n', file);
    } catch (...) {
        (void)!ftruncate(opened, length);
        throw;
    }
}

void CopyFolder(const path& source, const path& target) {
    const std::filesystem::recursive_directory_iterator entries(source);
    std::filesystem::create_directories(target);
    for (const auto& entry : entries) {
        const path copy = target / entry.path().lexically_relative(source);
        if (entry.is_directory()) {
            std::filesystem::create_directories(copy);
        } else if (entry.path().extension() != Unfinished) {
            WriteFile(copy, ReadFile(entry.path()).value());
        }
    }
}
