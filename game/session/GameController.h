#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Shown.h"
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

// One event of the session has the name of a component's hook: the hook goes on under this one.
class SessionComponent : public Component {
    void OnCreate() final { OnObjectCreated(); }
    virtual void OnObjectCreated() = 0;
};

// The game session: one component in each theme's scene. It owns the board's rules, the tools, the
// score and the save, keeps the state, and makes the player's swipes.
//
// Views and screens listen to the events and call the operations; they never change the board
// themselves. Listeners run inside the operation that raises, in the order that it documents. They
// copy what they keep: records are used again, a MoveEvent after 64 moves.
//
//   Listen(GameController::OnMove, &TileViewController::ShowMove);   // while it is enabled
//   GameController::Instance->Play(false);
//
// The ways to end a game:
//
//                       who                                   the stored game          then
//   Finish              no move is left, and no help wanted   forgotten, counted       GameOver
//   Quit                the player gives up                   forgotten                Start; a match: forfeited
//   Reset               a new game is about to begin          forgotten                Start
//   FullReset           another country is there              forgotten, unless pure   Start
//   SaveAndQuitSolo     the way home                          kept                     Start
//   QuitTutorial        a lesson repeated from the title      as it was                Start
//   ResetGameByTheme    another board, in the same country    by FullReset             a change of place
//   QuitLevelMode       a stage is won                        as it was                Init, until its box is open
//   QuitStageMap        a stage is lost or given up           as it was                Stage: their map
//   FinishMultiplayer   the own part of a match is over       the match is kept        GameOver_MP
//   ResetMultiplayer    a match can't be taken up again       the match is forgotten   Start
//   LeaveMultiplayer    a match is left                       as it was                Start
//
// SuspendMultiplayer ends none: the way back into the match is being looked for (Paused), and all that is seen stands.
//
// Sources: GameController.cpp (frame, state), ...Move, ...Commands, ...Lifecycle, ...Stages.
class GameController : public SessionComponent, public RulesSession {
public:
    static inline Shown<GameController> Instance;  // that of the scene which shows, or none

    // --- What happens to the game
    static inline Event<> OnGameStart_New{"GameController.OnGameStart_New"};
    // The board is the session's own; the record tells the rest.
    static inline Event<const Progress&> OnGameStart_LoadFromProgress{"GameController.OnGameStart_LoadFromProgress"};
    static inline Event<> OnGameStart_Rejoin{"GameController.OnGameStart_Rejoin"};
    static inline Event<> OnGameStart_RestartSurv{"GameController.OnGameStart_RestartSurv"};
    // No swipe moves anything any more.
    static inline Event<> OnAskForContinue{"GameController.OnAskForContinue"};
    static inline Event<> OnGameOver{"GameController.OnGameOver"};
    static inline Event<> OnQuit{"GameController.OnQuit"};
    // From, to.
    static inline Event<GameState, GameState> OnStateChange{"GameController.OnStateChange"};

    static inline Event<> OnGemAdditional{"GameController.OnGemAdditional"};  // what merges earn more may differ
    static inline Event<> OnStartTrial{"GameController.OnStartTrial"};        // with what was lent to the player
    // A stuck board earns a draw first; KeshGameAchievementController::OnCloseUI goes on after it.
    static inline Event<> OnMilestoneDraw{"GameController.OnMilestoneDraw"};
    static inline Event<> OnStageSwipe{"GameController.OnStageSwipe"};  // tried, whatever comes of it

    // --- What happens on the own board
    static inline Event<const MoveEvent&>& OnMove = BoardEvents::OnMove;
    static inline Event<MoveDirection> OnDidNotMove{"GameController.OnDidNotMove"};
    static inline Event<const CreateEvent&> OnCreate{"GameController.OnCreate"};
    static inline Event<const RemoveEvent&> OnRemove{"GameController.OnRemove"};
    static inline Event<const UpgradeEvent&> OnUpgrade{"GameController.OnUpgrade"};
    static inline Event<const SwapEvent&> OnSwap{"GameController.OnSwap"};
    static inline Event<const ShuffleEvent&> OnShuffle{"GameController.OnShuffle"};
    static inline Event<const ShuffleEvent&> OnShuffleInOrder{"GameController.OnShuffleInOrder"};
    // What was undone.
    static inline Event<const std::vector<EventStack>&> OnReverse{"GameController.OnReverse"};
    // A tool waits for a cell: any but the listed ones.
    static inline Event<const std::vector<Cell>&, GC::GC_Power::Type> OnOpenSelection{"GameController.OnOpenSelection"};

    // --- What the player reaches
    static inline Event<> OnScoreChange{"GameController.OnScoreChange"};
    static inline Event<> OnLevelChange{"GameController.OnLevelChange"};
    static inline Event<int> OnNewHighestLevel{"GameController.OnNewHighestLevel"};  // of the theme

    // --- Raised by others
    static inline Event<> OnAchiOkClick{"GameController.OnAchiOkClick"};  // milestone dialogs
    static inline Event<> OnAchiAdClick{"GameController.OnAchiAdClick"};
    static inline Event<const PassStateSmall&> OnAddIndicator_Pass{"GameController.OnAddIndicator_Pass"};

    // --- The parts of the session. InitComps gives their order.
    GC::GC_TileMap gc_tileMap{this};
    GC::CG_KeshAchi gc_KeshAchi{*this};
    GC::GC_EventStack gc_stack{gc_tileMap};
    GC::GC_Input gc_input{*this};
    GC::GC_Save gc_save{*this};
    GC::GC_Score gc_score{*this};
    GC::GC_Time gc_time{*this};
    GC::GC_Power gc_power{*this};
    GC::GC_Continue gc_continue{*this};
    // --- those of its match, which makes them (IMatch.h)
    std::shared_ptr<GC::GC_Ghost> gc_ghost;
    std::shared_ptr<GC::GC_GhostWriter> gc_ghostWriter;
    std::shared_ptr<GC::GC_Multiplayer> gc_multiplayer;
    std::shared_ptr<GC::GC_Skill> gc_skill;
    std::shared_ptr<GC::GC_Survival> gc_surv;
    std::shared_ptr<GC::GC_Character> gc_char;
    std::shared_ptr<GC::GC_AI> gc_ai;

    bool b_alwaysRetry = false;  // for developers: a stuck board begins again
    bool b_tutorial = false;     // the swipes are guided
    bool b_lessonOnly = false;   // the guided board isn't saved, and stays guided until QuitTutorial
    int i_tutorialStep = 0;      // 1 waits for a swipe up, 2 for one to the right
    bool b_played = false;       // a swipe was tried in this run
    int MoveState = 0;           // 1 from the first swipe after Init on

    // --- Stages
    using LevelDataRecord = ::LevelDataRecord;
    using LevelModeProcess = ::LevelModeProcess;
    enum class LEVEL_PROCESS_TYPE { HIGH_SCORE, STAR, PLAY_COUNT };
    int LevelId = 1;
    int tileAnimationState = 0;  // 1 once the stage's board has opened
    bool TileAnimationProcessing = false;
    LevelModeProcess levelModeProcess;
    float remainDurationInStage = 0;                    // seconds spent in the stage
    std::optional<LevelConfigData> CurLevelConfigData;  // of the loaded stage
    std::unique_ptr<StageTutorialFinger> StateTutorialGuide;

    GameController();
    ~GameController() override;

    void Init();  // all parts as for a new game; state and mode stay

    // --- State
    GameState m_state = GameState::Init;  // to be changed by ChangeState
    void ChangeState(GameState state);
    bool IsPlaying() const;   // a game is on, over or waiting
    bool AllowInput() const;  // swipes and tools count now
    bool IsMultiplayer() const { return m_mode == GameMode::TimeAttack || m_mode == GameMode::Survival; }
    bool IsSingleMode() const { return m_mode == GameMode::Normal; }
    bool IsTeaching() const { return b_tutorial && !IsLevelMode(); }
    bool MaskAllUIEvent() const;  // in a stage, while its board opens and after its last aim
    void SetGameMode(GameMode mode);
    int GemAdditional() const { return IsSingleMode() ? extraGem : 0; }
    void UpdateGemAdditional(bool forceRefresh);
    int MapSize() const;  // the chosen side of a new board

    // --- The move (GameControllerMove.cpp)
    void Move(MoveDirection direction);
    void AddRandomEmptyTile(MoveArg& mvArg);
    int BaseTileLvl() const;  // new tiles are of this level or one less
    int GetRandomTileId(int baselvl);
    void AddFirstTiles(std::vector<CreateEventInfo>& creates);

    // --- Tools change the board (GameControllerCommands.cpp). They check nothing but Reverse,
    // which does nothing when there is nothing to undo. A game that waited for a continue goes on.
    void Create(int x, int y, int level);  // on a free cell
    void Remove(const std::vector<Cell>& cells);
    void Upgrade(int x, int y, int specificLvl);  // 0: one level up
    void Swap(Cell a, Cell b);
    void Rotate(bool AC);  // a quarter turn; AC: anticlockwise
    bool CanReverse() const;
    void Reverse();
    void Shuffle();
    void ShuffleInOrder();  // can't be undone
    void SaveIfPending();
    void ForceSave();  // in the middle of a move: right after it, with the whole board

    // --- Single games (GameControllerLifecycle.cpp)
    void Begin();              // after start-up: resumes the game that was cut off, or the title
    void Play(bool tutorial);  // resumes the stored game, or a new one
    void PlayLesson();         // a guided board that no game follows
    void Play(bool tutorial, const Progress* progress);
    void ResumeFromGameOver();
    void UsedContinue();
    void CheckAchievementOnGameOver(std::function<void()> next);
    void Finish();                // game over
    void Quit(bool setAsPlayed);  // given up
    void Reset(bool setAsPlayed);
    void FullReset(bool switchMapPure);  // after a change of theme
    void SaveAndQuitSolo();              // to the title; the game waits there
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
    // Reads it; false, with a line in the log, when there is none that can be played.
    bool LoadLevelData(int levelId);
    void Play_Level();                       // the loaded one, from its first board
    void ClearLevelData(bool restart);       // the board's ice and gaps; with restart the stage too
    void QuitLevelMode();                    // after a success
    void QuitStageMap();                     // given up or lost, for the way from stage to stage
    std::string LevelMapId() const;          // its country
    const LevelRestrict* Restricts() const;  // or none
    bool TimeLimit() const { return Restricts() && Restricts()->time > 0; }
    bool ScoreTarget() const { return CurLevelConfigData && CurLevelConfigData->target.score > 0; }
    bool IsLevelSuccess() const override;  // its aims are reached, or it has ended otherwise
    // --- what the player reached in it
    void FinishLevel();  // won: the next one opens
    void UpdateLevelProcess(LEVEL_PROCESS_TYPE type, int val);
    int GetLevelData(LEVEL_PROCESS_TYPE type);  // -1 without a record
    std::shared_ptr<TileProperty> GetTileProperty(int id) const override;
    void UpdateRemindDurationInStage();  // each frame
    bool UnlockLevel(int levelid) { return levelModeProcess.UnlockLevel(levelid); }
    int GetLastLevelId() const override { return levelModeProcess.GetLastLevelId(); }
    bool IsFinishLevel(int levelid) { return levelModeProcess.IsFinishLevel(levelid); }
    void FullResetWithLevelMode();
    static bool IsTileType(const Tile& tile) { return tile.IsPlain(); }
    static bool IsTileType(const TileMap& map, int x, int y) { return IsTileType(map.GetTile(x, y)); }
    static bool IsMoveable(const TileMap& map, int x, int y);  // a tile could come from a neighbour

#ifdef BUILD_DEVELOPMENT
    // --- For developers: any state of the game by one command (GameControllerCheats.cpp). Where a command has
    // nothing to work on, it says so in the log.
    void UnlockAllChars();
    void d_clear();                     // forgets the stored game
    void UnLockAllLevels();             // stages, each of them won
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
    void d_shuffle();  // in 2 s
    void d_rewind() { Reverse(); }
    void d_gameover();                    // as if no swipe moved anything any more
    void CheatTime();                     // all stages, and full stores in all countries
    void d_12() { d_setLevels(12, 12); }  // all tiles are of that level
    void d_16() { d_setLevels(16, 16); }
    void d_50() { d_setLevels(66, 66); }
    void d_5_5_trail() { d_setLevels(5, 16); }
    void d_15();         // a board with a town of that level
    void d_gh();         // stored boards of opponents, as files
    void d_FinishAll();  // matches
    void d_FinishAI();
    // The board was changed beside all events: views build it anew, and undo begins anew.
    void d_showBoard();
#endif

    // --- For the rules
    bool IsShown() const override { return Instance.Get() == this; }
    int& Score() override { return gc_score.score; }
    void AddScore(int& score, int mergedLevel) override { gc_score.Add(score, mergedLevel); }
    const std::string& SelfID() const override;
    GhostPlayer* FindPlayer(const std::string& uID) override;
    std::string PlayerIDs() const override;
    int SeatOf(const std::string& uID) const override;

    // --- Life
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

    // The frame's steps.
    void UpdateComps();
    void RefillEmptyBoard();
    void TakeSwipe();

    // The move's steps.
    bool IsRefused(MoveDirection direction) const;
    void FinishMove(MoveDirection direction);
    void StartAnimation(float seconds);
    void AddTileAfterMove();
    MoveEvent& NextMoveEvent();
    void CountMerges(MoveEvent& move);
    void StepTutorial();
    void MissMove(MoveDirection direction);
    void d_Retry();

    void SaveNow();        // game and player, to disk; nothing in stages
    void LeaveContinue();  // a game that waited for a continue goes on
    void EndCommand();     // both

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
    std::vector<GC::Abs_*> m_l_comps;   // in their order
    std::array<MoveEvent, 64> pool_mv;  // listeners may look at the last 64 moves
    size_t pool_mv_index = 0;
    MoveArg m_mvArg;  // scratch of one move
    bool b_isMoving = false, b_isSaveDue = false;
};
