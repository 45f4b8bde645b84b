#pragma once

#include <string>
#include <string_view>
#include <vector>

// Comma-separated tables. Fields with commas, quotes (written as "") or line breaks are quoted. Blank lines are
// skipped.
class Csv {
public:
    using Row = std::vector<std::string>;

    // All rows, including the header. Blank lines can be kept as empty rows, to count lines.
    enum class BlankLines { Skip, Keep };
    static std::vector<Row> Rows(std::string_view text, BlankLines blankLines = BlankLines::Skip);

    // The first row contains the names of the columns.
    explicit Csv(std::string_view text);

    const Row& Header() const { return l_header; }
    int Column(std::string_view name) const;  // -1 if it doesn't exist
    int RowCount() const { return static_cast<int>(l_rows.size()); }
    // Empty if the row is too short or the column unknown.
    const std::string& Cell(int row, int column) const;
    const std::string& Cell(int row, std::string_view column) const { return Cell(row, Column(column)); }

private:
    Row l_header;
    std::vector<Row> l_rows;
};
