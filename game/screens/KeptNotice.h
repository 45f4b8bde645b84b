#pragma once

#include "engine/data/Store.h"
#include "engine/scene/Component.h"

#include <string>

// Tells the player in one sentence what became of the saved progress: that nothing can be kept now, that
// damage was mended, or that the old progress can't be read. Each once, on the title or beside a resting board.
class KeptNotice : public Component {
public:
    void OnFrame() override;

private:
    static std::string TakeNews();  // the key of a text; empty: nothing new

    // For the whole run: places come and go.
    static inline Store::State m_told = Store::State::Kept;
    static inline int i_toldOpening = -1;  // of the folder whose damage was told
};
