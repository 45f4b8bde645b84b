#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

namespace GC {
class GC_Multiplayer;
}

// What the screens on the road to a match and back share: their buttons' sounds, keys that wait while something
// plays, and the time spent there, which is reported.
class MPScreen : public GenericMenuViewComponent {
public:
    void FinishShow() { OnFinishShow(); }  // for the developers' pages

    void TakeKeys(bool back, bool enter) override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportModeDuration(); }

protected:
    static constexpr const char *GO = "mp_confirm_btn", *LEAVE = "mp_reject_btn";
    static void Set(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action);
    bool IsPlaying() const;        // one of its named sets
    void Rewind(const char* set);  // back to its start
    static const GC::GC_Multiplayer& Match();
    static std::string Bonus(float factor);  // 0.2: "+20%"
    float Play(const char* set) { return anim ? anim->Play(set) : 0; }

private:
    void ReportModeDuration();
    float duration = 0;  // seconds that it was seen
};
