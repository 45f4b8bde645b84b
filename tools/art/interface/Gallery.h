#pragma once

#include <string>

// Writes a picture of example screens; FOLDER contains the atlases.
void WriteGallery(const std::string& file, const std::string& folder);
