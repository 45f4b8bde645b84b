#pragma once

#include "engine/widgets/Label.h"

// Shows one line of a switch's text ("sky:", "off"). The name is grey, the state has the colour for on or off.
class StateLabel : public Label {
public:
    int i_line = 1;     // 0: the name
    Ref<Label> source;  // null: the label on the same object

    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    std::shared_ptr<const TextLayout> m_stateLayout;
};
