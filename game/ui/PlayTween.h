#pragma once

#include "game/ui/UITweener.h"

#include <vector>

// Plays all tweeners of an object.
class PlayTween : public Component {
public:
    Ref<SceneObject> target;       // default: this object
    bool includeChildren = false;  // including inactive ones
    EventDelegates onFinished;     // called once per run, after the last tweener has finished

    void Play(bool forward);
    std::vector<UITweener*> Tweeners() const;
    void Bind(Binder& binder) override;

private:
    int i_run = 0;
    int i_unfinished = 0;
};
