#pragma once

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

// Path of a new temporary folder, which is deleted with this object.
class TemporaryFolder : public std::filesystem::path {
public:
    TemporaryFolder() : path(Make()) {}
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(*this, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

private:
    static std::string Make() {
        std::string name = (std::filesystem::temp_directory_path() / "game-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::system_error(errno, std::generic_category(), name);
        return name;
    }
};
