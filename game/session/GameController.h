#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/VisibleInstance.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/GC_EventStack.h"
#include "game/rules/GC_TileMap.h"
#include "game/rules/LevelConfigData.h"
#include "game/rules/RulesSession.h"
#include "game/session/CG_KeshAchi.h"
#include "game/session/GC_Continue.h"
#include "game/session/GC_Input.h"
#include "game/session/GC_Power.h"
#include "game/session/GC_Save.h"
#include "game/session/GC_Score.h"
#include "game/session/GC_Time.h"
#include "game/session/IMatch.h"
#include "game/session/StageProgress.h"

struct NetMessage_SRV_REJOIN;
struct PassStateSmall;
struct StageTutorialFinger;

namespace GC {
class GC_AI;
class GC_Character;
class GC_Ghost;
class GC_GhostWriter;
class GC_Multiplayer;
class GC_Skill;
class GC_Survival;
}  // namespace GC

// The session has an event with the name of a component's hook, so the hook gets this name.
class SessionComponent : public Component {
    void OnCreate() final { OnObjectCreated(); }
    virtual void OnObjectCreated() = 0;
};

// The game session, a component in the scene of each country. It contains the rules of the board, the tools, the score
// and saving, manages the state of the game, and executes the player's swipes.
//
// Views and screens listen to its events and call its operations; they never change the board themselves. Listeners run
// within the operation, in the documented order. They must copy what they keep, because records are reused (a MoveEvent
// after 64 moves).
//
//   Listen(GameController::OnMove, &TileViewController::HandleMoveEvent);   // while it is enabled
//   GameController::Instance->Play(false);
//
// Ways to end a game:
//
//                       when                                  the saved game           next state
//   Finish              no move is left                       deleted, counted         GameOver
//   Quit                the player gives up                   deleted                  Start; a match: forfeited
//   Reset               before a new game                     deleted                  Start
//   FullReset           another country was loaded            deleted, unless pure     Start
//   SaveAndQuitSolo     the player returns to the title       kept                     Start
//   QuitTutorial        end of a repeated lesson              unchanged                Start
//   ResetGameByTheme    a new board in the same country       by FullReset             the country is reloaded
//   QuitLevelMode       a stage was won                       unchanged                Init, until its box is open
//   QuitStageMap        a stage was lost or given up          unchanged                Stage: the stage map
//   FinishMultiplayer   the player has finished a match       the match is kept        GameOver_MP
//   ResetMultiplayer    a match can't be rejoined             the match is deleted     Start
//   LeaveMultiplayer    the player leaves a match             unchanged                Start
//
// SuspendMultiplayer doesn't end the match: the state is Paused while the game tries to rejoin it, and the screen
// stays.
//
// Sources: GameController.cpp (frame, state), ...Move, ...Commands, ...Lifecycle, ...Stages.
class GameController : public SessionComponent, public RulesSession {
public:
    static inline VisibleInstance<GameController> Instance;  // the session of the visible scene, or null

    // --- Events of the game
    static inline Event<> OnGameStart_New{"GameController.OnGameStart_New"};
    // The board is the session's own; the argument has everything else.
    static inline Event<const Progress&> OnGameStart_LoadFromProgress{"GameController.OnGameStart_LoadFromProgress"};
    static inline Event<> OnGameStart_Rejoin{"GameController.OnGameStart_Rejoin"};
    static inline Event<> OnGameStart_RestartSurv{"GameController.OnGameStart_RestartSurv"};
    // No swipe moves anything.
    static inline Event<> OnAskForContinue{"GameController.OnAskForContinue"};
    static inline Event<> OnGameOver{"GameController.OnGameOver"};
    static inline Event<> OnQuit{"GameController.OnQuit"};
    // Previous and new state.
    static inline Event<GameState, GameState> OnStateChange{"GameController.OnStateChange"};

    // The bonus gems of merges may have changed.
    static inline Event<> OnGemAdditional{"GameController.OnGemAdditional"};
    static inline Event<> OnStartTrial{"GameController.OnStartTrial"};  // a game with a temporary item has started
    // A milestone draw comes before the end of the game, which continues in KeshGameAchievementController::OnCloseUI.
    static inline Event<> OnMilestoneDraw{"GameController.OnMilestoneDraw"};
    static inline Event<> OnStageSwipe{"GameController.OnStageSwipe"};  // a swipe in a stage, successful or not

    // --- Events of the player's own board
    static inline Event<const MoveEvent&>& OnMove = BoardEvents::OnMove;
    static inline Event<MoveDirection> OnDidNotMove{"GameController.OnDidNotMove"};
    static inline Event<const CreateEvent&> OnCreate{"GameController.OnCreate"};
    static inline Event<const RemoveEvent&> OnRemove{"GameController.OnRemove"};
    static inline Event<const UpgradeEvent&> OnUpgrade{"GameController.OnUpgrade"};
    static inline Event<const SwapEvent&> OnSwap{"GameController.OnSwap"};
    static inline Event<const ShuffleEvent&> OnShuffle{"GameController.OnShuffle"};
    static inline Event<const ShuffleEvent&> OnShuffleInOrder{"GameController.OnShuffleInOrder"};
    // With the undone operation.
    static inline Event<const std::vector<EventStack>&> OnReverse{"GameController.OnReverse"};
    // A tool needs a cell. The argument lists cells that can't be selected.
    static inline Event<const std::vector<Cell>&, GC::GC_Power::Type> OnOpenSelection{"GameController.OnOpenSelection"};

    // --- Achievements of the player
    static inline Event<> OnScoreChange{"GameController.OnScoreChange"};
    static inline Event<> OnLevelChange{"GameController.OnLevelChange"};
    static inline Event<int> OnNewHighestLevel{"GameController.OnNewHighestLevel"};  // in the current country

    // --- Raised by other classes
    static inline Event<> OnAchiOkClick{"GameController.OnAchiOkClick"};  // in dialogs of milestones
    static inline Event<> OnAchiAdClick{"GameController.OnAchiAdClick"};
    static inline Event<const PassStateSmall&> OnAddIndicator_Pass{"GameController.OnAddIndicator_Pass"};

    // --- Parts of the session, in the order of InitComps
    GC::GC_TileMap gc_tileMap{this};
    GC::CG_KeshAchi gc_KeshAchi{*this};
    GC::GC_EventStack gc_stack{gc_tileMap};
    GC::GC_Input gc_input{*this};
    GC::GC_Save gc_save{*this};
    GC::GC_Score gc_score{*this};
    GC::GC_Time gc_time{*this};
    GC::GC_Power gc_power{*this};
    GC::GC_Continue gc_continue{*this};
    // --- Parts of its match, created by IMatch
    std::shared_ptr<GC::GC_Ghost> gc_ghost;
    std::shared_ptr<GC::GC_GhostWriter> gc_ghostWriter;
    std::shared_ptr<GC::GC_Multiplayer> gc_multiplayer;
    std::shared_ptr<GC::GC_Skill> gc_skill;
    std::shared_ptr<GC::GC_Survival> gc_surv;
    std::shared_ptr<GC::GC_Character> gc_char;
    std::shared_ptr<GC::GC_AI> gc_ai;

    bool b_alwaysRetry = false;  // for developers: restarts when the board is stuck
    bool b_tutorial = false;     // the swipes are guided
    bool b_lessonOnly = false;   // the guided board isn't saved, and remains guided until QuitTutorial
    int i_tutorialStep = 0;      // 1 waits for a swipe up, 2 for one to the right
    bool b_played = false;       // a swipe was made since the program started
    int MoveState = 0;           // 1 after the first swipe since Init

    // --- Stages
    using LevelDataRecord = ::LevelDataRecord;
    using LevelModeProcess = ::LevelModeProcess;
    enum class LEVEL_PROCESS_TYPE { HIGH_SCORE, STAR, PLAY_COUNT };
    int LevelId = 1;
    int tileAnimationState = 0;  // 1 when the stage's board has opened
    bool TileAnimationProcessing = false;
    LevelModeProcess levelModeProcess;
    float remainDurationInStage = 0;                    // seconds spent in the stage
    std::optional<LevelConfigData> CurLevelConfigData;  // the loaded stage
    std::unique_ptr<StageTutorialFinger> StateTutorialGuide;

    GameController();
    ~GameController() override;

    void Init();  // resets all parts for a new game, but not state and mode

    // --- State
    GameState m_state = GameState::Init;  // use ChangeState to change it
    void ChangeState(GameState state);
    bool IsPlaying() const;   // a game is running, over or waiting
    bool AllowInput() const;  // whether swipes and tools are accepted
    bool IsMultiplayer() const { return m_mode == GameMode::TimeAttack || m_mode == GameMode::Survival; }
    bool IsSingleMode() const { return m_mode == GameMode::Normal; }
    bool IsTutorialRunning() const { return b_tutorial && !IsLevelMode(); }  // the first lesson is running
    bool MaskAllUIEvent() const;  // in a stage, while its board opens and after its last goal
    void SetGameMode(GameMode mode);
    int GemAdditional() const { return IsSingleMode() ? extraGem : 0; }
    void UpdateGemAdditional(bool forceRefresh);
    int MapSize() const;  // the selected size for new boards

    // --- Moves (GameControllerMove.cpp)
    void Move(MoveDirection direction);
    void AddRandomEmptyTile(MoveArg& mvArg);
    int BaseTileLvl() const;  // new tiles have this level or one less
    int GetRandomTileId(int baselvl);
    void AddFirstTiles(std::vector<CreateEventInfo>& creates);

    // --- Changes by tools (GameControllerCommands.cpp). They don't check whether the change is allowed, except
    // Reverse, which does nothing without history. A game waiting for a continue resumes.
    void Create(int x, int y, int level);  // on a free cell
    void Remove(const std::vector<Cell>& cells);
    void Upgrade(int x, int y, int specificLvl);  // 0: one level higher
    void Swap(Cell a, Cell b);
    void Rotate(bool AC);  // a quarter turn; AC: counter-clockwise
    bool CanReverse() const;
    void Reverse();
    void Shuffle();
    void ShuffleInOrder();  // can't be undone
    void SaveIfPending();
    void ForceSave();  // during a move: saves when it has ended

    // --- Single-player games (GameControllerLifecycle.cpp)
    void Begin();              // at start-up: resumes an interrupted game, otherwise shows the title
    void Play(bool tutorial);  // resumes the saved game or starts a new one
    void PlayTutorial();       // only the guided board, without a game after it
    void Play(bool tutorial, const Progress* progress);
    void ResumeFromGameOver();
    void UsedContinue();
    void CheckAchievementOnGameOver(std::function<void()> next);
    void Finish();                // game over
    void Quit(bool setAsPlayed);  // the player gives up
    void Reset(bool setAsPlayed);
    void FullReset(bool switchMapPure);  // after a change of country
    void SaveAndQuitSolo();              // returns to the title and keeps the game
    void QuitTutorial();
    void ResetGameByTheme(const std::string& theme);
    void ReStartGameWithTrial() override;
    void PublishLog();

    // --- Matches
    IMatch& Match() const { return *m_match; }
    void StartMultiplayer();
    void Start_Survival(double time, const std::string& id);
    void Restart_Survival(double time, const std::string& id);
    void Play_Survival(double time, const std::string& id, bool restart, const std::string& roomID);
    void Rejoin_Survival(const std::string& roomID, const NetMessage_SRV_REJOIN& msg);
    void FinishMultiplayer();
    void ResetMultiplayer();
    void LeaveMultiplayer();
    void SuspendMultiplayer();

    // --- Stages (GameControllerStages.cpp)
    // Loads a stage. Returns false after logging an error if it doesn't exist or is invalid.
    bool LoadLevelData(int levelId);
    void Play_Level();                       // starts the loaded stage
    void ClearLevelData(bool restart);       // removes ice and ponds; with restart also the stage
    void QuitLevelMode();                    // the stage was won
    void QuitStageMap();                     // the stage was lost or given up
    std::string LevelMapId() const;          // country of the stage
    const LevelRestrict* Restricts() const;  // null if there are none
    bool TimeLimit() const { return Restricts() && Restricts()->time > 0; }
    bool ScoreTarget() const { return CurLevelConfigData && CurLevelConfigData->target.score > 0; }
    bool IsLevelSuccess() const override;  // its goals are reached, or it has ended otherwise
    // --- progress in stages
    void FinishLevel();  // the stage was won: unlocks the next one
    void UpdateLevelProcess(LEVEL_PROCESS_TYPE type, int val);
    int GetLevelData(LEVEL_PROCESS_TYPE type);  // -1 without a record
    std::shared_ptr<TileProperty> GetTileProperty(int id) const override;
    void UpdateRemindDurationInStage();  // every frame
    bool UnlockLevel(int levelid) { return levelModeProcess.UnlockLevel(levelid); }
    int GetLastLevelId() const override { return levelModeProcess.GetLastLevelId(); }
    bool IsFinishLevel(int levelid) { return levelModeProcess.IsFinishLevel(levelid); }
    void FullResetWithLevelMode();
    static bool IsTileType(const Tile& tile) { return tile.IsPlain(); }
    static bool IsTileType(const TileMap& map, int x, int y) { return IsTileType(map.GetTile(x, y)); }
    static bool IsMoveable(const TileMap& map, int x, int y);  // whether a tile can reach the cell from a neighbour

#ifdef BUILD_DEVELOPMENT
    // --- Debug commands that create any state of the game (GameControllerCheats.cpp). They log if they can't do
    // anything.
    void UnlockAllChars();
    void d_clear();                     // deletes the saved game
    void UnLockAllLevels();             // all stages, as won
    void debug_unlock1tox(int x);       // up to x + 1
    void debug_unlock_Any(int levels);  // the same, at most 209
    void UnLock9Levels();
    void UnLock1_4Levels() { debug_unlock1tox(4); }
    void UnLock1_9Levels() { debug_unlock1tox(9); }
    void debug_unlock1_29() { debug_unlock1tox(29); }
    void debug_unlock1_39() { debug_unlock1tox(39); }
    void debug_unlock1_49() { debug_unlock1tox(49); }
    void debug_unlock1_59() { debug_unlock1tox(59); }
    void debug_unlock1_69() { debug_unlock1tox(69); }
    void debug_unlock1_79() { debug_unlock1tox(79); }
    void debug_unlock1_89() { debug_unlock1tox(89); }
    void debug_unlock1_99() { debug_unlock1tox(99); }
    void debug_unlock1_119() { debug_unlock1tox(119); }
    void debug_unlock1_209() { debug_unlock1tox(209); }
    void debug_unlock1_360() { UnLockAllLevels(); }
    void d_shuffle();  // after 2 s
    void d_rewind() { Reverse(); }
    void d_gameover();                    // acts as if no move were possible
    void CheatTime();                     // unlocks all stages and fills the stores in all countries
    void d_12() { d_setLevels(12, 12); }  // sets all tiles to that level
    void d_16() { d_setLevels(16, 16); }
    void d_50() { d_setLevels(66, 66); }
    void d_5_5_trail() { d_setLevels(5, 16); }
    void d_15();         // a board that contains a building of that level
    void d_gh();         // saves the boards of opponents as files
    void d_FinishAll();  // matches
    void d_FinishAI();
    // The board was changed without events: rebuilds the views and clears the undo history.
    void d_showBoard();
#endif

    // --- Interface of the rules
    bool IsShown() const override { return Instance.Get() == this; }
    int& Score() override { return gc_score.score; }
    void AddScore(int& score, int mergedLevel) override { gc_score.Add(score, mergedLevel); }
    const std::string& SelfID() const override;
    GhostPlayer* FindPlayer(const std::string& uID) override;
    std::string PlayerIDs() const override;
    int SeatOf(const std::string& uID) const override;

    // --- Life cycle
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void OnObjectCreated() override;
    void InitComps();
    void _onInput(LogicalInput input);

    // Steps of a frame.
    void UpdateComps();
    void RefillEmptyBoard();
    void ExecuteSwipe();

    // Steps of a move.
    bool IsRefused(MoveDirection direction) const;
    void FinishMove(MoveDirection direction);
    void LockInput(float seconds);
    void AddTileAfterMove();
    MoveEvent& NextMoveEvent();
    void RecordMerges(MoveEvent& move);
    void StepTutorial();
    void HandleBlockedMove(MoveDirection direction);
    void d_Retry();

    void SaveNow();             // saves game and player to disk; in stages only the player
    void ResumeFromContinue();  // resumes a game waiting for a continue
    void SaveAndResume();       // both

    void StartNew();
    void Resume(const Progress& progress);
    void ToTitle();
    void LoadStageProgress();
    void CreateLevelData(std::vector<CreateEventInfo>& creates);
    LevelDataRecord* CurrentRecord();
#ifdef BUILD_DEVELOPMENT
    void BindCheats(Binder& binder);
    bool d_hasBoard(const char* command) const;
    void d_setLevels(int lowest, int highest);
    void d_unlockStages(int last);
#endif

    std::unique_ptr<IMatch> m_match;
    std::vector<GC::Abs_*> m_l_comps;   // in the order of updates
    std::array<MoveEvent, 64> pool_mv;  // so that listeners can access the last 64 moves
    size_t pool_mv_index = 0;
    MoveArg m_mvArg;  // temporary data of a move
    bool b_isMoving = false, b_isSaveDue = false;
};
