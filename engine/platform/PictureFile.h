#pragma once

#include <cstdint>
#include <string>

// Writes a PNG from 8-bit RGBA pixels, top row first. Returns false if the file can't be written.
bool WritePicture(const std::string& path, int width, int height, const uint8_t* pixels);
