/*
 * Splits a text with colour tags into plain text and a list of coloured byte ranges. Read walks
 * the input once, copies normal bytes and keeps a stack of open colours; at each tag it closes the
 * range gathered so far.
 */
#include "engine/draw/TextMarkup.h"

#include <charconv>
#include <optional>

namespace {

std::optional<Colour> ReadColour(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return {};
    unsigned value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (error != std::errc{} || end != digits.data() + digits.size()) return {};
    if (digits.size() == 6) return Colour::Hex(value);
    // With 8 digits the lowest byte is alpha: "FF000080" gives the colour FF0000 and 128 / 255,
    // about 0.5.
    return Colour::Hex(value >> 8, float(value & 255) / 255);
}

}  // namespace

MarkedText MarkedText::Read(std::string_view text) {
    MarkedText result;
    std::vector<Colour> open;
    size_t from = 0;
    const auto finishRun = [&] {
        const size_t to = result.s_text.size();
        // Skips stretches without an open colour or without bytes, so no run is empty and none
        // overlap.
        if (!open.empty() && to > from) result.l_runs.push_back({from, to, open.back()});
        from = to;
    };
    for (size_t i = 0; i < text.size();) {
        const size_t end = text[i] == '[' ? text.find(']', i) : std::string_view::npos;
        if (end != std::string_view::npos) {
            const std::string_view inside = text.substr(i + 1, end - i - 1);
            const std::optional<Colour> colour = ReadColour(inside);
            if (colour || inside == "-") {
                finishRun();
                if (colour)
                    open.push_back(*colour);
                else if (!open.empty())
                    open.pop_back();
                i = end + 1;
                continue;
            }
        }
        result.s_text += text[i++];
    }
    finishRun();
    return result;
}

const MarkedText::Run* MarkedText::RunAt(size_t byte) const {
    // The first run that ends after the byte is the only candidate, but the byte may still lie in
    // the gap before it.
    const auto run = std::ranges::find_if(l_runs, [byte](const Run& one) { return byte < one.i_to; });
    return run != l_runs.end() && byte >= run->i_from ? &*run : nullptr;
}
