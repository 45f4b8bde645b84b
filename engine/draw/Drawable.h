#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"
#include "engine/scene/Component.h"

// Base of everything that is drawn: sprites, widgets, texts, particles and trails. All are sorted together by:
//   camera depth, panel's sorting order, panel's depth, own order, age of the component.
// With equal orders, the older one is always behind.
//
// Subclasses create their quads in OnFill, in local units, and call MarkChanged when the quads need an update. Until
// then the quads are cached, so an unchanged drawable costs almost nothing. Overrides of OnEnable and OnDisable must
// call the base class.
class Drawable : public Component {
public:
    Drawable();
    ~Drawable() override;

    // Raised before each picture in which it may be visible, early enough to change it.
    Event<> OnWillDraw;

    int Order() const { return i_order; }
    void SetOrder(int order);

    // rgb = mix(picture * colour, blend, alpha of blend), then rgb ^ (1 / gamma);
    // alpha = picture * colour * alpha of the panels above.
    const Colour& GetColour() const { return m_colour; }
    void SetColour(const Colour& colour);
    float Alpha() const { return m_colour.a; }
    void SetAlpha(float alpha) { SetColour(m_colour.WithAlpha(alpha)); }
    const Colour& BlendColour() const { return m_blend; }
    void SetBlendColour(const Colour& colour);
    float Gamma() const { return f_gamma; }
    void SetGamma(float gamma);
    // Glowing: additive blending.
    void SetAdditive(bool glowing);

    // False: the panel only affects the drawing order. Clipping and fading must then be done by the material.
    void SetObeysPanel(bool obeys);

    // Null: the built-in sprite shader. SharedMaterial affects all drawables that use it; OwnMaterial creates a private
    // copy first.
    const MaterialPtr& SharedMaterial() const { return m_material; }
    void SetSharedMaterial(MaterialPtr material);
    Material& OwnMaterial();

    // In local and in world units.
    virtual Rect LocalBounds();
    virtual Rect WorldBounds();

    // Marks a veil: while much moves above it, everything below may stand still (FrozenBackground).
    bool b_isVeil = false;
    // Opaque area of its largest quad, in world units: what is behind it isn't painted (VisibleParts). Empty while it
    // is transparent or rotated.
    Rect OpaquePart() const;

    const Geometry& GetGeometry() const { return m_geometry; }  // last generated quads, in world coordinates
    PanelState& Panel();
    // Compares the drawing order. The drawable in front receives the touches.
    bool IsInFrontOf(Drawable& other);
    // Product of its colour's alpha, the panels' and ExtraAlpha.
    float FinalAlpha() { return m_colour.a * (b_obeysPanel ? Panel().Alpha() * ExtraAlpha() : 1); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    virtual void OnFill(Geometry& geometry) = 0;
    // Additional alpha, for example of parent widgets. Call MarkChanged when it changes.
    virtual float ExtraAlpha() const { return 1; }
    // True: OnFill uses world coordinates instead of local ones (trails, particles in world space).
    virtual bool UsesWorldSpace() const { return false; }
    // True: its quads form a gapless area and are all similar to the largest one.
    virtual bool IsGapless() const { return false; }
    // True: aligned to whole pixels while it doesn't move, as texts need.
    virtual bool WantsPixelGrid() const { return false; }

    void MarkChanged() { b_isChanged = true; }

private:
    friend class DrawOrder;
    friend class Renderer;

    bool Refresh();  // returns whether the quads have changed
    void Fill();
    void MeasureQuads();
    Rect OpaqueShare(const Vertex* quad) const;

    Colour m_colour;
    Colour m_blend{0, 0, 0, 0};
    float f_gamma = 1;
    int i_order = 0;
    bool b_isGlowing = false;
    bool b_obeysPanel = true;
    bool b_isChanged = true;
    bool b_ownsMaterial = false;
    uint32_t i_creationNumber = 0;

    MaterialPtr m_material;
    Geometry m_geometry;
    Rect m_localBounds, m_worldBounds;
    bool b_isInvisible = false;  // alpha is 0
    bool b_hasGamma = false;     // needs the slower shader
    float f_texelsPerUnit = 0;   // per world unit
    // The largest quad, for example the centre of a panel, which is stretched and so has few texels per unit.
    struct LargestQuad {
        int i_quad = 0;
        float f_side = 0, f_texelsPerUnit = 0;
    } m_largest;
    PanelState* m_panel = nullptr;
    uint32_t i_panelTreeVersion = 0, i_panelTransformVersion = 0;  // state when the panel was last determined
    uint32_t i_panelAlphaVersion = 0, i_place = 0;                 // state when the quads were last filled
    int i_listIndex = -1;                                          // index in DrawOrder's list
    int i_restingFrames = 0;
    Fingerprint m_contentFingerprint;  // fingerprint of the quads
};
