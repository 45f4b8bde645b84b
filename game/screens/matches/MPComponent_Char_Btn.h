#pragma once

#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>

class TextureWidget;

// A character in the list at the bottom, with its state: locked, out of energy, selected.
class MPComponent_Char_Btn : public Component {
public:
    Ref<TextureWidget> tex_icon;
    Ref<GenericMenuViewBtn> btn_click;
    Ref<SceneObject> go_energyBubble, go_lockBubble, go_selected;
    std::string s_cID;

    void Init(const std::string& cID, std::function<void()> selected);
    void Refresh(bool selected) const;

    void OnFrame() override;
    void Bind(Binder& binder) override;
};
