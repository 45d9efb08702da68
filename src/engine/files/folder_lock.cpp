#include "engine/files/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace {

// GiveSavesTo leaves this file in its folder.
constexpr const char* LockFile = "Owner.lock";

// Returns false if another process has the lock. On a Windows network drive, flock then fails with EACCES. On a disk
// without locks, it fails with other errors. The folder is still usable.
bool Lock(int descriptor) {
    return flock(descriptor, LOCK_EX | LOCK_NB) == 0 || (errno != EWOULDBLOCK && errno != EACCES);
}

}  // namespace

FolderLock::FolderLock(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    _folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_folder < 0)
        throw std::filesystem::filesystem_error("cannot open", folder, std::error_code(errno, std::generic_category()));

    // Other machines see only the locks of files, if the folder is on a network drive. On a full disk, this file may be
    // missing. Then only the folder itself is locked.
    _file = open((folder / LockFile).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (Lock(_folder) && Lock(_file)) return;
    close(_file);
    close(_folder);
    throw FolderInUse(folder.string() + " is in use by another process");
}

FolderLock::~FolderLock() {
    close(_file);
    close(_folder);
}
