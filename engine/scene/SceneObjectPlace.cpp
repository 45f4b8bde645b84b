/*
 * Keeps position, rotation and scale relative to the parent and derives world values from them.
 * The setters for world values convert into the parent's space and then use the local setters, so
 * every change passes through MarkMoved.
 */
#include "engine/scene/SceneObject.h"

// The transform of an object. The world matrix is calculated on demand.

void SceneObject::SetLocalPosition(Vec3 position) {
    if (v3_position == position) return;
    v3_position = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(Quat rotation) {
    if (q_rotation == rotation) return;
    q_rotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
    if (v3_scale == scale) return;
    v3_scale = scale;
    MarkMoved();
}

// If an object is marked as moved, so are all its descendants. Updating a matrix updates those of its ancestors first.
void SceneObject::MarkMoved() {
    // Stopping here is right only while a moved object has no unmarked descendants. Two moves
    // without a matrix update in between raise i_transformVersion once.
    if (b_isMoved) return;
    b_isMoved = true;
    ++i_transformVersion;
    for (SceneObject* child : l_children.Get()) child->MarkMoved();
}

void SceneObject::UpdateMatrix() const {
    const Vec3 x = q_rotation * Vec3{v3_scale.x, 0, 0};
    const Vec3 y = q_rotation * Vec3{0, v3_scale.y, 0};
    const Vec3 z = q_rotation * Vec3{0, 0, v3_scale.z};
    if (m_parent) {
        m_parent->WorldMatrix();
        // With a parent at (10, 0, 0), unrotated and scaled by 2, a local position of (3, 0, 0)
        // gives the origin (16, 0, 0).
        m_toWorld = {m_parent->VectorToWorld(x), m_parent->VectorToWorld(y), m_parent->VectorToWorld(z),
                     m_parent->PointToWorld(v3_position)};
    } else {
        m_toWorld = {x, y, z, v3_position};
    }
    b_isMoved = false;
}

Vec3 SceneObject::Position() const { return WorldMatrix().v3_origin; }

Quat SceneObject::Rotation() const { return m_parent ? m_parent->Rotation() * q_rotation : q_rotation; }

// Measures each world axis along the rotated unit axis, so skew is left out. A child turned by 90
// degrees about z under a parent scaled (2, 1, 1) reads (1, 2, 1).
Vec3 SceneObject::Scale() const {
    const Matrix& matrix = WorldMatrix();
    const Quat rotation = Rotation();
    return {Maths::Dot(rotation * Vec3{1, 0, 0}, matrix.v3_x), Maths::Dot(rotation * Vec3{0, 1, 0}, matrix.v3_y),
            Maths::Dot(rotation * Vec3{0, 0, 1}, matrix.v3_z)};
}

void SceneObject::SetPosition(Vec3 position) {
    SetLocalPosition(m_parent ? m_parent->PointToLocal(position) : position);
}

void SceneObject::SetRotation(Quat rotation) {
    // Rotation() multiplies parent by local, so the inverse of the parent must stand on the left.
    SetLocalRotation(m_parent ? m_parent->Rotation().Inverse() * rotation : rotation);
}

Vec3 SceneObject::VectorToWorld(Vec3 vector) const {
    const Matrix& matrix = WorldMatrix();
    return matrix.v3_x * vector.x + matrix.v3_y * vector.y + matrix.v3_z * vector.z;
}

Vec3 SceneObject::PointToWorld(Vec3 point) const { return VectorToWorld(point) + WorldMatrix().v3_origin; }

Vec3 SceneObject::PointToLocal(Vec3 point) const { return VectorToLocal(point - WorldMatrix().v3_origin); }

Vec3 SceneObject::VectorToLocal(Vec3 vector) const {
    const Matrix& matrix = WorldMatrix();
    // Inverts the matrix by Cramer's rule, which also works for skewed axes. With all axes scaled
    // by 2, yz is (4, 0, 0) and the volume 8, so (6, 0, 0) becomes 24 / 8 = 3 along x.
    const Vec3 yz = Maths::Cross(matrix.v3_y, matrix.v3_z);
    const float volume = Maths::Dot(matrix.v3_x, yz);
    if (volume == 0) return {};  // scaled to zero: not invertible
    return Vec3{Maths::Dot(vector, yz), Maths::Dot(vector, Maths::Cross(matrix.v3_z, matrix.v3_x)),
                Maths::Dot(vector, Maths::Cross(matrix.v3_x, matrix.v3_y))} /
           volume;
}
