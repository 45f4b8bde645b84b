#pragma once

#include "engine/widgets/Label.h"

// Shows one line of what a switch tells, "sky:\noff": its name stays grey, its state has the colour of on or off.
class StateLabel : public Label {
public:
    int i_line = 1;     // 0: the name
    Ref<Label> source;  // whose text it is; none: the own

    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    std::shared_ptr<const TextLayout> m_shown;
};
