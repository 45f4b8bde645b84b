#include "game/screens/economy/UfoController.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/economy/DailyUfoController.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/stages/StageAims.h"
#include "game/session/GameController.h"
#include "game/ui/TweenUtils.h"

#include <limits>

REGISTER_COMPONENT(UfoController);

void UfoController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim);
    FIELD(twn);
    FIELD(twn_finger);
    FIELD(go_finger);
    FIELD(sfx);
    FIELD(go_ufo);
    FIELD(go_container);
    FIELD(go_sky);
    FIELD(ps_touched);
    FIELD(uiController);
    FIELD(f_elasped);
    FIELD(f_elasped_stage);
    FIELD(f_currentInterval);
    FIELD(f_countdown_sfx, {.readOnly = true});
    FIELD(f_times_perStage, {.readOnly = true});
    binder.Method("ShowUFO", this, &UfoController::ShowUFO);
    binder.Method("Restart", this, &UfoController::Restart);
    binder.Method("ShowSpecialWheel", this, &UfoController::ShowSpecialWheel);
}

// --- life cycle

void UfoController::OnCreate() {
    ChangeCurrentInterval();
    go_container->SetActive(false);
}

void UfoController::OnEnable() {
    Instance = this;
    AudioController::RegisterAudioSource(*sfx, AudioType::SFX);
    Listen(GameController::OnStateChange, &UfoController::_OnStateChange);
    Listen(DraveloData::OnFetchFinish, &UfoController::InitUfoStageSettingsFromRemote);
}

void UfoController::OnDisable() { AudioController::RemoveAudioSource(*sfx, AudioType::SFX); }

void UfoController::OnFirstFrame() { InitUfoStageSettingsFromRemote(); }

void UfoController::InitUfoStageSettingsFromRemote() {
    const std::string interval = DraveloData::getConfig("stage_ufo_interval");
    const std::string number = DraveloData::getConfig("stage_ufo_num");
    if (interval.empty() || number.empty()) return;
    stage_ufo_interval = Parse::Float(interval).value_or(stage_ufo_interval);
    stage_ufo_num = Parse::Float(number).value_or(stage_ufo_num);
}

// --- intervals

void UfoController::Restart() {
    Hide();
    f_elasped = f_elasped_stage = 0;
    ChangeCurrentInterval();
}

void UfoController::ResetWhenChooseLevel() { f_elasped_stage = f_times_perStage = 0; }

void UfoController::ChangeCurrentInterval() {
    f_currentInterval = GameSettings::Instance().range_ufoInterval.Randomize();
}

void UfoController::OnFrame() {
    const GameController* session = GameController::Instance;
    if (!session || d_disable || session->IsTutorialRunning()) return;
    UpdateSpawnTimer();
    UpdateFlight();
    if (!go_container->IsActiveSelf()) return;
    if (b_isFingerDue) PointFinger();
    FitAboveBoard();  // a banner or a new window size may move it
}

// The next interval starts when the current flight has ended.
void UfoController::UpdateSpawnTimer() {
    const GameController& session = *GameController::Instance;
    if (session.m_state != GameState::Playing || !IsBoardOnTop()) return;
    if (session.IsLevelMode()) {
        f_elasped_stage += Clock::FrameTime();
        if (f_elasped_stage <= stage_ufo_interval || f_times_perStage >= stage_ufo_num) return;
        StartFlight();
        ++f_times_perStage;
        f_elasped_stage = -anim->Duration("Play");
    } else if (session.IsSingleMode()) {
        f_elasped += Clock::FrameTime();
        if (f_elasped <= f_currentInterval) return;
        StartFlight();
        f_elasped = -anim->Duration("Play");
        ChangeCurrentInterval();
    }
}

void UfoController::UpdateFlight() {
    if (!IsFlying()) return;
    sfx->SetVolume(IsBoardOnTop() ? 1 : 0);
    f_countdown_sfx -= Clock::FrameTime();
    if (f_countdown_sfx > 0) return;
    FlurryController::Report_UFO_SHOW(GameController::Instance->IsLevelMode() ? "stage" : "single", "2");
    Hide();
}

// --- flight

void UfoController::ShowUFO() {
    const GameController* session = GameController::Instance;
    if (!session || session->m_state != GameState::Playing) return;
    if (!session->IsSingleMode() && !session->IsLevelMode()) return;
    StartFlight();
    f_elasped = -anim->Duration("Play");
}

void UfoController::StartFlight() {
    RandomizeReward();
    go_ufo->SetActive(false);
    go_ufo->SetActive(true);
    go_container->SetActive(true);
    f_countdown_sfx = anim->Play("Play");
    sfx->Play();
    const bool isLesson = GameSettings::Instance().FreeUFO(false);
    AnalyticsController::LogEvent(isLesson ? "sp_ufo_show_tutorial" : "sp_ufo_show");
    b_isFingerDue = isLesson || !PlayerData::Instance().b_ufoOnce;
    FitAboveBoard();
    VantorController::ReportUfoShow("1", "1");
}

void UfoController::FitAboveBoard() {
    constexpr float EXTENT_ABOVE = 77, EXTENT_BELOW = 77, EXTENT_BELOW_WITH_FINGER = 100, MIN_SCALE = 0.6f;
    constexpr Vec2 CELL_TOP{0, 40};
    const float top = std::min(EXTENT_ABOVE, AimsBottom());
    const TileViewController* board =
        ViewController::Instance ? ViewController::Instance->tileView_self.Get() : nullptr;
    const SceneObject* farthest = board ? board->trans_tile(board->size_x - 1, board->size_y - 1) : nullptr;
    if (!farthest) return go_sky->SetLocalPosition({0, top - EXTENT_ABOVE, 0});
    const float boardTop = go_container->PointToLocal(farthest->PointToWorld(CELL_TOP)).y;
    const float below = b_isFingerDue || go_finger->IsShown() ? EXTENT_BELOW_WITH_FINGER : EXTENT_BELOW;
    const float scale = std::clamp((top - boardTop) / (EXTENT_ABOVE + below), MIN_SCALE, 1.0f);
    go_ufo->SetLocalScale(scale);
    go_sky->SetLocalPosition({0, std::max(top - EXTENT_ABOVE * scale, boardTop + below * scale), 0});
}

// The aims of a stage are in front of the sky. In wide windows they are beside the flight.
float UfoController::AimsBottom() const {
    constexpr float MAX_DISTANCE = 200;
    const auto aims = GameController::Instance->IsLevelMode() ? StageAims::OnAskAreas() : std::nullopt;
    const Vec3 bottom = aims ? go_container->PointToLocal({aims->m_all.Centre().x, aims->m_all.y, 0}) : Vec3{};
    return aims && std::abs(bottom.x) < MAX_DISTANCE ? bottom.y : std::numeric_limits<float>::max();
}

void UfoController::PointFinger() {
    if (!HintManager::Show(go_finger, [this] { return IsFlying(); })) return;
    b_isFingerDue = false;
    if (GameSettings::Instance().FreeUFO(false))
        Tarvik::Utils::ResetTween(*twn_finger, 1);
    else
        Tarvik::Utils::ResetAndPlay(*twn_finger, true);
}

void UfoController::RandomizeReward() {
    const GameSettings& settings = GameSettings::Instance();
    Random& random = Random::Shared();
    Reward& reward = currentReward.emplace();
    const float draw = random.Float(0, 1);
    const int free = DailyUfoController::GetDailyUfoCount();
    firstDailyUfo = free >= 1;
    if (firstDailyUfo) {
        DailyUfoController::DecreaseTodayCount(free - 1);  // used up, whether or not the player touches the UFO
        reward.i_gem = settings.i_ufoGemReward_first;
    } else if (draw < settings.f_ufoGemADChance || AdsController::CanShowIncentivizedAd()) {
        const auto& gems = settings.i_ufoADsReward;
        reward.b_ad = true;
        if (!gems.empty()) reward.i_gem = gems[static_cast<size_t>(random.Int(0, static_cast<int>(gems.size())))];
    } else {
        reward.i_gem = settings.i_ufoGemReward_noAds;
    }
}

// --- end of a flight

void UfoController::Touched() {
    ps_touched->Object().SetPosition(go_ufo->Position());
    ps_touched->Play();
    AudioSet::playSFX("ufo_touched");
    Restart();
}

void UfoController::Hide() {
    anim->Reset("Play", false);
    sfx->Stop();
    f_countdown_sfx = 0;
    go_container->SetActive(false);
}

void UfoController::_OnStateChange(GameState /*from*/, GameState to) {
    if (to != GameState::Playing && to != GameState::AskForContinue) Hide();
}
