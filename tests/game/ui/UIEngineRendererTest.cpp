/*
 * Checks what a renderer below a clipping panel passes to its material: clip kind, clip area and
 * tint, and also its draw order. The fixture builds the panel, Make hangs a renderer with a fresh
 * material below it, and Draw runs two frames and then the draw callback. A test that changes the
 * panel or the widget has to call Draw again before it reads the material.
 */
#include "game/ui/UIEngineRenderer.h"

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Panel.h"
#include "game/ui/LayoutAdapters.h"
#include "tests/engine/widgets/WidgetFixture.h"

namespace {

class UIEngineRendererTest : public WidgetFixture {
protected:
    void SetUp() override {
        WidgetFixture::SetUp();
        m_panel = &SceneObject::Make("Panel").Add<Panel>();
        m_panel->SetClips(true);
        m_panel->SetClipRegion({0.2f, 0.1f}, {1, 0.5f});
    }
    // Makes a renderer of type T with a material. Returns its widget.
    template <class T>
    UIEngineRenderer& Make(bool hasOffset = false) {
        // The object stays inactive until its components are complete, so the widget starts with
        // the material and the optional offset in place.
        SceneObject& object = SceneObject::Make("Sparks", &m_panel->Object(), false);
        m_shared = std::make_shared<Material>("uiEngineRenderer");
        object.Add<T>().SetSharedMaterial(m_shared);
        if (hasOffset) object.Add<WidgetDepthOffset>();
        auto& widget = object.Add<UIEngineRenderer>();
        object.SetActive(true);
        return widget;
    }
    static void Draw(UIEngineRenderer& widget) {
        Frames(2);
        widget.cachedRenderer()->OnWillDraw();
    }
    Panel* m_panel = nullptr;
    MaterialPtr m_shared;
};

TEST_F(UIEngineRendererTest, RotatedPanelsClipByTheirCorners) {
    auto& widget = Make<SpriteRenderer>();
    // Half a degree still counts as level and gives kind 1, but two degrees give kind 2, and so
    // does minus half a degree.
    for (const auto& [degrees, kind] : {std::pair{0.5f, 1.0f}, {2.0f, 2.0f}, {-0.5f, 2.0f}}) {
        m_panel->Object().SetLocalEuler({0, 0, degrees});
        Draw(widget);
        EXPECT_EQ(widget.material()->GetFloat("_Clip"), kind) << degrees;
    }
}

TEST_F(UIEngineRendererTest, ReportsTheAreaInWorldUnits) {
    auto& widget = Make<SpriteRenderer>();
    m_panel->Object().SetLocalScale(2);
    Draw(widget);
    // The region has centre (0.2, 0.1) and half size (0.5, 0.25). The first two numbers are the
    // negated centre over the half size, -0.2 / 0.5 and -0.1 / 0.25, where the scale cancels out.
    // The last two are one over the scaled half size, 1 / (0.5 * 2) and 1 / (0.25 * 2).
    const Vec4 range = widget.material()->GetVector("_ClipRange0");
    EXPECT_NEAR(range.x, -0.4f, 1e-4f);
    EXPECT_NEAR(range.y, -0.4f, 1e-4f);
    EXPECT_NEAR(range.z, 1, 1e-4f);
    EXPECT_NEAR(range.w, 2, 1e-4f);
    EXPECT_EQ(widget.material()->GetVector("_ClipArgs0").x, 1000);

    m_panel->SetSoftness({0.1f, 0});
    Draw(widget);
    // Half the width over the softness, 0.5 / 0.1.
    EXPECT_NEAR(widget.material()->GetVector("_ClipArgs0").x, 5, 1e-3f);
}

TEST_F(UIEngineRendererTest, AnAreaWithoutSizeGivesNumbers) {
    auto& widget = Make<SpriteRenderer>();
    for (const float degrees : {0.0f, 30.0f}) {
        m_panel->Object().SetLocalEuler({0, 0, degrees});
        m_panel->SetClipRegion({}, {0, 0});
        Draw(widget);
        for (const char* name : {"_ClipRange0", "_ClipArgs0", "_v2_ABAD", "_v2_A_f_ABAB_ADAD"}) {
            const Vec4 value = widget.material()->GetVector(name);
            // One infinite or undefined component spoils the sum, so a single check covers all
            // four.
            EXPECT_TRUE(std::isfinite(value.x + value.y + value.z + value.w)) << name;
        }
    }
}

TEST_F(UIEngineRendererTest, SharedMaterialsOfParticlesAreColouredAndNotCut) {
    auto& shared = Make<ParticleSystem>();
    shared.SetColour({1, 0, 0, 0.5f});
    Draw(shared);
    EXPECT_EQ(shared.material(), m_shared);
    EXPECT_FALSE(m_shared->Has("_Clip") && m_shared->GetFloat("_Clip") != 0);
    EXPECT_EQ(m_shared->GetColour("_Tint"), (Colour{1, 0, 0, 0.5f}));

    auto& own = Make<ParticleSystem>(true);
    Draw(own);
    // Make has replaced m_shared, so this compares with the material given to the second renderer,
    // not the first.
    EXPECT_NE(own.material(), m_shared);
    EXPECT_EQ(own.material()->GetFloat("_Clip"), 1);
}

TEST_F(UIEngineRendererTest, FollowsTheWidgetsPlaceAndLeavesColoursIfAsked) {
    auto& widget = Make<SpriteRenderer>();
    widget.b_setRenderQueueOnly = true;
    widget.SetColour({0, 1, 0, 1});
    widget.SetDepth(7);
    Draw(widget);
    EXPECT_EQ(widget.cachedRenderer()->Order(), 7);
    EXPECT_EQ(widget.material()->GetColour("_Tint"), Colour{});
}

}  // namespace
