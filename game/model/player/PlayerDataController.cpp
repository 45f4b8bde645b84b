/*
 * Keeps the player's record usable for the whole run: it is read or created at startup, completed,
 * and stored again after changes. Init must run first; it sets FinishInit, without which the
 * repair of stored times does nothing. After that, each frame refills hearts and checks whether
 * the preferences have gone unwritten for too long. The trial, board and gallery methods change
 * the shared record in memory and leave storing it to their callers.
 */
#include "game/model/player/PlayerDataController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/SavedRecord.h"
#include "engine/data/Texts.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/model/shell/TimeController.h"
#include "game/model/themes/ThemeController.h"
#include "game/rules/BoardEvents.h"
#include "game/rules/RulesSession.h"

REGISTER_COMPONENT(PlayerDataController);

namespace {
// Load, Save and d_debug share this key. With another value, records already on players' devices
// would no longer be found.
constexpr const char* RECORD_KEY = "data";
constexpr double MAX_SECONDS_UNWRITTEN = 25;
}  // namespace

// --- life cycle

void PlayerDataController::OnCreate() { Instance = this; }

void PlayerDataController::OnFirstFrame() {
    Listen(BoardEvents::OnMerge, &PlayerDataController::CountMerge);
    TimeController::OnRefreshed.Add(this, &PlayerDataController::RepairStoredTimes);
}

// Only the time service's answer counts: before it, the device's clock may be years behind.
void PlayerDataController::RepairStoredTimes() {
    // Before Init has finished, the member still lacks the stored record, and saving it here would
    // overwrite that record with unloaded data.
    if (data.FinishInit && data.RepairTimes(TimeController::d_currentTime())) PlayerData::Save();
}

void PlayerDataController::OnFrame() {
    UpdateHeartCount();
    AutoSave();
}

// Writes changes that no caller wrote, and retries after a failed write.
void PlayerDataController::AutoSave() {
    const double now = Clock::RealTime();
    // As long as nothing is unwritten, the time moves along with the clock. The difference below
    // therefore measures how long changes have been waiting.
    if (Preferences::IsSaved()) d_lastSavedTime = now;
    if (now - d_lastSavedTime < MAX_SECONDS_UNWRITTEN) return;
    // Set before the result of the write is known, so a failed write is tried again after another
    // 25 seconds and not in each frame.
    d_lastSavedTime = now;
    Preferences::FlushAsync();
}

void PlayerDataController::OnPause(bool paused) {
    if (paused) return;
    // Wait briefly, so that the clock can synchronize first.
    b_areHeartsPending = true;
    // Until the routine has run, the flag holds back UpdateHeartCount. That method would grant a
    // single heart for the whole absence and start a new interval, and the other hearts would be
    // lost.
    StartRoutine(DelayCalcHeartOnResume(0.5f));
}

void PlayerDataController::OnDestroy() {
    // Another object may have registered itself in OnCreate meanwhile; its registration must
    // survive the end of this one.
    if (Instance == this) Instance = nullptr;
}

void PlayerDataController::Bind(Binder& binder) {
    FIELD(data);
    binder.Method("Init", this, &PlayerDataController::Init);
    binder.Method("GainHeart", this, &PlayerDataController::GainHeart);
    binder.Method("ConsumeHeart", this, &PlayerDataController::ConsumeHeart);
    binder.Method("ResetGallery", this, &PlayerDataController::ResetGallery);
    binder.Method("d_debug", this, &PlayerDataController::d_debug);
    binder.Method("d_c", this, &PlayerDataController::d_c);
    binder.Method("d_GainHeart", this, &PlayerDataController::d_GainHeart);
    binder.Method("d_ConsumeHeart", this, &PlayerDataController::d_ConsumeHeart);
    binder.Method("d_RefreshHeartUI", this, &PlayerDataController::d_RefreshHeartUI);
    binder.Method("d_CalcHeartOnResume", this, &PlayerDataController::d_CalcHeartOnResume);
}

// --- loading and storing

void PlayerDataController::Init() {
    if (Load()) {
        CompleteLoaded();
    } else {
        CreateNew();
    }
    // Validate may replace the name. Comparing it with the earlier one shows this, and a replaced
    // name is written at once.
    const std::string name = data.s_name;
    data.Validate();
    if (data.s_name != name) PlayerData::SaveAndWrite();
    NoticeNewVersion();
    i_cachedCoins = data.i_coins;
}

bool PlayerDataController::Load() {
    bool isNone = false;
    const bool wasStored = Preferences::Has(RECORD_KEY);
    const bool isRead = SavedRecord::Load(RECORD_KEY, [&](const std::string& text) {
        // The text "null" counts as read, so Init continues with CompleteLoaded and the player
        // isn't marked as new. The defaults are filled in below.
        isNone = text == "null";  // stored by a version that had no record
        return isNone || Json::Read(text, data);
    });
    b_isRecordUnreadable = wasStored && !isRead;
    if (isNone) {
        data = PlayerData::Default();
        data.d_creationTime = Clock::WallTime();
        PlayerData::SaveAndWrite();
    }
    return isRead;
}

void PlayerDataController::CompleteLoaded() {
    data.FinishInit = true;
    // Sales are received anew in each run.
    data.l_sales.clear();
    data.l_globalSales.clear();
    // Must come before any save, which sets the flag of the current format.
    if (data.LevelVersionCheck) {
        Log::Info("player: a theme was chosen: {}", data.SelectedDefaultMap);
    } else if (data.b_allTheme || !data.l_purchasedThemes.empty()) {
        // A record without the flag doesn't tell whether a theme was chosen, so owning a theme is
        // taken as proof of it.
        data.SelectedDefaultMap = true;
    }
    if (RepairCountries()) PlayerData::SaveAndWrite();
    // Adds the hearts that became due while the program was closed.
    CalcHeartOnResume();
}

// Also runs when a stored record is unreadable, so b_newSave is then set together with
// b_isRecordUnreadable. Creation time and countries are filled in before the first save, so that
// the stored record is complete from the start.
void PlayerDataController::CreateNew() {
    data = PlayerData::Default();
    data.d_creationTime = Clock::WallTime();
    RepairCountries();
    PlayerData::SaveAndWrite();
    Log::Info("New Save");
    b_newSave = true;
    data.FinishInit = true;
}

bool PlayerDataController::RepairCountries() {
    // Records may lack the countries altogether. Repair needs an object to work on, so an empty
    // one is created first.
    if (!data.countryBuildingData) data.countryBuildingData.emplace();
    return data.countryBuildingData->Repair();
}

void PlayerDataController::NoticeNewVersion() {
    const std::string& version = PlatformSettings::GetCurrentPlatformInfo()->version;
    // Compares for equality, not for order: going back to an older version also resets the counts
    // and the rating flags below.
    if (data.s_version == version) return;

    Log::Info("New Version: {}", version);
    data.s_version = version;
    data.i_completedGamesThisVersion = 0;
    data.i_watchedAds = 0;
    data.b_askedRating = false;
    data.b_ratingLater = false;
    PlayerData::SaveAndWrite();
    b_newVersion = true;
}

void PlayerDataController::Save() {
    // Tells CompleteLoaded in the next run that SelectedDefaultMap was stored deliberately and
    // must not be derived from the purchased themes.
    data.LevelVersionCheck = true;
    SavedRecord::Write(RECORD_KEY, data);
}

void PlayerDataController::WriteToDisk() {
    OnWriteToDisk();
    Preferences::FlushAsync();
}

void PlayerDataController::d_debug() {
    // Deletes what is stored, not the record in memory: the next Save stores that again.
    for (const char* key : {RECORD_KEY, "Save", "Save_Unsafe"}) Preferences::Delete(key);
}

void PlayerDataController::d_c() { Preferences::DeleteAll(); }

// --- tickets, gems

bool PlayerDataController::IsDoubleCoin() const {
    // b_doubleGem has no end; d_doubleCoin is the time at which the temporary bonus ends.
    return data.b_doubleGem || data.d_doubleCoin >= TimeController::d_currentTime();
}

int64_t PlayerDataController::GetDoubleCoinTimeLeft() const {
    // Ignores b_doubleGem, so the result can be negative while IsDoubleCoin returns true.
    return static_cast<int64_t>(data.d_doubleCoin - TimeController::d_currentTime());
}

void PlayerDataController::ExtendDoubleCoin(float minutes) {
    constexpr float MINUTE = 60;
    double& end = PlayerData::Instance().d_doubleCoin;
    // Durations don't add up. With 3 minutes left, a bonus of 10 minutes ends 10 minutes from now,
    // not 13; with 15 minutes left, it changes nothing.
    end = std::max(end, TimeController::d_currentTime() + minutes * MINUTE);
}

// --- trials

void PlayerDataController::setTryTheme(const std::string& name) {
    // Must be called before TrialTheme, which switches to the theme named here. Afterwards the
    // theme used before could no longer be noted.
    data.s_theme_before_trail = ThemeController::s_theme;
    data.s_headstart_theme = name;
}

void PlayerDataController::TrialTheme() {
    data.b_isTrialTheme = true;
    ThemeController::ConfirmSwitchMap(data.s_headstart_theme, false);
}

void PlayerDataController::FinishTrialTheme() {
    // Without this check, a call outside a trial would restart the waiting time until the next
    // one.
    if (!data.b_isTrialTheme) return;
    data.b_isTrialTheme = false;
    data.s_headstart_theme.clear();
    data.l_lastTrailThemeTime = TimeController::d_currentTime();
}

bool PlayerDataController::IsCanTrialTheme() const {
    // The wait counts from the end of the last trial, not from its start. With the default of 2
    // days, more than 172800 seconds must have passed.
    return !data.b_isTrialTheme &&
           TimeController::d_currentTime() - data.l_lastTrailThemeTime > GetConfigTrialTheme() &&
           !ThemeController::IsUnlockAllTheme();
}

void PlayerDataController::Trial5_5() {
    data.b_isTrial5_5 = true;
    // Without a running session just the flag is set, and no game is restarted.
    if (RulesSession* session = RulesSession::Current()) session->ReStartGameWithTrial();
}

void PlayerDataController::FinishTrial5_5() {
    if (!data.b_isTrial5_5) return;
    data.b_isTrial5_5 = false;
    data.l_lastTrail5_5Time = TimeController::d_currentTime();
}

bool PlayerDataController::IsCanTrial5_5() const {
    // Owning the 6x6 board or all boards rules out the trial too, even if the 5x5 board wasn't
    // bought by itself.
    const bool isOwned = data.b_iap_expand_5_5 || data.b_iap_expand_6_6 || data.b_iap_expand_all;
    return !isOwned && !data.b_isTrial5_5 &&
           TimeController::d_currentTime() - data.l_lastTrail5_5Time > GetConfigTrial5_5();
}

// --- board size

bool PlayerDataController::UseExpandBoard4_4(bool onlycheck) {
    // Unlike the two larger boards, this one needs no purchase.
    if (data.b_expand_use_4_4) return false;
    if (!onlycheck) SetExpand4_4();
    return true;
}

bool PlayerDataController::UseExpandBoard5_5(bool onlycheck) {
    // False means either that the board isn't owned or that it is selected already; callers can't
    // tell these apart.
    if (!data.b_iap_expand_5_5 || data.b_expand_use_5_5) return false;
    if (!onlycheck) SetExpand5_5();
    return true;
}

bool PlayerDataController::UseExpandBoard6_6(bool onlycheck) {
    if (!data.b_iap_expand_6_6 || data.b_expand_use_6_6) return false;
    if (!onlycheck) SetExpand6_6();
    return true;
}

// Sets all three flags together, so that at most one board size is selected.
void PlayerDataController::ChooseBoard(int side) {
    data.b_expand_use_4_4 = side == 4;
    data.b_expand_use_5_5 = side == 5;
    data.b_expand_use_6_6 = side == 6;
}

// --- language, gallery, world map

void PlayerDataController::ReSetPlayerDataLanguage() { data.s_lang = Texts::Language(); }

void PlayerDataController::ResetGallery() {
    data.l_theme.clear();
    PlayerData::ForgetSeenBuildings();
}

// In single play, each merge counts towards the next star of the country's buildings of that level.
void PlayerDataController::CountMerge(SceneObject* /*tile*/, int level, bool /*stoneReduced*/) {
    const RulesSession* session = RulesSession::Current();
    // A session in another mode stops the counting, a missing session doesn't.
    if (session && session->m_mode != GameMode::Normal) return;
    if (!data.countryBuildingData) return;

    CountryInfo* country = data.countryBuildingData->GetCountryInfo(ThemeController::s_theme);
    if (!Ensure(country, "find no theme:{}", ThemeController::s_theme)) return;
    for (BuildingInfo& building : country->buildingInfo) {
        // A merge of level 5 adds one to each unlocked building whose buildLevel is 5 and leaves
        // the others alone.
        if (building.IsBuildLock() || building.buildLevel != level) continue;
        building.SetCurrentMergeTimes(building.CurrentMergeTimes() + 1);
    }
}
