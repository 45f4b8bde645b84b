#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Places the question of a popup beside the board, so that the player sees board and tools while deciding. The tools
// can be used right away; all other buttons fade (QuietControls).
class ToolQuestion : public Component {
public:
    static inline VisibleInstance<ToolQuestion> Instance;

    bool IsAsking() const;

    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    void Begin(std::function<void()> resume);  // before the popup opens; `resume` runs before a tapped tool
    void End();
    void Arrange(Vec2 size, int textHeight, float textY, float buttonsY, float buttonsScale);
    void Place();
    void HandleKeys();
    void PressTool(size_t tool);

    Ref<GenericMenuViewComponent> popup;
    Ref<SpriteWidget> plate;
    Ref<Label> text;
    Ref<SceneObject> buttons;
    std::vector<Ref<GenericMenuViewBtn>> l_tools;  // invisible, in front of the real ones
    std::function<void()> a_resume;
    bool b_isOpen = false, b_wasShown = false;
};
