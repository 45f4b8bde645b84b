#include "engine/draw/HalfSizeReader.h"

#include <csetjmp>

namespace {

// libpng reports errors with longjmp, which skips destructors. So the functions with setjmp have no objects of their
// own.
void Leave(png_structp png, png_const_charp) { png_longjmp(png, 1); }
void IgnoreWarning(png_structp, png_const_charp) {}

void Premultiply(std::vector<uint8_t>& row) {
    for (size_t i = 0; i < row.size(); i += 4) {
        const unsigned alpha = row[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c) row[c] = static_cast<uint8_t>((row[c] * alpha + 127) / 255);
    }
}

}  // namespace

HalfSizeReader::HalfSizeReader(const std::string& path)
    : m_file(std::fopen(path.c_str(), "rbe")),
      m_png(png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, Leave, IgnoreWarning)),
      m_info(png_create_info_struct(m_png)) {}

HalfSizeReader::~HalfSizeReader() {
    png_destroy_read_struct(&m_png, &m_info, nullptr);
    if (m_file) std::fclose(m_file);
}

Image HalfSizeReader::Read() {
    if (!m_file || !m_info || !ReadHeader()) return {};
    const int width = static_cast<int>(png_get_image_width(m_png, m_info));
    const int height = static_cast<int>(png_get_image_height(m_png, m_info));
    if (width < 2 || height < 2 || png_get_interlace_type(m_png, m_info) != PNG_INTERLACE_NONE) return {};
    m_half = Image(width / 2, height / 2);
    l_upper.resize(size_t(width) * 4);
    l_lower.resize(l_upper.size());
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
    png_read_update_info(m_png, m_info);
    return true;
}

bool HalfSizeReader::ReadRows() {
    if (setjmp(png_jmpbuf(m_png))) return false;
    for (int y = 0; y < m_half.Height(); ++y) {
        png_read_row(m_png, l_upper.data(), nullptr);
        png_read_row(m_png, l_lower.data(), nullptr);
        Premultiply(l_upper);
        Premultiply(l_lower);
        Average(m_half.At(0, y));
    }
    return true;
}

void HalfSizeReader::Average(uint8_t* to) const {
    const uint8_t *upper = l_upper.data(), *lower = l_lower.data();
    for (int x = 0; x < m_half.Width(); ++x, upper += 8, lower += 8, to += 4) {
        for (size_t c = 0; c < 4; ++c) {
            to[c] = static_cast<uint8_t>((upper[c] + upper[c + 4] + lower[c] + lower[c + 4] + 2) / 4);
        }
    }
}
