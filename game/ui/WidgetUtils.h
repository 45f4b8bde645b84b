#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSource.h"
#include "game/ui/TweenUtils.h"

class Grid;
class Panel;
class ScrollView;
class Sprite2DWidget;
class SpriteWidget;

// What the screens do again and again with objects and scrolled lists. For tweeners: TweenUtils.h.
namespace Tarvik::Utils {

// --- objects
inline void SetActive(SceneObject& _go, bool _b) { _go.SetActive(_b); }  // its own flag; quiet when equal
inline void Enable(Component& _o, bool _b) { _o.SetEnabled(_b); }
void SetParentAndResetLocalTransform(SceneObject& _parent, SceneObject& _child, bool _b_setRotation, bool _b_setScale);
inline void SetLayerRecursively(SceneObject& obj, int layer) { obj.SetLayer(layer, true); }
void PlayPS(SceneObject& go);  // every particle system on it and its active descendants
inline void SetAudioMixedGroup(SoundSource& _as, SoundGroup _am) { _as.SetGroup(_am); }

// A copy of the whole object that carries the component; gives the copy's.
template <class T>
T& InstantiateTo(SceneObject& _parent, const T& _child, bool _setActive) {
    SceneObject& copy = _child.Object().Copy(&_parent, false, _setActive);
    return *copy.Get<T>();
}
template <class T>
std::vector<T*> GetAllObjectsInScene() {
    return Scenes::FindAll<T>(true);
}

// --- scrolled lists
void ResetScroll(Panel& _panel);                  // back to the beginning, and still
Routine ResetScrollNextFrame(Ref<Panel> _panel);  // to be started by a component of the caller
// Scrolls until the item lies on the target (places in the world), never past the content's edges.
void CenterWithinPanel(Vec3 _item, Vec3 _target, ScrollView& scrollView, bool _immediate);
void CenterGridItemWithPanel(const Grid& _grid, int _index, ScrollView& _scrollView, bool _immediate);

// --- pictures: one side follows the other by the sprite's shape
void SetSpriteWidthByAspect(SpriteWidget& spr);
void SetSprite2DHeightByAspect(Sprite2DWidget& spr);

// For the lists of widgets: one entry that calls the action.
inline EventDelegates GetCallback(EventDelegates::Call _a) {
    EventDelegates calls;
    calls.Add(std::move(_a));
    return calls;
}

}  // namespace Tarvik::Utils
