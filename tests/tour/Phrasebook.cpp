#include "tests/tour/Phrasebook.h"

#include "engine/data/Csv.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <string>
#include <vector>

namespace Phrasebook {
namespace {

// A text without its placeholders: "Level {0}" is "Level " and "".
using Phrase = std::vector<std::string>;

Phrase Split(std::string_view text) {
    Phrase pieces{""};
    bool isPlaceholder = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '{') pieces.emplace_back();
        if (c == '{' || c == '}')
            isPlaceholder = c == '{';
        else if (text.substr(i, 2) == "\\n")
            pieces.back() += '\n', ++i;
        else if (!isPlaceholder)
            pieces.back() += c;
    }
    return pieces;
}

// "{0} d" could be anything.
bool HasWords(const Phrase& phrase) {
    constexpr long MIN_LETTERS = 3;
    long letters = 0;
    for (const std::string& piece : phrase)
        letters += std::ranges::count_if(piece, [](char c) { return (c & 0x80) != 0 || std::isalpha(c) != 0; });
    return letters >= MIN_LETTERS;
}

bool Says(const Phrase& phrase, std::string_view text) {
    if (phrase.size() == 1) return text == phrase.front();
    if (!text.starts_with(phrase.front())) return false;
    text.remove_prefix(phrase.front().size());
    for (size_t i = 1; i + 1 < phrase.size(); ++i) {
        const size_t at = text.find(phrase[i]);
        if (at == std::string_view::npos) return false;
        text.remove_prefix(at + phrase[i].size());
    }
    return text.ends_with(phrase.back());
}

std::map<std::string, std::vector<Phrase>> ReadPhrases() {
    std::map<std::string, std::vector<Phrase>> phrases;
    const auto table = Resources::Load<std::string>("texts/texts");
    if (!table) return phrases;
    const Csv csv(*table);
    for (const std::string& language : csv.Header() | std::views::drop(1)) {
        for (int row = 0; row < csv.RowCount(); ++row) {
            Phrase phrase = Split(csv.Cell(row, language));
            if (HasWords(phrase)) phrases[language].push_back(std::move(phrase));
        }
    }
    return phrases;
}

}  // namespace

bool IsForeign(std::string_view text) {
    static const std::map<std::string, std::vector<Phrase>> phrases = ReadPhrases();
    const auto isSaidIn = [text](const auto& language) {
        return std::ranges::any_of(language.second, [text](const Phrase& phrase) { return Says(phrase, text); });
    };
    const auto own = phrases.find(Texts::Language());
    return own != phrases.end() && !isSaidIn(*own) && std::ranges::any_of(phrases, isSaidIn);
}

}  // namespace Phrasebook
