#include "game/screens/QuietControls.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Widget.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/screens/BoardFocus.h"
#include "game/screens/GameComponent.h"
#include "game/screens/ToolQuestion.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/KeshGameOverComponent.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/StartOffer.h"
#include "game/ui/UITweener.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(QuietControls);

namespace {

constexpr Colour WHITE{1, 1, 1};

// The light on the board's cells: white by day.
Colour LightOfCountry() {
    const TileViewController* board =
        ViewController::Instance ? ViewController::Instance->tileView_self.Get() : nullptr;
    return board && board->lights.sky ? board->lights.sky->currentTint : WHITE;
}

bool IsPlayingAlone() {
    const GameComponent* game = GameComponent::Instance;
    return game && game->isShowing() && !game->b_mp;
}

bool IsToolQuestionOpen() {
    const ToolQuestion* question = ToolQuestion::Instance;
    return question && question->IsAsking();
}

// The result of a lost stage stands where the tools are.
bool IsLossShown() { return KeshGameOverComponent::Instance && KeshGameOverComponent::Instance->IsLossShown(); }

// Whether a question stands where the tools are, because they don't answer it. Such screens are arranged around the
// board as the game itself, and so is the result of a lost stage; all others cover the board.
bool IsToolRowCovered() {
    if (IsToolQuestionOpen()) return !ToolQuestion::Instance->HasTools();
    UIController* screens = UIController::Instance;
    if (!screens || IsGamePlayed(screens->currentViewEnum())) return false;
    const GenericMenuViewComponent* top = screens->FindScreen(screens->currentViewEnum());
    return top && top != KeshGameOverComponent::Instance && IsPlayingAlone() && top->Object().Get<AroundBoard>();
}

bool IsAsking() { return IsToolRowCovered() || IsToolQuestionOpen(); }

bool IsScreenOpenAboveGame() {
    const UIView view = UIController::Instance ? UIController::Instance->currentViewEnum() : UIView::Game;
    return !IsGamePlayed(view) && view != UIView::Kesh_Describe && !IsAsking();
}

void Approach(float& value, float target, float seconds) {
    const float step = Clock::UnscaledFrameTime() / seconds;
    value += std::clamp(target - value, -step, step);
}

}  // namespace

void QuietControls::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_plates);
    FIELD(l_opaque);
    FIELD(l_signs);
    FIELD(l_swaying);
    FIELD(f_alpha);
    FIELD(f_plate);
    FIELD(b_oneByOne);
    FIELD(b_givesWay);
    FIELD(b_givesPlace);
    FIELD(b_inFront);
}

void QuietControls::OnFirstFrame() {
    const auto add = [this](const SceneObject& object) {
        for (Label* text : object.GetAllInChildren<Label>(true)) l_texts.emplace_back(text);
    };
    add(Object());
    for (const std::vector<Ref<Widget>>* plates : {&l_plates, &l_opaque}) {
        for (const Ref<Widget>& one : *plates) {
            if (one) add(one->Object());
        }
    }
}

void QuietControls::OnFrame() {
    const BoardFocus* focus = BoardFocus::Instance;
    const bool isPlaying = IsPlayingAlone() && !(b_inFront && IsScreenOpenAboveGame());
    if (b_oneByOne) FindArrivals(isPlaying && !IsScreenOpenAboveGame());
    ShowArrivals();
    LetSway(!isPlaying);
    Approach(f_gameBlend, isPlaying ? 1 : 0, 0.3f);
    const bool isQuiet = isPlaying && focus && !HintManager::HasHintIn(Object());
    Approach(f_quietBlend, isQuiet ? focus->Level() : 0, 0.3f);
    Approach(f_awayBlend, GivesWay() ? 1 : 0, 0.2f);
    Draw();
}

bool QuietControls::GivesWay() const {
    if (b_givesPlace) return IsToolRowCovered() || IsLossShown();
    return b_givesWay && (IsAsking() || (IsLossShown() && !b_inFront));  // hearts can be bought after a loss
}

// Buttons that open together with a screen aren't new.
void QuietControls::FindArrivals(bool isPlaying) {
    constexpr double ARRIVAL_INTERVAL = 0.9;
    l_wasShown.resize(l_plates.size());
    for (size_t i = 0; i < l_plates.size(); ++i) {
        const bool isShown = l_plates[i] && l_plates[i]->Object().IsActiveSelf();
        const bool isNew = isShown && !l_wasShown[i] && isPlaying && f_gameBlend == 1;
        l_wasShown[i] = isShown;
        if (!isNew) continue;
        d_lastArrival = std::max(Clock::UnscaledGameTime(), d_lastArrival) + ARRIVAL_INTERVAL;
        l_arrivals.push_back({&l_plates[i]->Object(), d_lastArrival});
    }
}

void QuietControls::ShowArrivals() {
    static constexpr double ARRIVAL_SECONDS = 0.3;
    static constexpr float MIN_SCALE = 0.01f;  // a collider without size would catch all touches
    std::erase_if(l_arrivals, [](const Arrival& one) {
        if (!one.m_button) return true;
        const double way = std::clamp((Clock::UnscaledGameTime() - one.d_start) / ARRIVAL_SECONDS, 0.0, 1.0);
        one.m_button->SetLocalScale(std::max(MIN_SCALE, Maths::SmoothStep(static_cast<float>(way))));
        if (Table* table = one.m_button->Parent()->Get<Table>()) table->MarkForReposition();  // it depends on the size
        return way == 1;
    });
}

// During a game, the current run still comes to its end.
void QuietControls::LetSway(bool sways) const {
    for (const Ref<UITweener>& one : l_swaying) {
        if (!one) continue;
        one->style = sways ? UITweener::Style::Loop : UITweener::Style::Once;
        if (sways && !one->IsEnabled()) one->PlayForward();
    }
}

void QuietControls::Draw() const {
    constexpr float FADED_ALPHA = 0.75f, AWAY_ALPHA = 0.4f, FADED_PLATE_ALPHA = 0.5f, FADED_NIGHT_PLATE_ALPHA = 0.75f,
                    NIGHT_PLATE_ALPHA = 0.75f, SIGN_ALPHA = 0.5f, FADED_SIGN_ALPHA = 0.35f;
    constexpr float OWN_COLOUR_SHARE = 0.45f;  // dark text must stay readable at night
    constexpr float NIGHT_INK_GAMMA = 0.6f, NIGHT_DARKNESS = 0.3f;
    const Colour sky = LightOfCountry();
    const Colour light = Maths::Lerp(WHITE, Maths::Lerp(sky, WHITE, OWN_COLOUR_SHARE), f_gameBlend);
    const float darkness = 1 - std::min({sky.r, sky.g, sky.b});
    const float resting = std::min(f_plate + 2 * darkness, std::max(f_plate, NIGHT_PLATE_ALPHA));
    // Each step repaints everything behind the controls. One step per swipe is too small to be seen beside moving
    // tiles.
    constexpr float FADE_STEPS = 8;
    const float quiet = std::round(f_quietBlend * FADE_STEPS) / FADE_STEPS;
    const float faded =
        std::min(FADED_PLATE_ALPHA + darkness, FADED_NIGHT_PLATE_ALPHA);  // signs are as dark as the night
    const float plate = std::lerp(1.0f, resting * std::lerp(1.0f, faded, quiet), f_gameBlend);
    for (const Ref<Widget>& one : l_plates) {
        if (one) one->SetColour(light.WithAlpha(plate));
    }
    for (const Ref<Widget>& one : l_opaque) {
        if (one) one->SetColour(light.WithAlpha(one->Alpha()));
    }
    // Gamma keeps white texts and the hue of coloured ones.
    const float gamma = std::lerp(1.0f, NIGHT_INK_GAMMA, std::min(darkness / NIGHT_DARKNESS, 1.0f) * f_gameBlend);
    for (const Ref<Label>& one : l_texts) {
        if (one) one->SetGamma(gamma);
    }
    for (const Ref<Widget>& one : l_signs) {
        if (one) one->SetAlpha(std::lerp(1.0f, std::lerp(SIGN_ALPHA, FADED_SIGN_ALPHA, quiet), f_gameBlend));
    }
    if (auto* all = Object().Get<Widget>()) {
        const float alpha = std::lerp(1.0f, std::lerp(f_alpha, FADED_ALPHA, quiet), f_gameBlend);
        all->SetAlpha(std::lerp(alpha, b_givesPlace ? 0 : AWAY_ALPHA, f_awayBlend));
    }
}
