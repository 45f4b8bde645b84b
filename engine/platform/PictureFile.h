#pragma once

#include <cstdint>
#include <string>

// Writes pixels as a PNG: eight bits a channel, red first, top row first. False when it can't be written.
bool WritePicture(const std::string& path, int width, int height, const uint8_t* pixels);
