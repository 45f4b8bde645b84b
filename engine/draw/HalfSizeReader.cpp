/*
 * Decodes a PNG two rows at a time and writes each pair as one premultiplied row of half the
 * width. Read runs the steps in order: header, buffers, rows.
 */
#include "engine/draw/HalfSizeReader.h"

#include "engine/data/OpenFiles.h"

#include <algorithm>
#include <csetjmp>

namespace {

// libpng reports errors with longjmp, which skips destructors. So the functions with setjmp have no objects of their
// own.
void Leave(png_structp png, png_const_charp) { png_longjmp(png, 1); }
void IgnoreWarning(png_structp, png_const_charp) {}

}  // namespace

// m_info is created from m_png, so their order of declaration matters. If m_png is null, m_info is
// null too, and Read checks only that.
HalfSizeReader::HalfSizeReader(const std::string& path)
    : m_file(std::fopen(OpenFiles::Locate(path).c_str(), "rbe")),
      m_png(png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, Leave, IgnoreWarning)),
      m_info(png_create_info_struct(m_png)) {}

HalfSizeReader::~HalfSizeReader() {
    png_destroy_read_struct(&m_png, &m_info, nullptr);
    if (m_file) std::fclose(m_file);
}

// Call it once: it uses up the file. The images are allocated here, outside the functions with
// setjmp. Of 7 rows, 6 are read and give 3.
Image HalfSizeReader::Read() {
    if (!m_file || !m_info || !ReadHeader()) return {};
    const int width = static_cast<int>(png_get_image_width(m_png, m_info));
    const int height = static_cast<int>(png_get_image_height(m_png, m_info));
    if (width < 2 || height < 2 || png_get_interlace_type(m_png, m_info) != PNG_INTERLACE_NONE) return {};
    m_half = Image(width / 2, height / 2);
    m_rows = Image(width, 2);
    return ReadRows() ? std::move(m_half) : Image{};
}

bool HalfSizeReader::ReadHeader() {
    if (setjmp(png_jmpbuf(m_png))) return false;
    png_init_io(m_png, m_file);
    png_read_info(m_png, m_info);
    // Converts every kind of PNG to RGBA with 8 bits.
    png_set_expand(m_png);
    png_set_scale_16(m_png);
    png_set_gray_to_rgb(m_png);
    png_set_add_alpha(m_png, 255, PNG_FILLER_AFTER);
    // Must follow the conversions, so that rows arrive with the four bytes per pixel that m_rows
    // has room for.
    png_read_update_info(m_png, m_info);
    return true;
}

bool HalfSizeReader::ReadRows() {
    // Set again, because the jump target of ReadHeader ended with that function.
    if (setjmp(png_jmpbuf(m_png))) return false;
    for (int y = 0; y < m_half.Height(); ++y) {
        png_read_row(m_png, m_rows.At(0, 0), nullptr);
        png_read_row(m_png, m_rows.At(0, 1), nullptr);
        HalveRowsInto(m_half.At(0, y));
    }
    return true;
}

// Works on a copy, since Halve shrinks the image and m_rows must keep its size for the next pair.
void HalfSizeReader::HalveRowsInto(uint8_t* row) const {
    Image rows = m_rows;
    rows.Premultiply();
    rows.Halve();
    std::copy_n(rows.Pixels(), size_t(rows.Width()) * 4, row);
}
