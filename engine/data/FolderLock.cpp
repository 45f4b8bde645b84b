#include "engine/data/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace {

bool TryLock(int descriptor) {
    return descriptor < 0 || flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace

// Network file systems share only the locks of files. The lock of the folder itself also works where the file can't be
// created, because the disk is full or read-only, and earlier versions of the game know no other.
bool FolderLock::TryAcquire(const std::filesystem::path& folder) {
    Release();
    i_folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    i_file = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (TryLock(i_folder) && TryLock(i_file)) return true;
    Release();
    return false;
}

void FolderLock::Release() {
    for (int* const descriptor : {&i_folder, &i_file}) {
        if (*descriptor >= 0) close(*descriptor);
        *descriptor = -1;
    }
}
