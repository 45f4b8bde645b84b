#include "engine/widgets/UiRoot.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(UiRoot);

void UiRoot::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("height", f_height);
}

void UiRoot::SetHeight(float units) {
    f_height = units;
    Apply();
}

// The screen is two world units high.
void UiRoot::Apply() {
    if (f_height > 0) Object().SetLocalScale(2 / f_height);
}
