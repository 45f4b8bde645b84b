#include "engine/base/Build.h"

#include <filesystem>
#include <fstream>

// Installed beside the program.
std::string Build::FullVersion() {
    std::error_code error;
    std::ifstream file(std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "version");
    std::string version;
    return std::getline(file, version) && version.starts_with(Version()) ? version : Version();
}
