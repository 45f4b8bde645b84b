#include "game/ui/PlayTween.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(PlayTween);

std::vector<UITweener*> PlayTween::Tweeners() const {
    const SceneObject& object = target ? *target : Object();
    return includeChildren ? object.GetAllInChildren<UITweener>(true) : object.GetAll<UITweener>();
}

void PlayTween::Play(bool forward) {
    const int run = ++i_run;
    const std::vector<UITweener*> tweeners = Tweeners();
    // Starts at one more than the count: tweeners that finish within their Play must not end the run early.
    i_unfinished = static_cast<int>(tweeners.size()) + 1;
    const auto endOne = [this, run] {
        if (run == i_run && --i_unfinished == 0) onFinished.Run();
    };
    for (UITweener* tweener : tweeners) {
        tweener->onFinished.Add(this, endOne, true);
        tweener->Play(forward);
    }
    endOne();
}

void PlayTween::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(target);
    FIELD(includeChildren);
    binder.Method("Play", this, &PlayTween::Play);
}
