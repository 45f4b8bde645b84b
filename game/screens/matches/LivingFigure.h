#pragma once

#include "engine/widgets/Pictures.h"

#include <array>

// Describes how a character's picture deforms. Generated next to each picture by tools/art/characters/Rig.h.
// Positions are in units of the picture (560 x 600), from its lower left corner.
struct FigureRig {
    Vec2 neck, hand, back;                      // pivots of the swaying parts
    std::vector<float> ofHead, ofHand, ofBack;  // weight of each part, per grid corner
    std::vector<float> shadow, eyes, glow;      // x, y, width, height of the layer pictures; width 0: no such layer

    void Bind(Binder& binder);
};

// An animated character: it breathes, sways, blinks, and hops when touched. A single picture is deformed by a grid of
// vertices, so there are no seams and it is as cheap as a button.
//
//   tex_char->SetTexture(ResourceController::Instance->GetCharSkinImage("c7", "s7_2"));
//
// The old picture stays visible until the new one has been loaded. The origin of the object is between the feet. The
// template templates/match/Figure includes the shadow and the layers.
class LivingFigure : public TextureWidget {
public:
    static constexpr int COLUMNS = 12, ROWS = 16;
    static constexpr float WIDTH = 560, HEIGHT = 600;
    static constexpr Vec2 FOOT{280, 60};

    Ref<TextureWidget> tex_shadow;
    Ref<TextureWidget> tex_eyes, tex_glow;  // FigureLayers, deformed together with the figure
    // Minimum time between two pictures while breathing, which is slow: drawing the figure takes most of the time of a
    // quiet screen.
    float f_step = 0.03f;

    void Hop();
    // Delays the next change of picture, for example until the middle of a turn.
    void ChangeAfter(float seconds) { f_untilChange = seconds; }
    bool IsChanging() const { return GetTexture() != m_shownTexture; }

    // Adds a picture that covers `place` of the figure, with the figure's current deformation.
    void AddDeformed(Geometry& geometry, const TexturePtr& texture, const Rect& place) const;

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    void ApplyTexture();
    void ShowLayer(const Ref<TextureWidget>& layer, const char* name, const std::vector<float>& place) const;
    void Pose();
    Vec2 Deform(Vec2 place) const;  // maps a position in the picture to its deformed position

    TexturePtr m_shownTexture;
    FigureRig m_rig;
    std::array<Vec2, (COLUMNS + 1) * (ROWS + 1)> l_corners{};  // current vertex positions, row by row from the top
    float f_untilChange = 0;
    float f_time = 0;        // animation time in seconds
    float f_sincePose = 1;   // seconds since the last pose
    float f_untilBlink = 3;  // seconds until the next blink
    float f_sinceHop = 1;    // seconds since the last hop began
};

// A small picture on top of a figure that deforms with it.
class FigureLayer : public TextureWidget {
public:
    Ref<LivingFigure> figure;
    Rect m_figureArea;  // the area that it covers in the figure's picture

    void Follow() { MarkChanged(); }
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
};
