#pragma once

#include "engine/scene/Component.h"
#include "game/core/rules/GC_EventStack.h"
#include "game/core/rules/GC_TileMap.h"
#include "game/core/rules/RulesSession.h"
#include "game/data/tuning/GameSettings.h"

// Plays the board's rules in the terminal, without a picture. The driver's "swipe" and "board" reach it;
// the methods below are there for "call". After each of them the board is written to standard error.
class TextBoard : public Component, public RulesSession {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

    bool Swipe(MoveDirection direction);   // false: nothing moved
    void New(int side);
    void Set(std::string text);            // as game/core/rules/BoardText.h reads it
    bool Undo();                           // false: nothing to undo
    void Remove(int x, int y);
    void Upgrade(int x, int y, int level);   // 0: one level up
    void Swap(int fromX, int fromY, int toX, int toY);
    void Shuffle();
    void Order();                          // can't be undone
    void Turn();                           // a quarter, anticlockwise

    const TileMap& Board() const { return m_rules.self_tileMap; }
    int& Score() override { return i_score; }

private:
    void CheckCell(int x, int y) const;    // throws for the driver
    void AddTile(std::vector<CreateEventInfo>& creates);
    void Show() const;

    GameSettings m_settings;
    GC::GC_TileMap m_rules;
    GC::GC_EventStack m_history{m_rules};
    MoveArg m_arg;
    int i_score = 0;
};
