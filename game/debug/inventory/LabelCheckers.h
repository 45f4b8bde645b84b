#pragma once

#include "engine/widgets/Label.h"

#include <string>
#include <vector>

// Lists the users of each font (see LabelFont) and changes the font of a few labels.

struct LabelUsingSet {
    std::string font;
    std::vector<Ref<SceneObject>> list_go;
    void Bind(Binder& binder);
};
class LabelChecker : public Component {
public:
    std::vector<Ref<SceneObject>> go_root;
    std::vector<LabelUsingSet> list_font;
    void searchUIButtonOffset();
    void clearUp() { list_font.clear(); }
    void Bind(Binder& binder) override;
};

class ChangeFont : public Component {
public:
    std::vector<Ref<Label>> lbls;
    std::string from, to;
    void d_debug();
    void Bind(Binder& binder) override;
};
