#pragma once

#include <string>
#include <utility>
#include <vector>

// A ZIP file as anyone might send one; names are taken as they are.
struct ZipFile {
    std::vector<std::pair<std::string, std::string>> l_files;  // name, content
    bool b_holdsLinks = false;                                 // all of them

    std::string Bytes() const;
};
