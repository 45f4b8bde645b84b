#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/rules/Abs_.h"
#include "game/session/Progress.h"

class LevelModeProcess;

namespace GC {

// Keeps the running game among the preferences, so that it outlives the program.
//
//   "Save_Unsafe"       each save of a single game: always the newest
//   "Save"              those that weren't made by a pause
//   "Save_Multiplayer"  a match
//   "Save_LevelData"    the stage progress
//   "Playing_SP"        there while a single game runs: found at start-up, it was cut off
//
// UpdateProgress takes the numbers of the moment; the board is written as it stands when Save is
// called. Writing to disk is the callers' part: PlayerData::SaveAndWrite does both.
class GC_Save : public Abs_ {
public:
    using Abs_::Abs_;

    Progress progress;
    bool b_pendingSave = false;            // a move isn't stored yet
    static inline bool d_disable = false;  // for developers: nothing is stored

    void Update() override;     // a move never waits for longer than half a minute
    void PutAsideUnreadable();  // once, before anybody asks what there is

    bool b_wasPlayingSP() const;
    bool b_hasSave() const;
    bool b_hasMPSave() const;
    bool b_hasSaveLevelMode() const;
    void SetPlayingSP(bool on);

    void UpdateProgress();
    void Save(bool _b_isUnsafe);           // true: by a pause
    std::optional<Progress> Load() const;  // the newest one that can be played on
    std::optional<Progress> LoadMP() const;
    void Apply(const Progress& loaded);  // it becomes the running game

    void ResetProgress();  // forgets the single game and its milestones
    void ResetMPProgress();

    void SaveLevelData();
    std::optional<LevelModeProcess> LoadLevelModeProcess() const;  // none: begin with stage 1

private:
    double d_unsavedSince = 0;  // real time
};

}  // namespace GC
