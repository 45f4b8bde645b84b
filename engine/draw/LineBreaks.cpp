#include "engine/draw/LineBreaks.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <set>

#include <unicode/ubrk.h>

using namespace std::string_view_literals;

namespace {

bool IsHangul(char32_t letter) {
    return (letter >= 0xAC00 && letter <= 0xD7A3) || (letter >= 0x1100 && letter <= 0x11FF) ||
           (letter >= 0x3130 && letter <= 0x318F);
}
bool IsHiragana(char32_t letter) { return letter >= 0x3040 && letter <= 0x309F; }
bool IsHan(char32_t letter) { return letter >= 0x3400 && letter <= 0x9FFF; }
bool IsThai(char32_t letter) { return letter >= 0x0E00 && letter <= 0x0E7F; }
bool Has(std::u32string_view letters, char32_t letter) { return letters.find(letter) != letters.npos; }

// Finds words with a dictionary, for languages without spaces. Null after an error.
UBreakIterator* OpenWordFinder() {
    UErrorCode error = U_ZERO_ERROR;
    UBreakIterator* finder = ubrk_open(UBRK_WORD, "zh", nullptr, 0, &error);
    Ensure(finder, "draw: no dictionary for line breaks: {}", u_errorName(error));
    return finder;
}

// Returns the beginnings of all words, in bytes, including the first one. Empty after an error.
std::set<size_t> WordStarts(const std::string& text) {
    std::set<size_t> words;
    UErrorCode error = U_ZERO_ERROR;
    static UBreakIterator* finder = OpenWordFinder();
    if (!finder) return words;
    UText* source = utext_openUTF8(nullptr, text.data(), static_cast<int64_t>(text.size()), &error);
    ubrk_setUText(finder, source, &error);
    if (U_SUCCESS(error)) {
        for (int at = ubrk_first(finder); at != UBRK_DONE; at = ubrk_next(finder))
            words.insert(static_cast<size_t>(at));
    }
    utext_close(source);
    return words;
}

// Japanese has no spaces: a phrase usually ends with particles in Hiragana, and the next one starts with another
// script.
bool BeginsPhrase(char32_t last, char32_t letter) {
    if (Has(U"、。！？：）」』…ーっゃゅょッャュョ", letter)) return false;
    if (Has(U"「『（おご", last)) return false;
    if (Has(U"）」』", last)) return !IsHiragana(letter);  // a particle belongs to the word before it
    if (Has(U"、。！？：を", last)) return true;
    return IsHiragana(last) && !IsHiragana(letter);
}

// Thai has no spaces either, and the general rule may split compound words. Keeps short words together with the word
// they belong to.
bool SplitsThaiWord(std::string_view before, std::string_view after) {
    constexpr std::array BEGINNINGS{"การ"sv, "ความ"sv, "ผู้"sv,  "ทาง"sv, "นัก"sv,  "คืบ"sv,  "ย้อน"sv, "ถอย"sv,
                                    "ทุก"sv,  "ไม่"sv,   "แต่"sv, "และ"sv, "ของ"sv, "ใน"sv,  "จาก"sv, "ที่"sv,
                                    "จะ"sv,  "ให้"sv,   "บน"sv, "ใต้"sv,  "กับ"sv,  "เพื่อ"sv, "โดย"sv};
    constexpr std::array ENDINGS{"สุด"sv, "ละ"sv, "ไหม"sv, "แล้ว"sv, "เลย"sv, "กัน"sv,
                                 "ได้"sv, "ต่อ"sv, "ขึ้น"sv,  "ลง"sv,  "ไป"sv,  "มา"sv};
    return std::ranges::any_of(BEGINNINGS, [before](std::string_view part) { return before.ends_with(part); }) ||
           std::ranges::any_of(ENDINGS, [after](std::string_view part) { return after.starts_with(part); });
}

// A possible line break.
struct LineBreak {
    size_t i_byte = 0;
    float f_nextLineBegin = 0;  // start of the next line, measured without any breaks
    float f_lineEnd = 0;        // end of this line, without the trailing space
    float f_cost = 0;           // penalty for breaking here; lines of different lengths are penalised separately
    bool b_isForced = false;
    int i_sentence = 0;  // number of the sentence before it
    bool b_endsSentence = false;
};

// The text around a possible line break.
struct BreakContext {
    std::string_view s_before, s_after;
    char32_t i_previous = 0, i_last = 0, i_next = 0;  // two characters before it, one after it
    int i_wordLength = 0;                             // length of the last word in characters
    bool b_hasBlank = false;
};

bool EndsSentence(char32_t letter) { return Has(U".!?…。！？", letter); }

float CostOf(const BreakContext& context) {
    constexpr float BETWEEN_CLAUSES = 0.1f, BETWEEN_ITEMS = 0.18f, BETWEEN_WORDS = 0.2f, WITHIN_CLAUSE = 0.3f,
                    WITHIN_WORD = 1;
    constexpr std::u32string_view NUMBERS = U"0123456789×";
    const auto [before, after, previous, last, next, word, hasBlank] = context;
    if (next == U'—' || (last == U'-' && Has(NUMBERS, previous))) return WITHIN_WORD;  // "7-й"
    // Chinese words that belong to the one before or after them, and doubled ones.
    if (Has(U"的了們们之", next) || Has(U"所一不", last) || (last == next && IsHan(last))) return WITHIN_WORD;
    if (EndsSentence(last)) return 0;
    if (Has(U",:;—，：；", last)) return BETWEEN_CLAUSES;
    if (last == U'、') return IsHiragana(previous) ? BETWEEN_CLAUSES : BETWEEN_ITEMS;
    if (hasBlank && (Has(NUMBERS, next) || last == U'×')) return WITHIN_WORD;
    if (IsThai(last) && IsThai(next))
        return hasBlank ? BETWEEN_CLAUSES : SplitsThaiWord(before, after) ? WITHIN_WORD : WITHIN_CLAUSE;
    if (hasBlank) return word > 1 && !Has(NUMBERS, last) ? BETWEEN_WORDS : WITHIN_CLAUSE;
    return Has(U"をはがにでともへてば）」』", last) ? BETWEEN_WORDS : WITHIN_CLAUSE;  // Japanese particles
}

std::vector<LineBreak> FindLineBreaks(PangoLayout* layout) {
    const std::string_view text = pango_layout_get_text(layout);
    const PangoLogAttr* letters = pango_layout_get_log_attrs_readonly(layout, nullptr);
    std::vector<LineBreak> breaks;
    BreakContext context;
    int sentence = 0;
    float end = 0;
    for (size_t at = 0, begin = 0; begin <= text.size(); begin = at, ++letters) {
        const bool isInside = begin > 0 && begin < text.size();
        context.i_next = begin < text.size() ? Utf8::Next(text, at) : (++at, U'\n');
        PangoRectangle box;
        pango_layout_index_to_pos(layout, static_cast<int>(begin), &box);
        if (!isInside || letters->is_line_break) {
            context.s_before = text.substr(0, begin);
            context.s_after = text.substr(begin);
            const bool isFree = isInside && !letters->is_mandatory_break;
            const bool endsSentence = !isFree || EndsSentence(context.i_last);
            breaks.push_back(
                {begin, float(box.x), end, isFree ? CostOf(context) : 0, isInside && !isFree, sentence, endsSentence});
            if (endsSentence) ++sentence;
        }
        if (context.b_hasBlank) context.i_wordLength = 0;
        context.b_hasBlank = context.i_next == ' ' || context.i_next == '\n';
        if (context.b_hasBlank) continue;
        context.i_previous = std::exchange(context.i_last, context.i_next);
        ++context.i_wordLength;
        end = float(box.x + box.width);
    }
    return breaks;
}

}  // namespace

std::vector<LineBreaks::Part> LineBreaks::UnbreakableParts(const std::string& text) {
    bool isJapanese = false, hasHan = false;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = Utf8::Next(text, at);
        isJapanese |= IsHiragana(letter);
        hasHan |= IsHan(letter);
    }
    const std::set<size_t> known = hasHan ? WordStarts(text) : std::set<size_t>();
    if (hasHan && known.empty()) return {};  // the general rule is better than lines without any breaks
    const auto isBetweenWords = [&](size_t at, char32_t last, char32_t next) {
        if (!isJapanese) return known.contains(at);
        if (!hasHan) return BeginsPhrase(last, next);
        const bool isPolite = next == U'お' || (next == U'ご' && IsHiragana(last));
        return known.contains(at) && (isPolite || BeginsPhrase(last, next));
    };
    const bool hasNoSpaces = isJapanese || hasHan;
    std::vector<Part> words;
    size_t word = 0;
    bool isKept = hasNoSpaces;
    const auto end = [&](size_t at, size_t next) {
        if (isKept && at > word) words.push_back({word, at});
        word = next;
        isKept = hasNoSpaces;
    };
    char32_t last = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t begin = at;
        const char32_t letter = Utf8::Next(text, at);
        isKept |= IsHangul(letter);
        if (letter == ' ' || letter == '\n')
            end(begin, at);
        else if (isBetweenWords(begin, last, letter))
            end(begin, begin);
        last = letter;
    }
    end(text.size(), text.size());
    return words;
}

std::vector<LineBreaks::Part> LineBreaks::BalancedLines(PangoLayout* layout, bool mayAddLine) {
    constexpr size_t MAX_LENGTH = 1500;  // longer texts use normal line breaking
    constexpr float INFINITE_COST = std::numeric_limits<float>::infinity();
    constexpr float TORN_SENTENCE = 0.35f;  // penalty if a sentence begins at the end of a line
    constexpr float ADDED_LINE = 0.25f;
    if (std::string_view(pango_layout_get_text(layout)).size() > MAX_LENGTH) return {};
    auto lines = static_cast<size_t>(pango_layout_get_line_count(layout));
    const int width = pango_layout_get_width(layout);
    pango_layout_set_width(layout, -1);
    const std::vector<LineBreak> breaks = FindLineBreaks(layout);
    pango_layout_set_width(layout, width);

    // Dynamic programming, line by line: the lowest cost up to each break, and the start of the last line in that
    // solution.
    std::vector<float> costs(breaks.size(), INFINITE_COST);
    costs[0] = 0;
    std::vector<std::vector<size_t>> begins;
    const auto addLine = [&] {
        std::vector<size_t>& begin = begins.emplace_back(breaks.size());
        std::vector<float> next(breaks.size(), INFINITE_COST);
        for (size_t to = 1; to < breaks.size(); ++to) {
            for (size_t from = to; from-- > 0;) {
                const float length = std::abs(breaks[to].f_lineEnd - breaks[from].f_nextLineBegin) / float(width);
                const bool isTorn = !breaks[to].b_endsSentence &&
                                    breaks[to].i_sentence > breaks[from].i_sentence + breaks[from].b_endsSentence;
                const float cost = costs[from] + length * length + breaks[to].f_cost + (isTorn ? TORN_SENTENCE : 0);
                if (length < 1.001f && cost < next[to]) {
                    next[to] = cost;
                    begin[to] = from;
                }
                if (breaks[from].b_isForced) break;
            }
        }
        costs = std::move(next);
    };
    while (begins.size() < lines) addLine();
    const float cost = costs.back();
    if (cost == INFINITE_COST) return {};
    if (mayAddLine) {
        addLine();
        const float whole = breaks.back().f_lineEnd / float(width);
        const float shorter = whole * whole / float(lines * (lines + 1));  // costs that any text saves on shorter lines
        mayAddLine = costs.back() + shorter + ADDED_LINE < cost;
        if (mayAddLine) ++lines;
    }
    std::vector<Part> parts(lines);
    float longest = 0;
    for (size_t line = lines, end = breaks.size() - 1; line-- > 0;) {
        const size_t begin = begins[line][end];
        parts[line] = {breaks[begin].i_byte, breaks[end].i_byte};
        longest = std::max(longest, breaks[end].f_lineEnd - breaks[begin].f_nextLineBegin);
        end = begin;
    }
    // In the full width, two short lines could fit on one.
    if (mayAddLine) pango_layout_set_width(layout, std::min(width, static_cast<int>(longest) + PANGO_SCALE));
    return parts;
}
