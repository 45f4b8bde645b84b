#pragma once

#include "engine/data/Store.h"
#include "engine/scene/Component.h"

#include <string>

// Tells the player about problems with saved data: nothing can be saved now, damage was repaired, or the old progress
// can't be read. Each message is shown once, on the title or beside an idle board.
class SaveProblemNotice : public Component {
public:
    static void ShowNothingBought();  // at once: a purchase was refused because it can't be saved
    void OnLateFrame() override;      // as soon as the title has opened, before the calendar does

private:
    static std::string NextMessage();  // text key; empty: no news

    // Static, because objects of this class are destroyed with their screen.
    static inline Store::State m_reportedState = Store::State::Saved;
    static inline int i_reportedOpening = -1;  // the opening whose damage was already reported
};
