#include "engine/files/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

FolderLock::FolderLock(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    _descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_descriptor < 0)
        throw std::filesystem::filesystem_error("cannot open", folder, std::error_code(errno, std::generic_category()));

    // On a disk without locks, flock fails with another error. The folder is still usable.
    if (flock(_descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(_descriptor);
    throw FolderInUse(folder.string() + " is in use by another process");
}

FolderLock::~FolderLock() { close(_descriptor); }
