#include "engine/base/Build.h"

#include <filesystem>
#include <fstream>

// Installed beside the program.
std::string Build::FullVersion() {
    std::ifstream file(std::filesystem::path(Program()).parent_path() / "version");
    std::string version;
    return std::getline(file, version) && version.starts_with(Version()) ? version : Version();
}

const std::string& Build::Program() {
    static const std::string program = [] {
        std::error_code error;
        return std::filesystem::read_symlink("/proc/self/exe", error).string();  // changes when the file is replaced
    }();
    return program;
}
