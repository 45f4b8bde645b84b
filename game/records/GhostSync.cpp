/*
 * Packs board snapshots into bytes and back. Write and Read go through a range of cells four
 * times, for levels, ids, bids and owners, and must keep the same order and widths. Serialize
 * sends the first 25 entries and adds a second block for wide boards; GhostIDSync wraps the result
 * in a buffer of fixed size with the player's ID.
 */
#include "game/records/GhostSync.h"

#include "engine/base/Bytes.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace {

constexpr size_t ALWAYS_SENT = 25;                      // entries that are always sent
constexpr size_t FIRST_WIDE_CELL = 25, WIDE_CELLS = 4;  // the cells (4,1) to (4,4) of a 5 × 5 board
// NO_CELL, -128, becomes byte 0 and level 3 becomes 131, so 0 in a level byte means no cell.
constexpr int LEVEL_BIAS = 128;                         // offset, because levels are sent as unsigned bytes
constexpr int NO_ID = -1;

// An empty id leaves the number at NO_ID, because from_chars doesn't touch it on failure. Read
// turns NO_ID back into an empty string.
int ToNumber(const std::string& id) {
    int number = NO_ID;
    std::from_chars(id.data(), id.data() + id.size(), number);
    return number;
}

void Write(const GhostSync& sync, size_t first, size_t count, ByteWriter& writer) {
    const auto each = [&](auto write) {
        for (size_t i = first; i < first + count; ++i) write(i, sync.lvls[i] != GhostSync::NO_CELL);
    };
    each([&](size_t i, bool isCell) { writer.Byte(isCell ? sync.lvls[i] + LEVEL_BIAS : 0); });
    each([&](size_t i, bool isCell) { writer.Int16(isCell ? ToNumber(sync.ids[i]) : 0); });
    each([&](size_t i, bool isCell) { writer.Int16(isCell ? sync.bids[i] : 0); });
    each([&](size_t i, bool isCell) { writer.Byte(isCell ? sync.belong[i] : 0); });
}

void Read(GhostSync& sync, size_t first, size_t count, ByteReader& reader) {
    const auto each = [&](auto read) {
        for (size_t i = first; i < first + count; ++i) read(i);
    };
    each([&](size_t i) { sync.lvls[i] = reader.Byte() - LEVEL_BIAS; });
    each([&](size_t i) {
        const int id = reader.Int16();
        sync.ids[i] = id == NO_ID ? std::string() : std::to_string(id);
    });
    each([&](size_t i) { sync.bids[i] = reader.Int16(); });
    each([&](size_t i) { sync.belong[i] = reader.Byte(); });
}

}  // namespace

void GhostSync::Serialize(std::string& bytes) const {
    ByteWriter writer(bytes);
    Write(*this, 0, ALWAYS_SENT, writer);
    // Cell (4,1) has index 4 * 6 + 1 = 25 and stands for the whole block.
    if (lvls[FIRST_WIDE_CELL] != NO_CELL) Write(*this, FIRST_WIDE_CELL, WIDE_CELLS, writer);
}

bool GhostSync::Deserialize(std::string_view bytes) {
    // Checked before the reset, so short data changes nothing. The reset also clears score and
    // b_hasMap, which the bytes don't carry.
    if (bytes.size() < BYTES) return false;
    *this = {};
    ByteReader reader(bytes);
    Read(*this, 0, ALWAYS_SENT, reader);
    // The byte after the first block is the level of cell (4,1). It is 0 in a padded buffer
    // without a second block, so length alone can't decide.
    if (bytes.size() >= BYTES + WIDE_BYTES && bytes[BYTES] != 0) Read(*this, FIRST_WIDE_CELL, WIDE_CELLS, reader);
    return true;
}

std::string GhostSync::ToString() const {
    constexpr size_t SIDE = 5, COLUMN_STRIDE = 6;
    std::string text;
    for (size_t y = SIDE; y-- > 0;) {
        for (size_t x = 0; x < SIDE; ++x) {
            const int level = lvls[x * COLUMN_STRIDE + y];
            text += fmt::format("{}{}", level == NO_CELL ? 0 : level, x + 1 == SIDE ? "\n" : ",");
        }
    }
    return text;
}

GhostIDSync_Serialized GhostIDSync::Serialize() const {
    std::string bytes;
    sync.Serialize(bytes);
    GhostIDSync_Serialized data{ID, {bytes.begin(), bytes.end()}};
    // Fills the rest with zeros, which Deserialize reads as no second block.
    data.sync.resize(GhostIDSync_Serialized::BYTES);
    return data;
}

bool GhostIDSync::Deserialize(const GhostIDSync_Serialized& data) {
    // The ID is taken over only after the board was read, so a failure leaves both unchanged.
    if (!sync.Deserialize({reinterpret_cast<const char*>(data.sync.data()), data.sync.size()})) return false;
    ID = data.ID;
    return true;
}
