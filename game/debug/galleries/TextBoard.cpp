#include "game/debug/galleries/TextBoard.h"

#include <cstdio>

#include "engine/data/Binder.h"
#include "game/model/player/PlayerDataController.h"
#include "game/rules/BoardText.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(TextBoard);

void TextBoard::OnCreate() {
    m_settings.ReadStoredValues();
    GameSettings::SetInstance(&m_settings);
}

// The last component in its scene, so player and session are ready.
void TextBoard::OnFirstFrame() {
    PlayerDataController::Instance->Init();
    GameController::Instance->Begin();
}

void TextBoard::OnDestroy() { GameSettings::SetInstance(nullptr); }

void TextBoard::OnLateFrame() {
    const GameController& session = *GameController::Instance;
    const PlayerData& player = PlayerData::Instance();
    std::string text = fmt::format(
        "{}{}  score {}  gems {}  hearts {}\n", BoardText::Write(session.gc_tileMap.self_tileMap),
        NamesOf(session.m_state)[session.m_state], session.gc_score.score, player.i_coins, player.i_heartCount);
    if (text == s_printedText) return;
    s_printedText = std::move(text);
    std::fprintf(stderr, "%s\n", s_printedText.c_str());
}

void TextBoard::Swap(int fromX, int fromY, int toX, int toY) {
    GameController::Instance->gc_power.FinishSelection2({fromX, fromY}, {toX, toY}, GC::GC_Power::Type::Swap, true);
}

void TextBoard::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("Swap", this, &TextBoard::Swap);
}
