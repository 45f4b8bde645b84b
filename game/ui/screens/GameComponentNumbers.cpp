// Numbers that count up to what the player has.

#include "engine/base/Clock.h"
#include "engine/data/Format.h"
#include "game/board/effects/EffectsController.h"
#include "game/core/GameController.h"
#include "game/data/PlayerData.h"
#include "game/data/tuning/GameSettings.h"
#include "game/ui/framework/TweenUtils.h"
#include "game/ui/screens/GameComponent.h"
#include "game/ui/screens/TopBarBaseController.h"

void GameComponent::Counter::Set(int value) {
    i_shown = value;
    if (m_tween) m_tween->SetEnabled(false);
    if (!m_label) return;
    const std::string number = Format::Number(value, m_tween ? m_tween->s_toStringFormat : "");
    const bool isWithin = m_tween && !m_tween->s_format.empty();
    m_label->SetText(isWithin ? Format::Text(m_tween->s_format, number) : number);
}

void GameComponent::Counter::CountTo(int value) {
    i_shown = value;
    if (!m_tween || !m_label) return Set(value);
    std::string shown = m_label->Text();
    std::erase_if(shown, [](char letter) { return letter < '0' || letter > '9'; });
    m_tween->from = Parse::Int(shown).value_or(0);
    m_tween->to = value;
    Tarvik::Utils::ResetAndPlay(*m_tween, true);
}

// A reward that flies to the gems holds their number back until it arrives.
void GameComponent::CountGems() {
    if (f_nonGemAutoUpdateInterval > 0) f_nonGemAutoUpdateInterval -= Clock::FrameTime();
    const int gems = PlayerData::Instance().i_coins;
    if (f_nonGemAutoUpdateInterval <= 0 && gems != m_coins.i_shown) m_coins.CountTo(gems);
}

// The rules pay at once; the gem that hops out of the merge lands later. A wait under way is not
// made longer: quick play would hold the number for ever.
void GameComponent::HoldGemsBack(const MoveEvent& move) {
    constexpr float LANDED = 0.8f;
    const GameController* session = GameController::Instance;
    if (!session || (session->m_mode != GameMode::Normal && session->m_mode != GameMode::Level)) return;
    const bool pays = std::ranges::any_of(move.l_moves, [](const MoveEventInfo& info) {
        return info.b_merged && GameSettings::Instance().GetCoins(info.toLevel) >= 1;
    });
    if (!pays) return;
    const TopBarBaseController* strip = TopBarBaseController::Instance;
    if (EffectsController* effects = EffectsController::Instance) {
        effects->eff->coin.trans_target = strip ? strip->trans_diamond : nullptr;
    }
    if (f_nonGemAutoUpdateInterval <= 0) f_nonGemAutoUpdateInterval = LANDED;
}
