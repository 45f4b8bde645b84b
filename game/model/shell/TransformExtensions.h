#pragma once

#include "engine/scene/SceneObject.h"

#include <string_view>

class Label;

// Access to single components of an object's transform. Local: relative to the parent. Angles are in degrees.
namespace TransformExtensions {

inline void SetLocalPosition(SceneObject& o, float x, float y, float z) { o.SetLocalPosition({x, y, z}); }
inline void SetLocalPosX(SceneObject& o, float x) { o.SetLocalPosition({x, o.LocalPosition().y, o.LocalPosition().z}); }
inline void SetLocalPosY(SceneObject& o, float y) { o.SetLocalPosition({o.LocalPosition().x, y, o.LocalPosition().z}); }
inline void SetLocalPosZ(SceneObject& o, float z) { o.SetLocalPosition({o.LocalPosition().x, o.LocalPosition().y, z}); }
inline void SetLocalX(SceneObject& o, float x) { SetLocalPosX(o, x); }
inline void SetLocalY(SceneObject& o, float y) { SetLocalPosY(o, y); }
inline void SetLocalZ(SceneObject& o, float z) { SetLocalPosZ(o, z); }

inline void SetPosition(SceneObject& o, float x, float y, float z, bool world = true) {
    world ? o.SetPosition({x, y, z}) : o.SetLocalPosition({x, y, z});
}
inline void SetX(SceneObject& o, float x) { o.SetPosition({x, o.Position().y, o.Position().z}); }
inline void SetY(SceneObject& o, float y) { o.SetPosition({o.Position().x, y, o.Position().z}); }
inline void SetZ(SceneObject& o, float z) { o.SetPosition({o.Position().x, o.Position().y, z}); }

inline void SetScale(SceneObject& o, float factor) { o.SetLocalScale(factor); }
inline void SetScale(SceneObject& o, float x, float y, float z) { o.SetLocalScale({x, y, z}); }

inline void SetLocalEuer(SceneObject& o, float x, float y, float z) { o.SetLocalEuler({x, y, z}); }
inline void SetEuer(SceneObject& o, float x, float y, float z) { o.SetRotation(Quat::FromEuler({x, y, z})); }
inline void SetEuerRotation(SceneObject& o, float x, float y, float z, bool world) {
    world ? SetEuer(o, x, y, z) : SetLocalEuer(o, x, y, z);
}
// The other two angles are taken from the current rotation.
inline void SetLocalEuerX(SceneObject& o, float x) { o.SetLocalEuler({x, o.LocalEuler().y, o.LocalEuler().z}); }
inline void SetLocalEuerY(SceneObject& o, float y) { o.SetLocalEuler({o.LocalEuler().x, y, o.LocalEuler().z}); }
inline void SetLocalEuerZ(SceneObject& o, float z) { o.SetLocalEuler({o.LocalEuler().x, o.LocalEuler().y, z}); }
void SetEuerX(SceneObject& o, float x);
void SetEuerY(SceneObject& o, float y);
void SetEuerZ(SceneObject& o, float z);

inline void ResetLocalPosition(SceneObject& o) { o.SetLocalPosition({}); }
inline void ResetPosition(SceneObject& o) { o.SetPosition({}); }
inline void ResetLocalRotation(SceneObject& o) { o.SetLocalRotation({}); }
inline void ResetRotation(SceneObject& o) { o.SetRotation({}); }
inline void ResetScale(SceneObject& o) { o.SetLocalScale(1); }
void LocalReset(SceneObject& o);
void Reset(SceneObject& o);

int GetActiveChildCount(const SceneObject& o);  // counts children whose own flag is active
void RemoveAllChild(SceneObject& o);            // destroyed at the end of the frame

// Moves the object so that the centre of its content (or of its Collider) is at the parent's position. Returns the
// bounds of the content without rotation and scale.
Rect AdjustToParentCenter(SceneObject& o);

// Sets a text of parts separated by "#"; a part such as "0x4E2D" stands for the character with this code. Throws
// std::invalid_argument for an invalid code.
void ChineseCharacterWithPinYin(Label& label, std::string_view text);
void ConvertStringOrInt16ToText(Label& label, std::string_view part);

}  // namespace TransformExtensions

namespace GameObjectExtensions {
inline bool GetActive(const SceneObject& object) { return object.IsActiveInHierarchy(); }
}  // namespace GameObjectExtensions
