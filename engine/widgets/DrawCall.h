#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Texture.h"

#include <string>

class PanelState;
class Widget;

// Data for drawing a widget with a custom material.
//
// A panel can't clip a custom material, so the material gets the clipping area. ApplyClipping updates it through one of
// two global events; the sender identifies the area.
class DrawCall {
public:
    explicit DrawCall(Widget& widget) : m_widget(widget) {}

    int FinalRenderQueue() const;  // order within the panel
    int SortingOrder() const;      // order of the panel
    Colour BlendColour() const;
    float Gamma() const;
    PanelState& Panel() const;
    bool IsOf(const Widget& widget) const { return &m_widget == &widget; }

    struct Clipping {
        const std::string& s_range;  // names of the material parameters
        const std::string& s_arguments;
        Vec4 v4_area;          // centre and half size, in the panel's units
        Vec2 v2_softness;      // width of the soft edge
        float f_angle = 0;     // in degrees
        TexturePtr m_texture;  // clips by its alpha channel; null: rectangle
    };
    static inline Event<const DrawCall&, const Clipping&> OnSetClipping;
    static inline Event<const DrawCall&, const Clipping&> OnSetTextureClipping;
    // Raises no event if the panel doesn't clip.
    void ApplyClipping() const;

private:
    Widget& m_widget;
};
