#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/Counter.h"

// "Target Score: 120 / 300": the score of a stage beside the one that it asks for.
class ScoreAim : public Counter {
public:
    void Begin(int goal);  // a stage is shown; its score is 0 until it is played
    bool IsReached() const { return Shown() >= i_goal; }

    std::string Seen() const override { return label ? label->Text() : ""; }
    std::string Written(int number) const override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    void Draw(int number, bool counts) override;

private:
    Ref<Label> label;
    int i_goal = 0;
    bool b_isPlayed = false;
};
