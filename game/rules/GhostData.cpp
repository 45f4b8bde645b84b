#include "game/rules/GhostData.h"

#include "engine/base/Bytes.h"
#include "engine/base/Enums.h"
#include "game/rules/GameUtilsBase.h"
#include "game/rules/TileMap.h"

// The format of a message. Markers contain the end of a block as an offset from the start:
//
//   0  match time, seat
//   5  end of the change, or 0          6  the change: 13 bytes, plus 10 per new tile
//      six bytes (only after a change): the owner seats of new tiles, or, without new tiles, what others did
//   M  end of the snapshot, or 0        M + 1  the snapshot: 150 bytes
//
// With a snapshot, the message ends at the sum of both markers, or later if a 5 × 5 board needs more cells.

namespace {

constexpr size_t CHANGE_OFFSET = 6;
constexpr size_t OWNERS = 6;
constexpr size_t FLAG_BYTES = 13, CREATED_TILE_BYTES = 10;
constexpr int LEVEL_BIAS = 128;

int CodeOf(int x, int y) { return GameUtilsBase::Tile2Int(x, y); }

void WriteCell(ByteWriter& writer, const auto& part) {
    writer.Byte(part ? 1 : 0);
    writer.Byte(part ? CodeOf(part->x, part->y) : 0);
}

// Only 1 means set; the data of other blocks is ignored.
bool ReadFlag(ByteReader& reader) { return reader.Byte() == 1; }

bool ReadCell(ByteReader& reader, int& x, int& y) {
    const Cell cell = GameUtilsBase::Int2Tile(reader.Byte());
    x = cell.x;
    y = cell.y;
    return x < TileMap::MAX_SIDE;
}

bool ReadCell(ByteReader& reader, auto& part) {
    if (ReadFlag(reader)) {
        auto& cell = part.emplace();
        return ReadCell(reader, cell.x, cell.y);
    }
    reader.Skip(1);
    return true;
}

void WriteChange(ByteWriter& writer, const GhostEvent& ev) {
    writer.Byte(ev.mv ? 1 : 0);
    writer.Byte(ev.mv ? static_cast<int>(ev.mv->dir) : 0);
    writer.Byte(ev.rw ? 1 : 0);
    WriteCell(writer, ev.rm);
    WriteCell(writer, ev.rs);
    writer.Byte(ev.rn ? 1 : 0);
    WriteCell(writer, ev.ug);
    writer.Byte(ev.retry ? 1 : 0);
    writer.Byte(ev.finish ? 1 : 0);
    writer.Byte(ev.cr ? static_cast<int>(ev.cr->l_creates.size()) : 0);
    if (!ev.cr) return;
    for (const CreateEventInfo& info : ev.cr->l_creates) {
        writer.Int32(std::atoi(info.ID.c_str()));
        writer.Byte(info.level + LEVEL_BIAS);
        writer.Byte(CodeOf(info.x, info.y));
        writer.Int32(info.bID);
    }
}

void WriteOwners(ByteWriter& writer, const std::vector<CreateEventInfo>& creates) {
    for (size_t i = 0; i < OWNERS; ++i) writer.Byte(i < creates.size() ? std::max(creates[i].belong, 0) : 0);
}

void WriteEffect(ByteWriter& writer, const GhostEvent& ev) {
    const GhostEvent::_fl flask = ev.fl.value_or(GhostEvent::_fl{});
    for (const int value : {flask.type, flask.stype, CodeOf(flask.x, flask.y), flask.from, ev.damage, 0})
        writer.Byte(value);
}

bool ReadChange(ByteReader& reader, GhostEvent& ev) {
    const bool isSlide = ReadFlag(reader);
    const int direction = reader.Byte();
    if (isSlide) {
        if (direction > static_cast<int>(MoveDirection::RIGHT)) return false;
        ev.mv.emplace().dir = static_cast<MoveDirection>(direction);
    }
    if (ReadFlag(reader)) ev.rw.emplace();
    if (!ReadCell(reader, ev.rm) || !ReadCell(reader, ev.rs)) return false;
    if (ReadFlag(reader)) ev.rn.emplace();
    if (!ReadCell(reader, ev.ug)) return false;
    ev.retry = ReadFlag(reader);
    ev.finish = ReadFlag(reader);

    const auto count = static_cast<size_t>(reader.Byte());
    if (count > GhostEvent::MAX_CREATES) return false;
    if (count == 0) return true;
    ev.cr.emplace().l_creates.resize(count);
    for (CreateEventInfo& info : ev.cr->l_creates) {
        info.ID = std::to_string(reader.Int32());
        info.level = reader.Byte() - LEVEL_BIAS;
        if (info.level == 0 || !ReadCell(reader, info.x, info.y)) return false;
        info.bID = reader.Int32();
        info.belong = 0;
    }
    return true;
}

void ReadOwners(ByteReader& reader, std::vector<CreateEventInfo>& creates) {
    for (size_t i = 0; i < OWNERS; ++i) {
        const int seat = reader.Byte();
        if (i < creates.size()) creates[i].belong = seat;
    }
}

bool ReadEffect(ByteReader& reader, GhostEvent& ev) {
    GhostEvent::_fl flask{.type = reader.Byte(), .stype = reader.Byte()};
    const bool isCell = ReadCell(reader, flask.x, flask.y);
    flask.from = reader.Byte();
    if (flask.type != 0) ev.fl = flask;
    ev.damage = reader.Byte();
    reader.Skip(1);
    return isCell;
}

}  // namespace

void GhostData::Serialize(std::string& bytes, bool includeSync) const {
    const size_t start = bytes.size();
    ByteWriter writer(bytes);
    writer.Float(t);
    writer.Byte(index);
    const size_t created = ev && ev->cr ? ev->cr->l_creates.size() : 0;
    writer.Byte(ev ? static_cast<int>(CHANGE_OFFSET + FLAG_BYTES + CREATED_TILE_BYTES * created) : 0);
    if (ev) {
        WriteChange(writer, *ev);
        ev->cr ? WriteOwners(writer, ev->cr->l_creates) : WriteEffect(writer, *ev);
    }
    const size_t marker = bytes.size() - start;
    if (!sync || !includeSync) return writer.Byte(0);
    const size_t end = marker + 1 + GhostSync::BYTES;
    writer.Byte(static_cast<int>(end));
    sync->Serialize(bytes);
    const size_t length = marker + end + 1, written = bytes.size() - start;
    if (written < length) writer.Zeros(length - written);
}

bool GhostData::Deserialize(std::string_view bytes) {
    *this = {};
    ByteReader reader(bytes);
    t = reader.Float();
    index = reader.Byte();
    const auto changeEnd = static_cast<size_t>(reader.Byte());
    if (changeEnd != 0) {
        if (!ReadChange(reader, ev.emplace()) || reader.Position() != changeEnd) return false;
        if (ev->cr)
            ReadOwners(reader, ev->cr->l_creates);
        else if (!ReadEffect(reader, *ev))
            return false;
    }
    const size_t marker = reader.Position();
    const auto syncEnd = static_cast<size_t>(reader.Byte());
    if (reader.HasFailed()) return false;
    if (syncEnd == 0) return reader.Left() == 0;

    const size_t length = marker + syncEnd + 1, wideLength = syncEnd + GhostSync::WIDE_BYTES;
    if (syncEnd != marker + 1 + GhostSync::BYTES) return false;
    if (bytes.size() != length && bytes.size() != std::max(length, wideLength)) return false;
    return sync.emplace().Deserialize(bytes.substr(marker + 1));
}

// --- For logs

namespace {

std::string FormatVector(int x, int y) {
    return fmt::format("({:.1f}, {:.1f})", static_cast<float>(x), static_cast<float>(y));
}

}  // namespace

std::string GhostEvent::ToString() const {
    static constexpr EnumNames<MoveDirection> DIRECTIONS{"UP", "DOWN", "LEFT", "RIGHT"};
    std::string text;
    if (mv) text += fmt::format("MOVE,{}\n", DIRECTIONS[mv->dir]);
    if (rw) text += "REWIND\n";
    if (rm) text += fmt::format("REMOVE,{}\n", FormatVector(rm->x, rm->y));
    if (rs) text += fmt::format("REMOVE_STONE,{}\n", FormatVector(rs->x, rs->y));
    if (rn) text += "RENEW\n";
    if (ug) text += fmt::format("UPGRADE,{}\n", FormatVector(ug->x, ug->y));
    if (retry) text += "RETRY\n";
    if (finish) text += "FINISH\n";
    if (fl) text += fmt::format("FLASK,{} {}\n", fl->type, FormatVector(fl->x, fl->y));
    if (damage > 0) text += fmt::format("DAMAGE,{}\n", damage);
    if (!cr) return text;
    text += "CREATE\n";
    for (size_t i = 0; i < cr->l_creates.size(); ++i) {
        const CreateEventInfo& info = cr->l_creates[i];
        if (i > 0) text += "\n,\n";
        text +=
            fmt::format("{} ,ID: {} ,lvl: {} ,bID: {}", FormatVector(info.x, info.y), info.ID, info.level, info.bID);
    }
    return text;
}

std::string GhostData::ToString() const {
    std::string text = fmt::format("t: {}\nindex: {}\n", t, index);
    if (ev) text += "EV\n" + ev->ToString();
    if (sync) text += "SYNC\n" + sync->ToString();
    return text;
}
