#include "game/older/screens/OlderMatch.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/Template.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/older/screens/MPComponent_SurvResult.h"
#include "game/older/screens/MpComponent.h"
#include "game/screens/root/UIController.h"
#include "game/screens/root/UIController_Global.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(OlderMatch);

namespace {

constexpr const char *SCORE_LINE = "ScoreLine", *MATCH = "Game_mp";

}  // namespace

void OlderMatch::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("d_start", this, &OlderMatch::d_start);
    binder.Method("d_search", this, &OlderMatch::d_search);
    binder.Method("d_chars", this, &OlderMatch::d_chars);
    binder.Method("d_result", this, &OlderMatch::d_result);
    binder.Method("d_scoreLine", this, &OlderMatch::d_scoreLine);
    binder.Method("d_ranking", this, &OlderMatch::d_ranking);
    binder.Method("d_patterns", this, &OlderMatch::d_patterns);
    binder.Method("d_wheel", this, &OlderMatch::d_wheel);
    binder.Method("d_wheelOf", this, &OlderMatch::d_wheelOf);
    binder.Method("d_arms", this, &OlderMatch::d_arms);
}

// --- finding the screens

void OlderMatch::OnCreate() {
    Instance = this;
    Follow();
}

void OlderMatch::OnFrame() {
    Follow();
    if (!m_wanted || !m_home || !HasMatchScreens() || m_home->viewController->IsTweening()) return;
    if (m_home->currentViewEnum() == UIView::MP_Main) Show(*std::exchange(m_wanted, {}));
}

void OlderMatch::OnDestroy() { Leave(); }

void OlderMatch::Follow() {
    UIController* current = UIController::Instance;
    if (current == m_home.Get() && m_screens) return;
    Leave();
    if (!current || !current->viewController) return;
    m_screens = Template::MakeFrom("templates/older/Screens", &current->viewController->Object());
    if (!m_screens) return;
    m_home = current;
    current->AddScreens(*m_screens);
}

void OlderMatch::Leave() {
    if (m_home && m_screens) m_home->RemoveScreens(*m_screens);
    if (m_screens) m_screens->Destroy();
    m_screens = nullptr;
    m_home = nullptr;
}

// --- opening them

bool OlderMatch::HasMatchScreens() const { return m_home && m_home->HasScreen(UIView::Game_mp); }

// The background is opaque, so nothing behind it needs to be drawn.
void OlderMatch::Show(UIView view) { m_home->AddViewOnTop(view, HIDE_PREVIOUS, false); }

// From the title screen, loads the match scene first.
void OlderMatch::Open(UIView view, bool needsMatches) {
    Follow();
    if (!m_home) return;
    if (!needsMatches || HasMatchScreens()) return Show(view);
    m_wanted = view;
    if (UIController_Global::Instance) UIController_Global::Instance->Title_StartMP();
}

void OlderMatch::d_start() { Open(UIView::MP_Start); }
void OlderMatch::d_search() { Open(UIView::MP_Search); }
void OlderMatch::d_chars() { Open(UIView::Surv_Char); }
void OlderMatch::d_patterns() { Open(UIView::Elim_Result, false); }

void OlderMatch::d_result() {
    Follow();
    GameController* session = GameController::Instance;
    auto* screen = m_home ? dynamic_cast<MPComponent_SurvResult*>(m_home->FindScreen(UIView::Surv_Result)) : nullptr;
    if (!screen || !session || !session->gc_multiplayer || !session->gc_multiplayer->selfPlayer())
        return Log::Warning("older matches: there is no match whose result could be shown");
    const GC::GC_Multiplayer& match = *session->gc_multiplayer;
    // Players still in the match come first, sorted by seat.
    std::vector<GC::GC_Multiplayer::Player> byPlace = match.l_players;
    std::ranges::stable_sort(byPlace, {}, [](const auto& player) { return player->b_finished ? player->i_place : 0; });
    const auto self = std::ranges::find(byPlace, match.s_selfID, [](const auto& player) { return player->s_uID; });
    screen->Init(static_cast<int>(self - byPlace.begin()) + 1, static_cast<int>(byPlace.size()), byPlace);
    Open(UIView::Surv_Result);
}

void OlderMatch::d_scoreLine() {
    Follow();
    if (!HasMatchScreens()) return Log::Warning("older matches: the score line lies over a match");
    const auto* definition = m_home->viewController->FindDefinition(MATCH);
    const bool isThere = definition && std::ranges::count(definition->l_components, SCORE_LINE) > 0;
    if (isThere)
        m_home->viewController->RemoveFromViews(SCORE_LINE);
    else
        m_home->viewController->AddToView(MATCH, SCORE_LINE);
}

void OlderMatch::d_ranking() {
    Follow();
    auto* line = m_home ? dynamic_cast<MpComponent*>(m_home->viewController->FindComponent(SCORE_LINE)) : nullptr;
    if (line) line->SetRanking(!line->b_ranking);
}

// --- the wheel

void OlderMatch::d_wheel() { ShowWheel(std::vector<float>(6, 1.0f / 6), {Random::Shared().Int(0, 6)}); }

void OlderMatch::d_wheelOf(int index) {
    const bool hasFail = index >= 6;
    ShowWheel(std::vector<float>(6, hasFail ? 0.8f / 6 : 1.0f / 6), {index});
}

void OlderMatch::d_arms(int count) {
    std::vector<int> targets;
    for (int i = 0; i < std::clamp(count, 1, 6); ++i) targets.push_back(Random::Shared().Int(0, 6));
    ShowWheel(std::vector<float>(6, 1.0f / 6), targets, false);
}

void OlderMatch::ShowWheel(const std::vector<float>& chances, const std::vector<int>& targets, bool turnsBoard) {
    using Power = GC::GC_Power::Type;
    Follow();
    auto* wheel = m_home ? dynamic_cast<RewardWheelComponent*>(m_home->FindScreen(UIView::Surv_Reward)) : nullptr;
    if (!wheel) return;
    wheel->init({Power::Rewind, Power::Remove, Power::Remove2, Power::Upgrade, Power::Shuffle, Power::Swap}, chances,
                targets.front());
    wheel->param.i_chosenIndice = targets;
    wheel->b_boardAsArm = turnsBoard;
    wheel->OnFinish = [] { UIController::Instance->RemoveAllViews(UIView::Surv_Reward); };
    Open(UIView::Surv_Reward, false);
}
