#pragma once

#include "engine/scene/Component.h"

class BoardLights;
class BoardSelection;
class GameController;

// A board from the perspective of its tiles: positions of cells, light, and the selection of a target. Implemented by
// the player's board and by the small boards of the other players in a match.
class BoardView : public Component {
public:
    virtual int Side() const = 0;
    virtual SceneObject* trans_tile(int x, int y) const = 0;  // the position of a cell; null outside the board
    virtual int BaseLogicalDepth(int x, int y) const = 0;     // drawing depth of an object resting on a cell
    virtual int CellDepth(int x, int y) const {
        return BaseLogicalDepth(x, y);
    }  // drawing depth including the current movement
    virtual const BoardLights& Lights() const = 0;
    virtual const BoardSelection* Selection() const { return nullptr; }  // null: no selection possible
    virtual bool ShowsLevels() const { return false; }                   // shows level numbers instead of full colours

    // The game of this board, or null. All boards of a match share one.
    GameController* Session() const;

    void OnEnable() override;  // overrides must call it

private:
    Ref<GameController> m_session;
};
