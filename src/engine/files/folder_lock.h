#pragma once

#include <filesystem>
#include <stdexcept>

struct FolderInUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Locks a folder against other processes that use this class, even on other machines that share a network drive. The
// lock also ends if the process crashes.
class FolderLock {
public:
    // Makes the folder if needed. Throws FolderInUse if it is locked.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int _folder, _file;
};
