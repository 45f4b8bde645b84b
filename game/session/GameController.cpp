#include "game/session/GameController.h"

#include "engine/base/Clock.h"
#include "engine/base/Enums.h"
#include "engine/data/Binder.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/themes/ThemeController.h"
#include "game/model/world/BuildShopCellData.h"
#include "game/rules/BoardEvents.h"
#include "game/session/StageTutorialFinger.h"

REGISTER_COMPONENT(GameController);

// --- Life cycle

GameController::GameController() : m_match(IMatch::Make(*this)) {}

GameController::~GameController() = default;

void GameController::OnObjectCreated() {
    Instance = this;
    InitComps();
    m_state = GameState::Init;
    gc_save.PutAsideUnreadable();
    LoadStageProgress();
}

void GameController::OnEnable() {
    Listen(BoardEvents::OnInput, &GameController::_onInput);
    Listen(BuildShopCellData::OnSet, &GameController::Create);
}

void GameController::OnFirstFrame() { Init(); }

void GameController::OnDestroy() { Instance.Forget(this); }

// The order in which the parts are initialised and updated.
void GameController::InitComps() {
    m_l_comps = {
        &gc_tileMap, &gc_stack, &gc_input, &gc_score, &gc_time, &gc_power, &gc_continue, &gc_save,
    };
    const std::vector<GC::Abs_*> match = m_match->Parts();
    m_l_comps.insert(m_l_comps.end(), match.begin(), match.end());
    m_l_comps.push_back(&gc_KeshAchi);
}

void GameController::Init() {
    MoveState = 0;
    StateTutorialGuide = std::make_unique<StageTutorialFinger>();
    for (GC::Abs_* part : m_l_comps) part->Init();
    pool_mv_index = 0;
}

// --- Per frame

void GameController::OnFrame() {
    UpdateRemindDurationInStage();
    if (m_state == GameState::Playing) {
        UpdateComps();
        RefillEmptyBoard();
        PlayerData::Instance().f_game_time += Clock::FrameTime();
    } else if (m_state == GameState::GameOver_MP) {
        UpdateComps();  // the other players of a match continue
    }

    if (gc_tileMap.f_timer > 0) return;
    if (gc_stack.b_autoReverse)
        Reverse();
    else
        ExecuteSwipe();
}

void GameController::UpdateComps() {
    for (GC::Abs_* part : m_l_comps) part->Update();
}

void GameController::ExecuteSwipe() {
    if (gc_input.l_buffer.empty()) return;
    Move(gc_input.l_buffer.front().direction);
    gc_input.Clear();
}

void GameController::RefillEmptyBoard() {
    if (IsLevelMode() || gc_tileMap.d_self_tileInstances.Count() > 0) return;
    if (IsMultiplayer()) m_match->SnapshotBoard();
    CreateEvent event;
    AddFirstTiles(event.l_creates);
    // An undo restores the previous tiles, so remove the current ones first.
    if (!gc_stack.l_stack.IsEmpty()) gc_stack.l_stack.Newest().cre = event;
    OnCreate(event);
    if (IsMultiplayer()) m_match->SendCreates(event, false);
}

void GameController::AddFirstTiles(std::vector<CreateEventInfo>& creates) {
    for (int i = 0; i < 2; ++i) gc_tileMap.AddRandomEmptyTile(GetRandomTileId(2), creates);
}

void GameController::_onInput(LogicalInput input) {
    if (m_state == GameState::Playing && !gc_stack.b_autoReverse) gc_input.Add(input);
}

// --- Pause and focus

void GameController::OnPause(bool paused) {
    if (!paused || m_state != GameState::Playing) return;
    if (!IsLevelMode()) gc_save.Save(true);
    PlayerData::SaveAndWrite();  // includes the gems earned in a stage
    gc_input.Clear();
}

void GameController::OnFocus(bool focused) {
    if (focused) gc_input.Clear();
}

// --- State

void GameController::ChangeState(GameState state) {
    if (m_state == state) return;
    const GameState previous = std::exchange(m_state, state);
    OnStateChange(previous, state);
}

bool GameController::IsPlaying() const {
    return m_state != GameState::Init && m_state != GameState::Start && m_state != GameState::Stage;
}

bool GameController::AllowInput() const { return m_state == GameState::Playing && gc_time.AllowInput(); }

void GameController::SetGameMode(GameMode mode) {
    m_mode = mode;
    static constexpr EnumNames<GameMode> NAMES{"Normal", "TimeAttack", "Survival", "Level"};
    DebugLog::Log("game mode: {}", NAMES[mode]);
}

void GameController::UpdateGemAdditional(bool forceRefresh) {
    const int level = PlayerData::Instance().RetrieveThemeProperties(sceneTheme).level;
    if (const auto* upgrade = ThemeController::ThemeData(level)) extraGem = upgrade->Reward;
    if (forceRefresh) OnGemAdditional();
}

int GameController::MapSize() const {
    const PlayerData& data = PlayerData::Instance();
    if (data.b_expand_use_6_6) return 6;
    return data.b_expand_use_5_5 ? 5 : 4;
}

// --- Interface of the rules

const std::string& GameController::SelfID() const { return m_match->SelfID(); }
GhostPlayer* GameController::FindPlayer(const std::string& uID) { return m_match->FindPlayer(uID); }
int GameController::SeatOf(const std::string& uID) const { return m_match->SeatOf(uID); }
std::string GameController::PlayerIDs() const { return m_match->PlayerIDs(); }

// --- Methods for scenes and the driver

void GameController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_alwaysRetry);
    binder.Field("state", m_state, {.readOnly = true});
    binder.Field("mode", m_mode, {.readOnly = true});
    binder.Field("score", gc_score.score, {.readOnly = true});
    binder.Field("highestLevel", gc_score.i_highestLvl, {.readOnly = true});
    binder.Field("time", gc_time.f_time, {.readOnly = true});
    binder.Field("tutorialStep", i_tutorialStep, {.readOnly = true});
    binder.Field("selection", gc_power.b_openedSelection, {.readOnly = true});

    binder.Method("Begin", this, &GameController::Begin);
    binder.Method("Play", this, static_cast<void (GameController::*)(bool)>(&GameController::Play));
    binder.Method("GetLastLevelId", this, &GameController::GetLastLevelId);
    binder.Method("UnlockLevel", this, &GameController::UnlockLevel);
    binder.Method("ResumeFromGameOver", this, &GameController::ResumeFromGameOver);
    binder.Method("UsedContinue", this, &GameController::UsedContinue);
    binder.Method("Finish", this, &GameController::Finish);
    binder.Method("Quit", this, &GameController::Quit);
    binder.Method("Reset", this, &GameController::Reset);
    binder.Method("FullReset", this, &GameController::FullReset);
    binder.Method("SaveAndQuitSolo", this, &GameController::SaveAndQuitSolo);
    binder.Method("QuitTutorial", this, &GameController::QuitTutorial);
    binder.Method("SaveIfPending", this, &GameController::SaveIfPending);
    binder.Method("ForceSave", this, &GameController::ForceSave);
    binder.Method("Reverse", this, &GameController::Reverse);
    binder.Method("Rotate", this, &GameController::Rotate);
    binder.Method("ShuffleInOrder", this, &GameController::ShuffleInOrder);
    binder.Method("LoadLevelData", this, &GameController::LoadLevelData);
    binder.Method("Play_Level", this, &GameController::Play_Level);
    // Tools. The argument tells whether the use is free. FinishSelection takes a cell and the tool's number.
    using GC::GC_Power;
    binder.Method("Rewind", &gc_power, &GC_Power::Rewind);
    binder.Method("Remove", &gc_power, &GC_Power::Remove);
    binder.Method("Remove2", &gc_power, &GC_Power::Remove2);
    binder.Method("Upgrade", &gc_power, &GC_Power::Upgrade);
    binder.Method("Shuffle", &gc_power, &GC_Power::Shuffle);
    binder.Method("Swap", &gc_power, &GC_Power::Swap);
    binder.Method("RemoveStone", &gc_power, &GC_Power::RemoveStone);
    binder.Method("PutBuild", &gc_power, &GC_Power::PutBuild);
    binder.Method("FinishSelection", &gc_power, &GC_Power::FinishSelection);
    binder.Method("CancelSelection", &gc_power, &GC_Power::CancelSelection);
#ifdef BUILD_DEVELOPMENT
    BindCheats(binder);
#endif
}
