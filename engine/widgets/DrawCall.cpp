#include "engine/widgets/DrawCall.h"

#include "engine/widgets/Widget.h"

int DrawCall::FinalRenderQueue() const { return m_widget.Order(); }
int DrawCall::SortingOrder() const { return Panel().SortingOrder(); }
Colour DrawCall::BlendColour() const { return m_widget.BlendColour(); }
float DrawCall::Gamma() const { return m_widget.Gamma(); }
PanelState& DrawCall::Panel() const { return m_widget.Panel(); }

void DrawCall::ApplyClipping() const {
    // Nested clipping areas are merged into one, so there is only one level.
    static const std::string RANGE_PARAMETER = "_ClipRange0", ARGUMENTS_PARAMETER = "_ClipArgs0";
    const PanelState& panel = Panel();
    if (!panel.Clips() || !panel.Object()) return;
    const ClipArea& clip = panel.Clip();
    const Vec2 half = clip.v2_size / 2;
    const Clipping clipping{RANGE_PARAMETER,  ARGUMENTS_PARAMETER, {clip.v2_centre.x, clip.v2_centre.y, half.x, half.y},
                            clip.v2_softness, clip.f_angle,        clip.m_texture};
    (clip.m_texture ? OnSetTextureClipping : OnSetClipping)(*this, clipping);
}
