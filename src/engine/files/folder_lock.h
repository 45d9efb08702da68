#pragma once

#include <filesystem>
#include <stdexcept>

struct FolderInUse : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Locks a folder, so that no other process can lock it with this class. The lock ends with the process, even after a
// crash, and also works for a read-only folder.
class FolderLock {
public:
    // Makes the folder if needed. Throws FolderInUse if it is locked.
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int _descriptor;
};
