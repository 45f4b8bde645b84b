#pragma once

#include <string>
#include <utility>
#include <vector>

// Builds a ZIP file, including malformed ones: names are written unchecked.
struct ZipFile {
    std::vector<std::pair<std::string, std::string>> l_files;  // name, content
    bool b_holdsLinks = false;                                 // marks all entries as symbolic links

    std::string Bytes() const;
};
