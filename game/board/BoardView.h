#pragma once

#include "engine/scene/Component.h"

class BoardLights;
class BoardSelection;
class GameController;

// A board as its tiles see it: where its cells are, what light falls on them, and whether the player chooses
// among them. The own board is one, and so are those of the others in a match, of which there are several.
class BoardView : public Component {
public:
    virtual int Side() const = 0;
    virtual SceneObject* trans_tile(int x, int y) const = 0;  // a cell's anchor; none off the board
    virtual int BaseLogicalDepth(int x, int y) const = 0;     // of what rests on a cell
    virtual int CellDepth(int x, int y) const {
        return BaseLogicalDepth(x, y);
    }  // of what lies on it now, as all slide
    virtual const BoardLights& Lights() const = 0;
    virtual const BoardSelection* Selection() const { return nullptr; }  // none: nothing can be chosen on it
    virtual bool ShowsLevels() const { return false; }                   // in place of full colours

    // The game that it belongs to, or none. A match has one for all its boards.
    GameController* Session() const;

    void OnEnable() override;  // to be called by those that derive from this

private:
    Ref<GameController> m_session;
};
