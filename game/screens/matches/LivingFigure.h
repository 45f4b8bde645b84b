#pragma once

#include "engine/widgets/Pictures.h"

#include <array>

// How a character's picture bends: written beside each picture when it is drawn (tools/art/characters/Rig.h).
// Places are units of the picture, 560 x 600, from its lower left corner.
struct FigureRig {
    Vec2 neck, hand, back;                      // what these parts sway around
    std::vector<float> ofHead, ofHand, ofBack;  // for each corner of a grid: how far it belongs to them
    std::vector<float> shadow, eyes, glow;      // x, y, width, height of small pictures; no width: none

    void Bind(Binder& binder);
};

// A character that is never quite still: it breathes, sways, blinks, and hops when touched. Only its picture's
// corners move, in a grid of fields, so there are no seams and it costs no more than a button.
//
//   tex_char->SetTexture(ResourceController::Instance->GetCharSkinImage("c7", "s7_2"));
//
// Until the new picture has been read the old one stays. Its object stands between the feet. The template
// templates/match/Figure has its shadow and layers.
class LivingFigure : public TextureWidget {
public:
    static constexpr int COLUMNS = 12, ROWS = 16;
    static constexpr float WIDTH = 560, HEIGHT = 600;
    static constexpr Vec2 FOOT{280, 60};

    Ref<TextureWidget> tex_shadow;
    Ref<TextureWidget> tex_eyes, tex_glow;  // FigureLayers: they bend with it

    void Hop();
    // The next picture waits for the middle of a turn.
    void ChangeAfter(float seconds) { f_wait = seconds; }
    bool IsChanging() const { return GetTexture() != m_shown; }

    // A part of the picture, as it is bent now.
    void AddBent(Geometry& geometry, const TexturePtr& texture, const Rect& place) const;

    void OnEnable() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;

private:
    void TakePicture();
    void ShowLayer(const Ref<TextureWidget>& layer, const char* name, const std::vector<float>& place) const;
    void Pose();
    Vec2 Bent(Vec2 place) const;  // of the picture

    TexturePtr m_shown;
    FigureRig m_rig;
    std::array<Vec2, (COLUMNS + 1) * (ROWS + 1)> l_corners{};  // row by row from the top, as bent now
    float f_wait = 0;
    float f_time = 0;    // seconds of its life
    float f_blink = 3;   // until its eyes close
    float f_hopped = 1;  // seconds since it was touched
};

// A small picture over a figure that bends with it.
class FigureLayer : public TextureWidget {
public:
    Ref<LivingFigure> figure;
    Rect m_place;  // of the figure's picture

    void Follow() { MarkChanged(); }
    void Bind(Binder& binder) override;

protected:
    void OnFill(Geometry& geometry) override;
};
