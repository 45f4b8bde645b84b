#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Texture.h"

#include <string>

class PanelState;
class Widget;

// How a widget is drawn, for whoever draws in its place with a material of its own.
//
// Such a material can't be cut by the panel: it is told the area instead. ApplyClipping tells it anew,
// through one of two notifications that all hear; the sender says whose area it is.
class DrawCall {
public:
    explicit DrawCall(Widget& widget) : m_widget(widget) {}

    int FinalRenderQueue() const;  // place among all of its panel
    int SortingOrder() const;      // of its panel among the others
    Colour BlendColour() const;
    float Gamma() const;
    PanelState& Panel() const;
    bool IsOf(const Widget& widget) const { return &m_widget == &widget; }

    struct Clipping {
        const std::string& s_range;  // names of the material's values that take it
        const std::string& s_arguments;
        Vec4 v4_area;          // middle and half the size, in the panel's units
        Vec2 v2_softness;      // width over which the rim fades
        float f_angle = 0;     // degrees
        TexturePtr m_texture;  // clips by its alpha; none: the plain area
    };
    static inline Event<const DrawCall&, const Clipping&> OnSetClipping;
    static inline Event<const DrawCall&, const Clipping&> OnSetTextureClipping;
    // Nothing is said while the panel doesn't clip.
    void ApplyClipping() const;

private:
    Widget& m_widget;
};
