#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"
#include "engine/scene/Component.h"

// Base of everything that draws: sprites, widgets, texts, particles and trails, all in one order:
//   camera depth, panel's sorting order, panel's depth, own order, age of the component.
// Equal orders never flicker: the older one lies behind.
//
// A subclass fills its quads in OnFill, in its own units, and calls MarkChanged when they would
// differ. They are kept until then: a drawable that rests costs next to nothing. OnEnable and
// OnDisable must be passed on when overridden.
class Drawable : public Component {
public:
    Drawable();
    ~Drawable() override;

    // Raised before each picture in which it can be seen, early enough to change it.
    Event<> OnWillDraw;

    int Order() const { return i_order; }
    void SetOrder(int order);

    // rgb = mix(picture * colour, blend, blend's alpha), then rgb ^ (1 / gamma);
    // alpha = picture * colour * the panels' above.
    const Colour& GetColour() const { return m_colour; }
    void SetColour(const Colour& colour);
    float Alpha() const { return m_colour.a; }
    void SetAlpha(float alpha) { SetColour(m_colour.WithAlpha(alpha)); }
    const Colour& BlendColour() const { return m_blend; }
    void SetBlendColour(const Colour& colour);
    float Gamma() const { return f_gamma; }
    void SetGamma(float gamma);
    // Glowing things add their light to what lies behind.
    void SetGlowing(bool glowing);

    // False: its panel only gives it a place in the order. Cutting and fading are then the business of
    // its material.
    void SetObeysPanel(bool obeys);

    // None: the built-in sprite shader. "Shared" changes all that use it; "own" makes a private copy
    // first.
    const MaterialPtr& SharedMaterial() const { return m_material; }
    void SetSharedMaterial(MaterialPtr material);
    Material& OwnMaterial();

    // In own units, and as seen in the world.
    virtual Rect LocalBounds();
    virtual Rect WorldBounds();

    // A veil: while much moves above it, what lies below rests (StillGround).
    bool b_holdsBelow = false;
    // Of the world, where its largest quad lets nothing shine through: what lies below isn't painted there (SeenParts).
    // Empty while it fades or lies askew.
    Rect OpaquePart() const;

    const Geometry& GetGeometry() const { return m_geometry; }  // as last filled, in the world
    PanelState& Panel();
    // In the common order; what covers the other takes its touches.
    bool IsInFrontOf(Drawable& other);
    // Colour, panels and whatever a subclass adds.
    float FinalAlpha() { return m_colour.a * (b_obeysPanel ? Panel().Alpha() * ExtraAlpha() : 1); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    virtual void OnFill(Geometry& geometry) = 0;
    // Alpha from elsewhere, such as the widgets above; MarkChanged when it changes.
    virtual float ExtraAlpha() const { return 1; }
    // Fills world places instead of own units (trails, particles in world space).
    virtual bool FillsWorld() const { return false; }
    // True: its quads lie side by side without a gap, and all of them are like the largest.
    virtual bool IsGround() const { return false; }
    // Texts lie on whole pixels while they rest.
    virtual bool WantsPixelGrid() const { return false; }

    void MarkChanged() { b_isChanged = true; }

private:
    friend class DrawOrder;
    friend class Renderer;

    bool Refresh();  // true when the quads are new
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
    uint32_t i_age = 0;

    MaterialPtr m_material;
    Geometry m_geometry;
    Rect m_localBounds, m_worldBounds;
    bool b_isInvisible = false;  // no alpha left
    bool b_hasGamma = false;     // the dearer shader
    float f_texelsPerUnit = 0;   // world units
    // Such as the middle of a plate, which is stretched and has few texels.
    struct LargestQuad {
        int i_quad = 0;
        float f_side = 0, f_texelsPerUnit = 0;
    } m_largest;
    PanelState* m_panel = nullptr;
    uint32_t i_panelTree = 0, i_panelPlace = 0;  // as they were when the panel was looked for
    uint32_t i_panelAlpha = 0, i_place = 0;      // as they were when filled
    int i_listIndex = -1;                        // in the renderer's list
    int i_restingFrames = 0;
    Fingerprint m_content;  // of the quads
};
