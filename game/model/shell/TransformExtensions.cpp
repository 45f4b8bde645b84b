/*
 * Implements the transform helpers that need more than one call, and label texts that mix plain
 * text with character codes. The angle setters and Reset work in world space, LocalReset relative
 * to the parent. AdjustToParentCenter measures an object in a neutral pose before moving it. The
 * text functions build on each other: one splits at "#", the other appends each part to the label.
 */
#include "game/model/shell/TransformExtensions.h"

#include "engine/data/Format.h"
#include "engine/draw/Drawable.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"

#include <charconv>
#include <stdexcept>

namespace TransformExtensions {
namespace {

// The bounds of all drawables, starting from the average of their centres.
Rect ShownArea(const SceneObject& o) {
    const std::vector<Drawable*> drawables = o.GetAllInChildren<Drawable>();
    if (drawables.empty()) return {};
    Vec2 middle;
    for (Drawable* drawable : drawables) middle += drawable->WorldBounds().Centre();
    middle = middle / static_cast<float>(drawables.size());

    // Starts at a point inside the content. Starting at zero would stretch the area to the world's
    // origin for content lying elsewhere.
    Vec2 low = middle, high = middle;
    for (Drawable* drawable : drawables) {
        const Rect bounds = drawable->WorldBounds();
        low = {std::min(low.x, bounds.x), std::min(low.y, bounds.y)};
        high = {std::max(high.x, bounds.Right()), std::max(high.y, bounds.Top())};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

// Angles read back from a rotation may differ from those last set, since several triples describe
// the same rotation.
void SetEuerX(SceneObject& o, float x) {
    const Vec3 now = o.Rotation().ToEuler();
    SetEuer(o, x, now.y, now.z);
}

void SetEuerY(SceneObject& o, float y) {
    const Vec3 now = o.Rotation().ToEuler();
    SetEuer(o, now.x, y, now.z);
}

void SetEuerZ(SceneObject& o, float z) {
    const Vec3 now = o.Rotation().ToEuler();
    SetEuer(o, now.x, now.y, z);
}

void LocalReset(SceneObject& o) {
    ResetLocalPosition(o);
    ResetLocalRotation(o);
    ResetScale(o);
}

void Reset(SceneObject& o) {
    ResetPosition(o);
    ResetRotation(o);
    ResetScale(o);
}

int GetActiveChildCount(const SceneObject& o) {
    return static_cast<int>(std::ranges::count_if(o.Children(), &SceneObject::IsActiveSelf));
}

void RemoveAllChild(SceneObject& o) {
    // The children are destroyed only at the end of the frame, so the list can be walked
    // meanwhile.
    for (SceneObject* child : o.Children()) child->Destroy();
}

Rect AdjustToParentCenter(SceneObject& o) {
    const Quat rotation = o.LocalRotation();
    const Vec3 scale = o.LocalScale();
    // Rotation and scale must be saved before this, and the measuring must come after it, or the
    // bounds would include them.
    Reset(o);
    const Collider* collider = o.Get<Collider>();
    const Rect area = collider ? collider->Area() : ShownArea(o);
    // Turns and scales the measured centre as the restored object will, then moves by the
    // opposite. With centre (3, 1), scale 2 and no rotation, the position becomes (-6, -2). Only
    // scale.x is used, so the scale must be uniform.
    o.SetLocalPosition(-(rotation * (Vec3(area.Centre()) * scale.x)));
    o.SetLocalRotation(rotation);
    o.SetLocalScale(scale);
    return area;
}

void ChineseCharacterWithPinYin(Label& label, std::string_view text) {
    if (text.empty()) return;
    // Without a separator the text is shown as it is, even if it looks like a code.
    if (text.find('#') == std::string_view::npos) return label.SetText(std::string(text));
    label.SetText("");
    // For "0x4E2D#zhong" the parts are [0, 6) and [7, 12); begin then becomes 13 and the loop
    // ends.
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find('#', begin), text.size());
        ConvertStringOrInt16ToText(label, text.substr(begin, end - begin));
        begin = end + 1;
    }
}

void ConvertStringOrInt16ToText(Label& label, std::string_view part) {
    if (part.find("0x") == std::string_view::npos) return label.SetText(label.Text() + std::string(part));
    // std::from_chars doesn't accept the prefix "0x", so it is cut off.
    const std::string_view digits = part.starts_with("0x") ? part.substr(2) : part;
    unsigned code = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
    // The whole part must be a number: "0x4E2Dz" stops at the "z" and throws. Parts appended
    // earlier stay in the label.
    if (error != std::errc() || end != digits.data() + digits.size()) {
        throw std::invalid_argument("'" + std::string(part) + "' isn't a character code");
    }
    label.SetText(label.Text() + Utf8::FromCode(code & 0xffff));
}

}  // namespace TransformExtensions
