#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/Tile.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <string>
#include <vector>

// Makes swipes out of fingers, the mouse and the arrow keys. It knows no rule: the session refuses what
// does not fit.
//
// The board is a diamond, so swipes run along the diagonals: up is the upper left, right the upper right,
// down the lower right, left the lower left. A touch gives at most one swipe. It must begin on the board or
// well within the screen, on nothing that can be touched, and go as far as the player's setting says. When
// another screen covers the board, touches in progress are dropped: they never become swipes, even if the board is
// back before the finger lifts.
//
// While a tool waits for its target the keys move a cursor and taps choose cells.
class InputController : public Component {
public:
    static inline Shown<InputController> Instance;

    static inline Event<LogicalInput>& OnInput = BoardEvents::OnInput;
    static inline Event<> OnAnyInput{"InputController.OnAnyInput"};  // a touch begins, a key moves
    static inline Event<bool> OnRest{"InputController.OnRest"};  // true after half a minute, false when play goes on
    // Whether the own board lies at that pixel.
    static inline EventWithResult<bool, Vec2> OnAskForBoard{"InputController.OnAskForBoard"};
    static inline Event<int, int> OnCellSelected{"InputController.OnCellSelected"};
    static inline Event<MoveDirection> OnCellSelected_Movement{"InputController.OnCellSelected_Movement"};

    // --- for developers
    static inline bool d_disableDetection = false;
    static inline bool d_autoInput_ai = false;      // the computer plays
    static inline bool d_autoInput_random = false;  // at random; wins over the other

    // A finger or the mouse that may still become a swipe. Pixels of the picture.
    struct InputBuffer {
        std::string ID;  // the finger's, or "-1"
        Vec2 v2_start, v2_last;
        float f_startTime = 0, f_currentTime = 0;
    };
    std::vector<InputBuffer> l_buffers;

    // As a finger that goes this way over the board; false where none would get through.
    bool Swipe(MoveDirection direction);

    // --- choosing cells
    static constexpr Cell NO_CELL{-1, -1};
    bool b_selectingCell = false, b_selectingTwoCells = false;
    Cell v2_selectedCell_1 = NO_CELL, v2_selectedCell_2 = NO_CELL;
    void SelectCells(bool b) { b_selectingCell = b; }
    void SelectTwoCells(bool b);
    void SelectedCell(int x, int y);            // tapped
    void SelectCellByKey(int x, int y, int i);  // the first or the second

    // --- the finger that helps a player who rests
    void OpenTimer();  // counts from now
    static constexpr float noActivityLimitTime = 30;

    // From every edge, in pixels: less on small screens. The board itself has none.
    static float GetBlockDistance();

    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void CountRest();
    bool IsStageBusy() const;
    bool IsOpen() const;
    void ReadTargetKeys() const;
    void ReadMouse();
    void ReadTouches();
    void ReadKeys();
    void PlayStressTest() const;
    InputBuffer* Find(std::string_view ID);
    void Track(const std::string& ID, Vec2 position);
    void Release(std::string_view ID, Vec2 position);
    static bool IsWithin(Vec2 start);
    bool TrySwipe(const InputBuffer& buffer, Vec2 position);

    Ref<UIViews> uiController;                // none: the board is in front
    std::vector<std::string> l_frameBuffers;  // whose pointers are still there
    float themeModeTimer = 0;
    bool themeModeTiming = false;
    float f_timer = -1, f_totalTimer = 0;  // of the automatic play
};
