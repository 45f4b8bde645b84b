#pragma once

#include <string>

// Writes one picture of made-up screens; FOLDER holds the atlases.
void WriteGallery(const std::string& file, const std::string& folder);
