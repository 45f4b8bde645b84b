#include "engine/data/Csv.h"

namespace {

// Reads the field at the position and stops at the comma or line break after it.
std::string ReadField(std::string_view text, size_t& position) {
    std::string field;
    bool isQuoted = false;
    for (; position < text.size(); ++position) {
        const char c = text[position];
        if (isQuoted) {
            if (c != '"') {
                field += c;
            } else if (position + 1 < text.size() && text[position + 1] == '"') {
                field += c;
                ++position;
            } else {
                isQuoted = false;
            }
        } else if (c == '"' && field.empty()) {
            isQuoted = true;
        } else if (c == ',' || c == '\n') {
            break;
        } else if (c != '\r') {
            field += c;
        }
    }
    return field;
}

}  // namespace

std::vector<Csv::Row> Csv::Rows(std::string_view text, BlankLines blankLines) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // byte order mark
    std::vector<Row> rows;
    Row row;
    for (size_t i = 0; i < text.size(); ++i) {
        row.push_back(ReadField(text, i));
        if (i < text.size() && text[i] == ',') {
            if (i + 1 == text.size())
                row.emplace_back();
            else
                continue;
        }
        const bool isBlank = row.size() == 1 && row.front().empty();
        if (isBlank) row.clear();
        if (!isBlank || blankLines == BlankLines::Keep) rows.push_back(std::move(row));
        row.clear();
    }
    return rows;
}

Csv::Csv(std::string_view text) : l_rows(Rows(text)) {
    if (l_rows.empty()) return;
    l_header = std::move(l_rows.front());
    l_rows.erase(l_rows.begin());
}

int Csv::Column(std::string_view name) const {
    const auto found = std::find(l_header.begin(), l_header.end(), name);
    return found == l_header.end() ? -1 : static_cast<int>(found - l_header.begin());
}

const std::string& Csv::Cell(int row, int column) const {
    static const std::string EMPTY;
    if (row < 0 || row >= RowCount() || column < 0) return EMPTY;
    const Row& cells = l_rows[static_cast<size_t>(row)];
    return static_cast<size_t>(column) < cells.size() ? cells[static_cast<size_t>(column)] : EMPTY;
}
