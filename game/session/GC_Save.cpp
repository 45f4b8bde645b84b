/*
 * Stores the running game as encrypted JSON in Preferences and brings it back. UpdateProgress
 * copies scores and counters into `progress`, and Save writes them together with the live board
 * and history. A single-player game has two slots: the unsafe one is the newest, the other keeps
 * the last regular save. Load only reads; Apply then puts the result into the session. Multiplayer
 * games and stage progress have keys of their own.
 */
#include "game/session/GC_Save.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/SavedRecord.h"
#include "game/model/player/PlayerData.h"
#include "game/session/GameController.h"

namespace {

constexpr const char* _key_playing_sp = "Playing_SP";
constexpr const char* _key = "Save";
constexpr const char* _key_unsafe = "Save_Unsafe";
constexpr const char* _key_mp = "Save_Multiplayer";
constexpr const char* key_LevelData = "Save_LevelData";
constexpr double MAX_SECONDS_UNSAVED = 29;

// A game counts as read only if its JSON can be read and it can be played. After false, `read` may
// be partly filled and must not be used.
bool ReadValid(const char* key, Progress& read) {
    return SavedRecord::Load(key, [&](const std::string& text) {
        return Json::Read(text, read) && Ensure(read.CanBePlayed(), "session: the game in '{}' is not whole", key);
    });
}

std::optional<Progress> ReadPlayable(const char* key) {
    Progress read;
    if (!ReadValid(key, read)) return {};
    if (!Ensure(read.IsHistoryOnBoard(), "session: the history in '{}' doesn't fit the board", key)) {
        // Only the moves to undo are lost; the board itself can still be played.
        read.l_stack.Clear();
    }
    return read;
}

// A saved game that writes the live board and history instead of its own copies.
struct LiveProgress {
    // References, so an object of this type must not outlive the call that writes it.
    Progress& m_progress;
    GameController& m_session;

    void Bind(Binder& binder) {
        m_progress.Bind(binder, m_session.gc_tileMap.self_tileMap, m_session.gc_stack.l_stack);
    }
};

// Calls `copy` for every value shared by saved game and session. The time played isn't restored.
template <class Copy>
void CopyEach(Progress& progress, GameController& session, Copy copy) {
    // The caller's `copy` decides the direction: UpdateProgress writes to the first argument,
    // Apply to the second. A value added to this list is therefore both saved and restored.
    copy(progress.i_score, session.gc_score.score);
    copy(progress.i_highest_lvl, session.gc_score.i_highestLvl);
    copy(progress.b_continued, session.gc_continue.b_used);

    GC::GC_Power& power = session.gc_power;
    copy(progress.i_used_rewind, power.i_used_rewind);
    copy(progress.i_used_remove, power.i_used_remove);
    copy(progress.i_used_remove2, power.i_used_remove2);
    copy(progress.i_used_upgrade, power.i_used_upgrade);
    copy(progress.i_used_rewind_free, power.i_used_rewind_free);
    copy(progress.i_used_remove_free, power.i_used_remove_free);
    copy(progress.i_used_remove2_free, power.i_used_remove2_free);
    copy(progress.i_used_upgrade_free, power.i_used_upgrade_free);

    GC::CG_KeshAchi& milestones = session.gc_KeshAchi;
    copy(progress.i_keshachi_adcount, milestones.KeshAchi_ADCount);
    copy(progress.i_keshachi_Index, milestones.KeshAchi_Index);
    copy(progress.i_keshachi_freeclickcount, milestones.KeshAchi_FreeClickCount);
    copy(progress.i_keshachi_stagecount, milestones.KeshAchi_AchiStageCount);
    copy(progress.i_keshachi_showedadcount, milestones.KeshAchi_ShowedADCount);
    copy(progress.i_keshachi_lasthscore, milestones.KeshAchi_lastHScore);
    copy(progress.i_keshachi_lasthlevel, milestones.KeshAchi_lastHLevel);
    copy(progress.NewLevelFirstOpenDraw, milestones.NewLevelFirstOpenDraw);
}

}  // namespace

namespace GC {

bool GC_Save::b_wasPlayingSP() const { return Preferences::Has(_key_playing_sp); }
bool GC_Save::b_hasSave() const { return Preferences::Has(_key) || Preferences::Has(_key_unsafe); }
bool GC_Save::b_hasMPSave() const { return Preferences::Has(_key_mp); }
bool GC_Save::b_hasSaveLevelMode() const { return Preferences::Has(key_LevelData); }

void GC_Save::SetPlayingSP(bool on) {
    // The presence of the key is the answer, as b_wasPlayingSP only asks whether it exists.
    if (on)
        Preferences::SetText(_key_playing_sp, "");
    else
        Preferences::Delete(_key_playing_sp);
}

// --- Saving

void GC_Save::Update() {
    const double now = Clock::RealTime();
    // While nothing is pending this moves along with the clock, so it stops at the last update
    // before the request. A request first seen after 100 seconds is handled at about 129.
    if (!b_pendingSave) d_unsavedSince = now;
    if (now - d_unsavedSince < MAX_SECONDS_UNSAVED) return;
    m_gc()->SaveIfPending();
    // Still pending means that no save took place, so the player's data is written instead.
    // Clearing the flag starts a new wait.
    if (!b_pendingSave) return;
    b_pendingSave = false;  // stages aren't saved, but the gems earned in them are
    PlayerData::SaveAndWrite();
}

void GC_Save::UpdateProgress() {
    GameController& session = *m_gc();
    if (session.IsTutorialRunning() || d_disable || session.IsLevelMode()) return;
    progress.b_inited = true;
    // The copy isn't valid until Save writes it along with the board.
    progress.b_valid = false;
    progress.f_time = session.gc_time.f_time;
    CopyEach(progress, session, [](auto& stored, const auto& live) { stored = live; });
}

void GC_Save::Save(bool _b_isUnsafe) {
    GameController& session = *m_gc();
    if (session.IsTutorialRunning() || d_disable) return;
    if (!Ensure(!session.IsLevelMode(), "session: a stage is never stored")) return;

    if (!progress.b_inited) UpdateProgress();  // paused before the first move
    b_pendingSave = false;
    progress.b_valid = true;
    // The board and history are those of this moment, but scores and counters date from the last
    // UpdateProgress, which must therefore follow each change.
    const std::string text = Cipher::Encrypt(Json::Write(LiveProgress{progress, session}));
    if (session.IsMultiplayer()) {
        Preferences::SetText(_key_mp, text);
        return;
    }
    // An unsafe save leaves the regular slot alone, so there is something to fall back on. A
    // regular one writes both, because Load prefers the unsafe slot and would otherwise find an
    // older game there.
    if (!_b_isUnsafe) Preferences::SetText(_key, text);
    Preferences::SetText(_key_unsafe, text);
}

// --- Loading

void GC_Save::PutAsideUnreadable() {
    Progress read;
    // Tries the slots in the same order as Load and drops what was read, so the session doesn't
    // change.
    if (!ReadValid(_key_unsafe, read)) ReadValid(_key, read);
}

std::optional<Progress> GC_Save::Load() const {
    std::optional<Progress> newest = ReadPlayable(_key_unsafe);
    return newest ? newest : ReadPlayable(_key);
}

std::optional<Progress> GC_Save::LoadMP() const {
    Progress read;
    // Gives nothing if the record is missing or its JSON can't be read.
    const bool isThere = SavedRecord::Load(_key_mp, [&](const std::string& text) { return Json::Read(text, read); });
    return isThere ? std::optional(std::move(read)) : std::nullopt;
}

// `progress` is replaced first because the counters are copied out of it. The high score check
// asks for more than 0 points, since 0 would also match a high score of 0.
void GC_Save::Apply(const Progress& loaded) {
    progress = loaded;
    GameController& session = *m_gc();
    session.gc_tileMap.Init(loaded.map, loaded.map.i_ID_index);
    session.gc_stack.l_stack = loaded.l_stack;
    CopyEach(progress, session, [](const auto& stored, auto& live) { live = stored; });
    // If the score exceeds the high score, it was exceeded in this game.
    session.gc_score.b_newHighscore = loaded.i_score > 0 && loaded.i_score == PlayerData::Instance().I_hScore();
}

// --- Deleting

void GC_Save::ResetProgress() {
    // Both slots must go, or Load would bring the finished game back from the other one.
    Preferences::Delete(_key);
    Preferences::Delete(_key_unsafe);
    progress = {};
    b_pendingSave = false;
    // The milestone counters are saved with the game, so they start again with it, KeshAchi_Index
    // at 1.
    m_gc()->gc_KeshAchi = {};
}

// A stored single-player game keeps its two slots, although the copy in memory is emptied.
void GC_Save::ResetMPProgress() {
    Preferences::Delete(_key_mp);
    progress = {};
}

// --- Stage progress

void GC_Save::SaveLevelData() { SavedRecord::Write(key_LevelData, m_gc()->levelModeProcess); }

// Stage progress has its own record, which ResetProgress doesn't delete. The result is empty if
// nothing readable is stored.
std::optional<LevelModeProcess> GC_Save::LoadLevelModeProcess() const {
    LevelModeProcess read;
    const bool isThere =
        SavedRecord::Load(key_LevelData, [&](const std::string& text) { return Json::Read(text, read); });
    return isThere ? std::optional(std::move(read)) : std::nullopt;
}

}  // namespace GC
