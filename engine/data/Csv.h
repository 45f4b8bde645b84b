#pragma once

#include <string>
#include <string_view>
#include <vector>

// Comma-separated tables: quotes around fields that hold commas, quotes ("") or line breaks.
// Rows without fields (blank lines) are skipped.
class Csv {
public:
    using Row = std::vector<std::string>;

    // All rows, the header row included. Blank lines kept are rows without fields: for line numbers.
    enum class BlankLines { Skip, Keep };
    static std::vector<Row> Rows(std::string_view text, BlankLines blankLines = BlankLines::Skip);

    // The first row names the columns.
    explicit Csv(std::string_view text);

    const Row& Header() const { return l_header; }
    int Column(std::string_view name) const;  // -1 when there is none
    int RowCount() const { return static_cast<int>(l_rows.size()); }
    // Empty where the row is short or the column unknown.
    const std::string& Cell(int row, int column) const;
    const std::string& Cell(int row, std::string_view column) const { return Cell(row, Column(column)); }

private:
    Row l_header;
    std::vector<Row> l_rows;
};
