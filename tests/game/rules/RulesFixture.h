#pragma once

#include "engine/base/Random.h"
#include "game/rules/BoardText.h"
#include "game/rules/GC_EventStack.h"
#include "game/rules/GC_TileMap.h"
#include "game/rules/RulesSession.h"
#include "game/rules/tuning/GameTuning.h"

#include <gtest/gtest.h>

// A single board that is set and compared as text, with the game's highest level.
class RulesFixture : public testing::Test {
protected:
    struct Session : RulesSession {
        int i_score = 0;
        bool b_success = false;
        int& Score() override { return i_score; }
        bool IsLevelSuccess() const override { return b_success; }
    };

    void SetUp() override {
        m_settings.i_levels = 16;
        m_settings.l_scores.assign(17, 10);
        GameTuning::SetInstance(&m_settings);
        Random::Shared().Seed(1);
    }
    void TearDown() override { GameTuning::SetInstance(nullptr); }

    void Set(const std::string& text) {
        std::string error;
        ASSERT_TRUE(BoardText::Read(text, Map(), IDs(), error)) << error;
    }
    // In the format that `Set` reads, on one line and with single spaces.
    std::string Board() const { return Text(m_rules.self_tileMap); }
    static std::string Text(const TileMap& tileMap) {
        std::string text;
        for (const char c : BoardText::Write(tileMap)) {
            if (c == '\n')
                text += " / ";
            else if (c != ' ' || (!text.empty() && text.back() != ' '))
                text += c;
        }
        return text.substr(0, text.size() - 3);
    }

    bool Swipe(MoveDirection direction) {
        return m_rules.MoveTiles(direction, m_arg._moves, m_arg._movedCol, m_arg._movedRow);
    }
    // A complete move: a swipe, a new tile and an undo entry.
    bool Move(MoveDirection direction) {
        m_arg.Init();
        if (!Swipe(direction)) return false;
        m_rules.AddRandomEmptyTile(1, m_arg._creates);
        m_history.l_stack.Add().mov.Set().Init(direction, m_arg);
        return true;
    }

    TileMap& Map() { return m_rules.self_tileMap; }
    TileInstances& IDs() { return m_rules.d_self_tileInstances; }
    const std::string& IDAt(int x, int y) { return Map().GetTile(x, y).ID; }

    GameTuning m_settings;
    Session m_session;
    GC::GC_TileMap m_rules{&m_session};
    GC::GC_EventStack m_history{m_rules};
    MoveArg m_arg;
};
