#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Places the popup of a stuck board beside the board, so that the player sees the board while deciding. Tools that help
// can be used right away; if none does, the popup takes their place. All other buttons fade (QuietControls).
class ToolQuestion : public Component {
public:
    static inline VisibleInstance<ToolQuestion> Instance;

    bool IsAsking() const;
    bool HasTools() const { return a_resume != nullptr; }

    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    struct Arrangement {
        Vec2 v2_plate, v2_text;
        float f_textY = 0, f_buttonsY = 0, f_scale = 1;  // of text and buttons
    };

    // Before the popup opens. `resume` runs before a tapped tool; without it no tool can be used.
    void Begin(std::function<void()> resume);
    void OfferTools();
    void End();
    void Arrange(const Arrangement& to);
    void Place();
    void PlaceTools();
    void HandleKeys();
    void PressTool(size_t tool);

    Ref<GenericMenuViewComponent> popup;
    Ref<SpriteWidget> plate;
    Ref<Label> text;
    std::vector<Ref<SceneObject>> l_buttons;       // the rows
    std::vector<Ref<GenericMenuViewBtn>> l_tools;  // invisible, in front of the real ones
    Arrangement m_defaultArrangement;              // of all other popups
    std::function<void()> a_resume;
    bool b_isOpen = false, b_wasShown = false;
};
