#include "game/screens/matches/MPScreen.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/player/GameSettings.h"
#include "game/model/services/VantorController.h"
#include "game/session/GameController.h"

void MPScreen::Set(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action) {
    if (!Ensure(button, "match: a button is missing")) return;
    button->s_sfx = sound;
    button->SetCallback(std::move(action));
}

const GC::GC_Multiplayer& MPScreen::Match() { return *GameController::Instance->gc_multiplayer; }

std::string MPScreen::Bonus(float factor) {
    return Format::Text(Texts::Get("+{0}%"), Format::Number(factor * 100, "N0"));
}

// Levels that require no experience count as complete.
float MPScreen::LevelProgress(int level, float experience) {
    const GameSettings& settings = GameSettings::Instance();
    const float needed = settings.GetMPExpForLvlUp(level);
    return level >= settings.GetMaxMPLvl() || needed <= 0 ? 1 : experience / needed;
}

bool MPScreen::IsPlaying() const {
    return anim && std::ranges::any_of(anim->l_animations, [](const auto& set) { return set.IsPlaying(); });
}

void MPScreen::Rewind(const char* set) {
    if (anim) anim->Reset(set, false);
}

// While an animation plays, only the back key works.
void MPScreen::HandleKeys(bool back, bool enter) {
    if (back || !IsPlaying()) GenericMenuViewComponent::HandleKeys(back, enter);
}

void MPScreen::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) duration += Clock::FrameTime();
}

void MPScreen::OnPause(bool /*paused*/) { ReportModeDuration(); }

void MPScreen::ReportModeDuration() {
    if (duration > 0) VantorController::Report_mode_duration("3", "5", static_cast<int>(duration));
    duration = 0;
}
