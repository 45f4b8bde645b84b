#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/Tile.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <string>
#include <vector>

// Recognises swipes by touch, mouse and arrow keys. It doesn't know the rules: the session rejects invalid moves.
//
// The board is a diamond, so swipes are diagonal: up means the upper left, right the upper right, down the lower right,
// left the lower left. A touch makes at most one swipe. It must start on the board or far enough from the edge of the
// screen, not on anything touchable except an offer beside the board, and move as far as the player's setting requires.
// When another screen covers the board, current touches are discarded, even if the board is visible again before the
// finger is lifted.
//
// While a tool needs a target, the arrow keys move a cursor and taps select cells.
class InputController : public Component {
public:
    static inline VisibleInstance<InputController> Instance;

    static inline Event<LogicalInput>& OnInput = BoardEvents::OnInput;
    static inline Event<> OnAnyInput{"InputController.OnAnyInput"};  // a touch starts or an arrow key is pressed
    // True after half a minute without input, false when the player continues.
    static inline Event<bool> OnIdle{"InputController.OnIdle"};
    // Whether a pixel is on the player's board.
    static inline EventWithResult<bool, Vec2> OnAskForBoard{"InputController.OnAskForBoard"};
    static inline Event<int, int> OnCellSelected{"InputController.OnCellSelected"};
    static inline Event<MoveDirection> OnCellSelected_Movement{"InputController.OnCellSelected_Movement"};

    // --- for developers
    static inline bool d_disableDetection = false;
    static inline bool d_autoInput_ai = false;      // the computer plays
    static inline bool d_autoInput_random = false;  // with random moves; overrides the previous switch

    // A touch or mouse press that may become a swipe. Positions are in pixels.
    struct InputBuffer {
        std::string ID;  // id of the finger, or "-1" for the mouse
        Vec2 v2_start, v2_last;
        float f_startTime = 0, f_currentTime = 0;
    };
    std::vector<InputBuffer> l_buffers;

    // Simulates a swipe. Returns false if the board can't be reached.
    bool Swipe(MoveDirection direction);

    // --- selecting cells
    static constexpr Cell NO_CELL{-1, -1};
    bool b_selectingCell = false, b_selectingTwoCells = false;
    Cell v2_selectedCell_1 = NO_CELL, v2_selectedCell_2 = NO_CELL;
    void SelectCells(bool b) { b_selectingCell = b; }
    void SelectTwoCells(bool b);
    void SelectedCell(int x, int y);            // tapped
    void SelectCellByKey(int x, int y, int i);  // selects the first or second cell

    // --- the hint for an idle player
    void OpenTimer();  // restarts the timer
    bool IsPlayerIdle() const { return themeModeTimer > noActivityLimitTime; }
    static constexpr float noActivityLimitTime = 30;

    // Distance from the edges of the screen in pixels, smaller on small screens. Doesn't apply on the board.
    static float GetBlockDistance();

    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void UpdateIdleTimer();
    bool IsStageBusy() const;
    bool IsOnTop() const;  // no other screen is in front of the board
    bool IsOpen() const;
    void ReadTargetKeys() const;
    void ReadMouse();
    void ReadTouches();
    void ReadKeys();
    void PlayStressTest() const;
    InputBuffer* Find(std::string_view ID);
    void Track(const std::string& ID, Vec2 position);
    void Release(std::string_view ID, Vec2 position);
    bool CanBeginAt(Vec2 pixel) const;
    bool IsOnOffer(Vec2 pixel) const;
    bool CanStartSwipe(Vec2 start) const;
    bool TrySwipe(const InputBuffer& buffer, Vec2 position);

    Ref<UIViews> uiController;                // null: the board isn't covered
    std::vector<std::string> l_frameBuffers;  // touches that still exist
    float themeModeTimer = 0;
    bool themeModeTiming = false;
    float f_timer = -1, f_totalTimer = 0;  // for automatic play
};
