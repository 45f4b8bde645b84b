#include "game/screens/stages/ScoreAim.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"

REGISTER_COMPONENT(ScoreAim);

void ScoreAim::Bind(Binder& binder) {
    Counter::Bind(binder);
    FIELD(label);
}

void ScoreAim::Begin(int goal) {
    i_goal = goal;
    b_isPlayed = false;
    Draw(ShownNumber(), false);
}

void ScoreAim::OnLateFrame() {
    Counter::OnLateFrame();
    if (b_isPlayed || !Delivery::OwnedAmount(Kind())) return;
    b_isPlayed = true;
    Draw(ShownNumber(), false);
}

std::string ScoreAim::FormatNumber(int number) const {
    const char* colour = number < i_goal ? "F98630FF" : "1B8A5CFF";
    const std::string score = b_isPlayed
                                  ? Format::Text("[{0}]{1:N0}[-] / {2:N0}", colour, std::min(number, i_goal), i_goal)
                                  : Format::Text("0 / {0:N0}", i_goal);
    return Format::Text(Texts::Get("named_value"), Texts::Get("Target Score"), score);
}

void ScoreAim::Draw(int number, bool /*counts*/) {
    if (label) label->SetText(FormatNumber(number));
}
