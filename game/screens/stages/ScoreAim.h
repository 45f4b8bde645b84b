#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/Counter.h"

// "Target Score: 120 / 300": the current score of a stage and its goal.
class ScoreAim : public Counter {
public:
    void Begin(int goal);  // called when a stage is shown; the score stays 0 until the game starts
    bool IsReached() const { return ShownNumber() >= i_goal; }

    std::string DisplayedText() const override { return label ? label->Text() : ""; }
    std::string FormatNumber(int number) const override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    void Draw(int number, bool counts) override;

private:
    Ref<Label> label;
    int i_goal = 0;
    bool b_isPlayed = false;
};
