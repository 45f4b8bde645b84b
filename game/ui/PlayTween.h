#pragma once

#include "game/ui/UITweener.h"

#include <vector>

// Plays all tweeners of an object with one call.
class PlayTween : public Component {
public:
    Ref<SceneObject> target;       // none: the own object
    bool includeChildren = false;  // inactive ones too
    EventDelegates onFinished;     // once a run, when the last of them has ended

    void Play(bool forward);
    std::vector<UITweener*> Tweeners() const;
    void Bind(Binder& binder) override;

private:
    int i_run = 0;
    int i_playing = 0;
};
