#pragma once

class GameController;

namespace GC {

// Base of everything that the session driver registers, initialises and updates in its fixed order.
class Abs_ {
public:
    virtual ~Abs_() = default;

    virtual void Init() {}
    virtual void Update() {}  // each frame while the session plays

    // The driver of the loaded scene, or none. Defined beside it: the rules get along without.
    static GameController* m_gc();
};

}  // namespace GC
