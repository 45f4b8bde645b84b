#include "engine/data/Texts.h"

#include "engine/base/Log.h"
#include "engine/data/Csv.h"
#include "engine/data/Preferences.h"
#include "engine/data/Separators.h"

namespace {

constexpr const char* LANGUAGE_KEY = "Language";
const std::string ENGLISH = "english";

struct Table {
    std::vector<std::string> l_languages;
    std::unordered_map<std::string, std::vector<std::string>> d_cellsByKey;  // in the order of the languages
    std::string s_language = ENGLISH;
    int i_languageColumn = -1;  // column of the current language
    int i_englishColumn = -1;
};

Table& State() {
    static Table table;
    return table;
}

int ColumnOf(std::string_view language) {
    const std::vector<std::string>& languages = State().l_languages;
    const auto found = std::find(languages.begin(), languages.end(), language);
    return found == languages.end() ? -1 : static_cast<int>(found - languages.begin());
}

std::string WithLineBreaks(std::string text) {
    for (size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at) text.replace(at, 2, "\n");
    return text;
}

void Read(const Csv& csv) {
    Table& table = State();
    table.l_languages.clear();
    table.d_cellsByKey.clear();
    if (csv.Header().size() > 1) table.l_languages.assign(csv.Header().begin() + 1, csv.Header().end());
    for (int row = 0; row < csv.RowCount(); ++row) {
        std::vector<std::string> cells;
        for (size_t i = 1; i < csv.Header().size(); ++i) {
            cells.push_back(WithLineBreaks(csv.Cell(row, static_cast<int>(i))));
        }
        const bool isNew = table.d_cellsByKey.emplace(csv.Cell(row, 0), std::move(cells)).second;
        if (!isNew) Log::Warning("texts: key '{}' stands twice, the first counts", csv.Cell(row, 0));
    }
}

void UseLanguage(std::string_view language) {
    State().s_language = language;
    State().i_languageColumn = ColumnOf(language);
    State().i_englishColumn = ColumnOf(ENGLISH);
    const auto separator = [](const char* key, const char* plain) { return Texts::Has(key) ? Texts::Get(key) : plain; };
    Format::UseSeparators(separator("number_group", ","), separator("number_point", "."));
}

}  // namespace

void Texts::Load(std::function<std::string()> load) {
    Read(Csv(load ? load() : std::string()));
    UseLanguage(Preferences::Text(LANGUAGE_KEY, ENGLISH));
    OnLanguageChanged();
}

const std::vector<std::string>& Texts::Languages() { return State().l_languages; }
bool Texts::HasLanguage(std::string_view language) { return ColumnOf(language) >= 0; }
const std::string& Texts::Language() { return State().s_language; }

void Texts::SetLanguage(std::string_view language) {
    Preferences::SetText(LANGUAGE_KEY, language);
    if (State().s_language == language) return;
    UseLanguage(language);
    OnLanguageChanged();
}

bool Texts::Has(std::string_view key) { return State().d_cellsByKey.contains(std::string(key)); }

std::string Texts::Get(std::string_view key) {
    const Table& table = State();
    const auto found = table.d_cellsByKey.find(std::string(key));
    if (found == table.d_cellsByKey.end()) return std::string(key);
    const std::vector<std::string>& cells = found->second;
    for (const int column : {table.i_languageColumn, table.i_englishColumn}) {
        if (column >= 0 && !cells[static_cast<size_t>(column)].empty()) return cells[static_cast<size_t>(column)];
    }
    return {};
}
