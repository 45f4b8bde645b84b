#pragma once

#include "engine/draw/Image.h"

#include <png.h>

#include <cstdio>
#include <string>

// Reads a PNG row by row and averages four premultiplied pixels each: the same result as Premultiply and Halve of the
// whole picture, but it only needs a quarter of the memory.
class HalfSizeReader {
public:
    explicit HalfSizeReader(const std::string& path);
    ~HalfSizeReader();
    HalfSizeReader(const HalfSizeReader&) = delete;
    HalfSizeReader& operator=(const HalfSizeReader&) = delete;

    // Empty if the file is unreadable, or if it is interlaced or only one pixel wide or high.
    Image Read();

private:
    bool ReadHeader();
    bool ReadRows();
    void HalveRowsInto(uint8_t* row) const;

    std::FILE* m_file;
    png_structp m_png;
    png_infop m_info;
    Image m_half, m_rows;  // the result; two rows of the file
};
