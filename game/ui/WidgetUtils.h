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

// Helper functions for objects and scrolled lists. For tweeners see TweenUtils.h.
namespace Tarvik::Utils {

// --- objects
inline void SetActive(SceneObject& _go, bool _b) { _go.SetActive(_b); }  // does nothing if unchanged
inline void Enable(Component& _o, bool _b) { _o.SetEnabled(_b); }
void SetParentAndResetLocalTransform(SceneObject& _parent, SceneObject& _child, bool _b_setRotation, bool _b_setScale);
inline void SetLayerRecursively(SceneObject& obj, int layer) { obj.SetLayer(layer, true); }
void PlayPS(SceneObject& go);  // on the object and its active descendants
inline void SetAudioMixedGroup(SoundSource& _as, SoundGroup _am) { _as.SetGroup(_am); }

// Copies the object that has the component; returns the component of the copy.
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
void ResetScroll(Panel& _panel);                  // to the start, without inertia
Routine ResetScrollNextFrame(Ref<Panel> _panel);  // must be started by a component of the caller
// Scrolls until the item is at the target position (world space), but never past the ends of the content.
void CenterWithinPanel(Vec3 _item, Vec3 _target, ScrollView& scrollView, bool _immediate);
// Brings an item to the middle of the visible area, as far as the ends of the content allow.
void CenterGridItemWithPanel(const Grid& _grid, int _index, ScrollView& _scrollView, bool _immediate);

// --- pictures: the missing side follows from the sprite's aspect ratio
void SetSpriteWidthByAspect(SpriteWidget& spr);
void SetSprite2DHeightByAspect(Sprite2DWidget& spr);

// For widget events: an entry that calls the action.
inline EventDelegates GetCallback(EventDelegates::Call _a) {
    EventDelegates calls;
    calls.Add(std::move(_a));
    return calls;
}

}  // namespace Tarvik::Utils
