#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/rules/Abs_.h"
#include "game/session/Progress.h"

class LevelModeProcess;

namespace GC {

// Saves the current game in the preferences.
//
//   "Save_Unsafe"       every save of a single-player game, so it is always the newest
//   "Save"              except those made when the game was paused
//   "Save_Multiplayer"  a match
//   "Save_LevelData"    the stage progress
//   "Playing_SP"        exists during a single-player game; found at start-up, the game was interrupted
//
// UpdateProgress copies the current counters; the board is written as it is when Save is called. Callers write to disk
// with PlayerData::SaveAndWrite.
class GC_Save : public Abs_ {
public:
    using Abs_::Abs_;

    Progress progress;
    bool b_pendingSave = false;            // there are unsaved moves
    static inline bool d_disable = false;  // for developers: disables saving

    void Update() override;     // saves moves after half a minute at the latest
    void PutAsideUnreadable();  // call once at start-up, before anything is loaded

    bool b_wasPlayingSP() const;
    bool b_hasSave() const;
    bool b_hasMPSave() const;
    bool b_hasSaveLevelMode() const;
    void SetPlayingSP(bool on);

    void UpdateProgress();
    void Save(bool _b_isUnsafe);           // true: the game was paused
    std::optional<Progress> Load() const;  // the newest valid one
    std::optional<Progress> LoadMP() const;
    void Apply(const Progress& loaded);  // continues that game

    void ResetProgress();  // deletes the single-player game and its milestones
    void ResetMPProgress();

    void SaveLevelData();
    std::optional<LevelModeProcess> LoadLevelModeProcess() const;  // empty: start with stage 1

private:
    double d_unsavedSince = 0;  // real time
};

}  // namespace GC
