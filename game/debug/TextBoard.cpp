/*
 * Runs the board's rules without graphics and offers them to the driver. The component owns its
 * settings, rules and history: an action changes the tiles through m_rules, records a step in
 * m_history where it can be undone, and prints the board. Undo() takes the last step from that
 * history and has the rules' host reverse it. In development builds two driver commands, "swipe"
 * and "board", find the component in the scene and answer with JSON.
 */
#include "game/debug/TextBoard.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Scenes.h"
#include "game/core/rules/BoardText.h"

#include <nlohmann/json.hpp>

#include <cstdio>

REGISTER_COMPONENT(TextBoard);

// The values are read before New(), because the first tiles already depend on f_genLvl2Chance. The
// settings become the shared ones before the rules run, so that code asking
// GameSettings::Instance() sees the same numbers.
void TextBoard::OnCreate() {
    m_settings.ReadStoredValues();
    GameSettings::SetInstance(&m_settings);
    New(4);
}

// m_settings is a member and dies with this component, so the shared pointer must be cleared here.
void TextBoard::OnDestroy() { GameSettings::SetInstance(nullptr); }

// Swipe() isn't bound, since the "swipe" command calls it directly.
void TextBoard::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("score", i_score);
    binder.Method("New", this, &TextBoard::New);
    binder.Method("Set", this, &TextBoard::Set);
    binder.Method("Undo", this, &TextBoard::Undo);
    binder.Method("Remove", this, &TextBoard::Remove);
    binder.Method("Upgrade", this, &TextBoard::Upgrade);
    binder.Method("Swap", this, &TextBoard::Swap);
    binder.Method("Shuffle", this, &TextBoard::Shuffle);
    binder.Method("Order", this, &TextBoard::Order);
    binder.Method("Turn", this, &TextBoard::Turn);
}

bool TextBoard::Swipe(MoveDirection direction) {
    // m_arg is reused between moves; without this the last swipe's events would be recorded again.
    m_arg.Init();
    const bool moved = m_rules.MoveTiles(direction, m_arg._moves, m_arg._movedCol, m_arg._movedRow);
    if (moved) {
        // The new tile comes before the history entry, so that the recorded step holds it together
        // with the slides. A swipe that moves nothing adds neither a tile nor a step.
        AddTile(m_arg._creates);
        m_history.l_stack.Add().mov.Set().Init(direction, m_arg);
    }
    Show();
    return moved;
}

// Picks level 2 when the random value is below the chance, else level 1. With a chance of 0.25, a
// value of 0.2 gives level 2 and 0.25 itself gives level 1.
void TextBoard::AddTile(std::vector<CreateEventInfo>& creates) {
    const bool isHigh = Random::Shared().Value() < m_settings.f_genLvl2Chance;
    m_rules.AddRandomEmptyTile(isHigh ? 2 : 1, creates);
}

void TextBoard::New(int side) {
    // Checked before anything changes, so a refused size leaves the running game as it was. The
    // limit comes from MAX_SIDE but the message spells the sizes out, so the two must be changed
    // together.
    if (side < 4 || side > TileMap::MAX_SIDE) throw std::invalid_argument("a side is 4, 5 or 6");
    m_mode = GameMode::Normal;
    i_score = 0;
    m_history.Init();
    m_rules.SetSize(side, side);
    m_arg.Init();
    // These two tiles go into m_arg but not into the history, so Undo() can't take them away.
    for (int i = 0; i < 2; ++i) AddTile(m_arg._creates);
    Show();
}

void TextBoard::Set(std::string text) {
    std::string error;
    if (!BoardText::Read(text, m_rules.self_tileMap, m_rules.d_self_tileInstances, error)) {
        throw std::invalid_argument(error);
    }
    // The old steps belong to the board that was just replaced.
    m_history.Init();
    // Ice breaks and holes count only in stages.
    m_mode = GameMode::Normal;
    // A single tile with a property is enough to switch the mode to Level.
    for (const std::vector<Tile>& column : Board().ll_tiles) {
        for (const Tile& tile : column) {
            if (tile.tileProperty) m_mode = GameMode::Level;
        }
    }
    Show();
}

// Asks the history for one step and applies what it returns to the board. An empty result means
// there was nothing to undo; the board is printed in either case.
bool TextBoard::Undo() {
    const std::vector<EventStack> undone = m_history.Reverse(1);
    for (const EventStack& stack : undone) m_rules.m_host->HandleReverseEvent(m_rules.self_tileMap, stack);
    Show();
    return !undone.empty();
}

// Called before the rules and the history are touched, so a wrong coordinate changes nothing.
void TextBoard::CheckCell(int x, int y) const {
    if (!Board().HasCell(x, y)) throw std::invalid_argument(fmt::format("no cell ({}, {})", x, y));
}

void TextBoard::Remove(int x, int y) {
    CheckCell(x, y);
    RemoveEvent event;
    m_rules.RemoveTiles({{x, y}}, event.l_removes);
    m_history.l_stack.Add().rmv = event;
    Show();
}

void TextBoard::Upgrade(int x, int y, int level) {
    CheckCell(x, y);
    UpgradeEvent event;
    m_rules.UpgradeTile(x, y, event.l_upgrades, level);
    m_history.l_stack.Add().upg = event;
    Show();
}

// Both cells are checked before the swap, so a bad target can't leave half of it done.
void TextBoard::Swap(int fromX, int fromY, int toX, int toY) {
    CheckCell(fromX, fromY);
    CheckCell(toX, toY);
    SwapEvent event;
    m_rules.SwapTiles(fromX, fromY, toX, toY, event.l_swaps);
    m_history.l_stack.Add().swp = event;
    Show();
}

void TextBoard::Shuffle() {
    ShuffleEvent event;
    m_rules.ShuffleTiles(event.l_moves);
    m_history.l_stack.Add().shf = event;
    Show();
}

// m_arg only serves as a place for the moves here. The history is emptied because its steps
// describe the tiles as they lay before the sorting.
void TextBoard::Order() {
    m_rules.ShuffleTilesInOrder(m_arg.Init()._moves);
    m_history.Init();
    Show();
}

void TextBoard::Turn() {
    m_rules.RotateTiles(true);
    // A turn is kept in the same slot as a swipe. m_arg is cleared first, so that no tiles of the
    // last swipe get into the entry.
    m_history.l_stack.Add().mov.Set().InitRotate(false, m_arg.Init());
    Show();
}

void TextBoard::Show() const {
    std::fprintf(stderr, "%s%s\n", BoardText::Write(Board()).c_str(),
                 GC::GC_TileMap::IsGameOver(Board()) ? "game over\n" : "");
}

// --- The driver's commands

#ifdef BUILD_DEVELOPMENT

namespace {

TextBoard& TheBoard() {
    if (TextBoard* board = Scenes::FindFirst<TextBoard>()) return *board;
    throw Driver::Error("no board in this scene");
}

Driver::Value SwipeBoard(const Driver::Arguments& given) {
    static constexpr std::array<const char*, 4> NAMES{"up", "down", "left", "right"};
    const auto name = std::find(NAMES.begin(), NAMES.end(), given.At(0));
    if (name == NAMES.end()) throw Driver::Error("say up, down, left or right");
    // The position in NAMES becomes the enum value, so the order must match MoveDirection: "left"
    // is at index 2 and is cast from 2.
    return {{"moved", TheBoard().Swipe(static_cast<MoveDirection>(name - NAMES.begin()))}};
}

Driver::Value DescribeBoard(const Driver::Arguments& given) {
    TextBoard& textBoard = TheBoard();
    // With arguments the board is replaced first, and text that can't be read ends the command
    // with Set()'s exception. Without arguments the command only reports.
    if (given.Count() > 0) textBoard.Set(given.RestFrom(0));
    const TileMap& board = textBoard.Board();
    Driver::Value rows = Driver::Value::array();
    // Rows are written from the highest y down, so the first one is the top of the board: with
    // four rows the order is y = 3, 2, 1, 0.
    for (int y = board.size_y - 1; y >= 0; --y) {
        Driver::Value& row = rows.emplace_back(Driver::Value::array());
        for (int x = 0; x < board.size_x; ++x) row.push_back(board.GetTile(x, y).level);
    }
    return {{"side", board.size_x},
            {"rows", rows},
            {"ids", board.ToIDs()},
            {"score", textBoard.Score()},
            {"gameOver", GC::GC_TileMap::IsGameOver(board)}};
}

// Runs during static initialisation, before any scene exists. Because of the && the second command
// is added only when the first call returns true.
const bool b_areAdded = Driver::Add("swipe", "up|down|left|right", SwipeBoard) &&
                        Driver::Add("board", "[ROWS]", DescribeBoard);

}  // namespace

#endif
