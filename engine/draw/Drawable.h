#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Geometry.h"
#include "engine/draw/Material.h"
#include "engine/draw/PanelState.h"
#include "engine/scene/Component.h"

// Base of everything that is drawn: sprites, widgets, text, particles and trails. Sorted by camera depth, the panel's
// sorting order, the panel's depth, its own order, and age: with equal orders the older one is behind.
//
// A subclass adds its quads in OnFill, in its own units, and calls MarkChanged when they would change. They are cached
// until then, so that static objects cost almost nothing. Overrides of OnEnable and OnDisable must call the base class.
class Drawable : public Component {
public:
    Drawable();
    ~Drawable() override;

    // Raised before each picture in which it is visible, early enough to change it.
    Event<> OnWillDraw;

    int Order() const { return i_order; }
    void SetOrder(int order);

    // rgb = mix(picture * colour, blend, blend's alpha), then rgb ^ (1 / gamma)
    // alpha = picture * colour * the panels above
    const Colour& GetColour() const { return m_colour; }
    void SetColour(const Colour& colour);
    float Alpha() const { return m_colour.a; }
    void SetAlpha(float alpha) { SetColour(m_colour.WithAlpha(alpha)); }
    const Colour& BlendColour() const { return m_blend; }
    void SetBlendColour(const Colour& colour);
    float Gamma() const { return f_gamma; }
    void SetGamma(float gamma);
    // Additive blending.
    void SetGlowing(bool glowing);

    // False: the panel determines only the order; clipping and fading are left to the material.
    void SetObeysPanel(bool obeys);

    // Null: the built-in sprite shader. "Shared" changes all users of the material; "own" creates a private copy first.
    const MaterialPtr& SharedMaterial() const { return m_material; }
    void SetSharedMaterial(MaterialPtr material);
    Material& OwnMaterial();

    // In own units and in world units.
    virtual Rect LocalBounds();
    virtual Rect WorldBounds();

    // A translucent overlay. While much moves in front of it, everything behind is frozen (StillGround).
    bool b_holdsBelow = false;
    // The world area in which its largest quad is opaque. Nothing behind is painted there (SeenParts). Empty while it
    // is translucent or rotated.
    Rect OpaquePart() const;

    const Geometry& GetGeometry() const { return m_geometry; }  // as last filled, in world units
    PanelState& Panel();
    // Compares the drawing order. An object in front also receives the touches.
    bool IsInFrontOf(Drawable& other);
    // Colour, alpha of the panels and whatever a subclass adds.
    float FinalAlpha() { return m_colour.a * (b_obeysPanel ? Panel().Alpha() * ExtraAlpha() : 1); }

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

protected:
    virtual void OnFill(Geometry& geometry) = 0;
    // Additional alpha, such as that of widgets above. Call MarkChanged when it changes.
    virtual float ExtraAlpha() const { return 1; }
    // Whether OnFill uses world units (trails, particles in world space).
    virtual bool FillsWorld() const { return false; }
    // True: the quads are adjacent and have the same opacity as the largest one.
    virtual bool IsGround() const { return false; }
    // Whether to align to whole pixels while not moving, as text does.
    virtual bool WantsPixelGrid() const { return false; }

    void MarkChanged() { b_isChanged = true; }

private:
    friend class DrawOrder;
    friend class Renderer;

    bool Refresh();  // returns true if the quads have changed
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
    bool b_isInvisible = false;  // alpha is 0
    bool b_hasGamma = false;     // needs the slower shader variant
    float f_texelsPerUnit = 0;   // per world unit
    // A large quad with few texels, such as the stretched centre of a plate.
    struct LargestQuad {
        int i_quad = 0;
        float f_side = 0, f_texelsPerUnit = 0;
    } m_largest;
    PanelState* m_panel = nullptr;
    uint32_t i_panelTree = 0, i_panelPlace = 0;  // versions when the panel was last looked up
    uint32_t i_panelAlpha = 0, i_place = 0;      // versions when last filled
    int i_listIndex = -1;                        // index in the renderer's list
    int i_restingFrames = 0;
    Fingerprint m_content;  // of the quads
};
