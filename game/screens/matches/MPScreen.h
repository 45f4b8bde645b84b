#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

namespace GC {
class GC_Multiplayer;
}

// Base class of the multiplayer screens: button sounds, keys that are ignored while an animation plays, and analytics
// about the time spent on the screen.
class MPScreen : public GenericMenuViewComponent {
public:
    void FinishShow() { OnFinishShow(); }  // for the debug pages

    void HandleKeys(bool back, bool enter) override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }
    virtual void FinishMotion() {}  // after a tap beside all buttons: shows the final numbers at once

protected:
    static constexpr const char *CONFIRM_SOUND = "mp_confirm_btn", *CANCEL_SOUND = "mp_reject_btn";
    static void Set(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action);
    bool IsPlaying() const;        // whether a named animation set is playing
    void Rewind(const char* set);  // resets an animation set to its start
    static const GC::GC_Multiplayer& Match();
    static std::string Bonus(float factor);                   // formats a bonus: 0.2 becomes "+20%"
    static float LevelProgress(int level, float experience);  // of the player, 0 to 1
    float Play(const char* set) { return anim ? anim->Play(set) : 0; }

private:
    void ReportModeDuration();
    float duration = 0;  // seconds that the screen has been visible
};
