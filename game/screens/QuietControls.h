#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

#include <vector>

class Label;
class UITweener;
class Widget;

// Keeps the controls around a game quieter than its board, except in matches:
//   at rest                               plates are translucent and take the light of the country, and so does the ink
//                                         of texts: grey on dark plates couldn't be read at night
//   while the player watches the board    the controls fade, except around a hint; they keep their places and
//                                         react as usual
//   beside the question of a stuck board  those that can't answer it fade
//   beside the result of a lost stage     all fade, except those in front of other screens
//
// Added to a widget that fades its children.
class QuietControls : public Component {
public:
    std::vector<Ref<Widget>> l_plates;
    std::vector<Ref<Widget>> l_opaque;      // are read during the game, so they only take the light
    std::vector<Ref<Widget>> l_signs;       // would attract the eye: paler during a game
    std::vector<Ref<UITweener>> l_swaying;  // stand still during a game, for the same reason
    float f_alpha = 0.9f;                   // of everything, at rest
    float f_plate = 0.6f;                   // alpha of plates by day
    bool b_oneByOne = false;                // new buttons appear one after the other
    bool b_givesWay = false;                // fades beside the question of a stuck board
    bool b_givesPlace = false;              // disappears where such a question stands in its place
    bool b_inFront = false;  // belongs to other screens as well, such as the shop: normal while one is open

    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // A button that appears during a game.
    struct Arrival {
        Ref<SceneObject> m_button;
        double d_start;
    };

    bool GivesWay() const;
    void FindArrivals(bool isPlaying);
    void ShowArrivals();
    void LetSway(bool sways) const;
    void Draw() const;

    std::vector<Ref<Label>> l_texts;  // on the controls and their plates
    std::vector<bool> l_wasShown;     // for each plate
    std::vector<Arrival> l_arrivals;
    double d_lastArrival = 0;
    float f_gameBlend = 0;   // 1 during a game
    float f_quietBlend = 0;  // 1 while the player watches the board
    float f_awayBlend = 0;   // 1 beside a question
};
