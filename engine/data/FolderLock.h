#pragma once

#include <filesystem>

// Lets only one process use a folder, also if several computers share it. The system releases the lock when the process
// ends for any reason: the file "lock", which stays in the folder, means nothing by itself.
class FolderLock {
public:
    FolderLock() = default;
    ~FolderLock() { Release(); }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    // Returns false if another process uses the folder. Without support for locks, it counts as free.
    bool TryAcquire(const std::filesystem::path& folder);
    void Release();

private:
    int i_folder = -1, i_file = -1;  // descriptors
};
