#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/board/effects/EffectsContainer.h"
#include "game/rules/ChangeRecords.h"
#include "game/rules/SessionTypes.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <array>
#include <string>
#include <vector>

class ViewController;

// Shows events on the boards with light and sound: chooses board, cell and strength, and lets EffectsContainer play
// them. Doesn't change the game.
class EffectsController : public Component {
public:
    static inline VisibleInstance<EffectsController> Instance;
    static inline bool d_disableGem = false;  // for developers: disables the effect of merges

    Ref<EffectsContainer> eff;
    Ref<ViewController> view;
    Ref<UIViews> uiController;  // to check whether a match is visible

    // --- large rockets, for a seat from 1 to 4, or for the first (A) to third (C) player after the local one
    void PlayRocketCW(int seat) { PlayBig(seat, true); }
    void PlayRocketCCW(int seat) { PlayBig(seat, false); }
    void PlayRocketCW_A() { PlayRocketCW(AbsoluteSeat(1)); }
    void PlayRocketCCW_A() { PlayRocketCCW(AbsoluteSeat(1)); }
    void PlayRocketCW_B() { PlayRocketCW(AbsoluteSeat(2)); }
    void PlayRocketCCW_B() { PlayRocketCCW(AbsoluteSeat(2)); }
    void PlayRocketCW_C() { PlayRocketCW(AbsoluteSeat(3)); }
    void PlayRocketCCW_C() { PlayRocketCCW(AbsoluteSeat(3)); }
    void d_debug();

    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    // --- the player's own board
    void _OnMerge(SceneObject* pos, int lvl, bool anyReduce);
    void _OnAnyMerge(bool anyGem);
    void _OnCombine(SceneObject* tran);
    void _OnRemove(const RemoveEvent& event);
    void _OnUpgrade(const UpgradeEvent& event);
    void _OnStoneReduce(SceneObject* pos, int lvl);
    void _OnBombReduce(SceneObject* pos);
    // --- a match
    void _OnExplode(std::string id, int rIndex, int tile);
    void _OnUseSkill(std::string uID, std::string skillID, int lvl, std::vector<int> players);
    void _OnReceiveSkill2(std::string uID, std::string skillID, int lvl, std::vector<int> players);
    void _OnBeginSkill(std::string uID, std::string charID);
    void _OnFlaskA(std::string to, int x, int y, std::string from);
    void _OnFlaskB(std::string s, int x, int y, int type);
    void _OnFlaskC(std::string s, int x, int y, MoveDirection dir);
    void _OnStateChange(GameState from, GameState to);

    bool IsInMatchScreen() const;
    SceneObject* SoundsOfMatch() const;
    void PlayInMatch(std::string_view sound) const;
    void StopRockets();
    void PlaySkillRocket(const std::string& caster);
    void PlayBig(int seat, bool clockwise);
    int AbsoluteSeat(int relative) const;

    static constexpr std::array<const char*, 4> _gemSFX{"gem0", "gem1", "gem2", "gem3"};
};
