#pragma once

#include "engine/data/Binder.h"

#include <variant>

// Copies the fields of one object to another of the same class. References can be redirected, so that a copied tree
// refers to its own parts.
//
//   FieldTape tape;
//   source.Bind(tape);
//   tape.Rewind([&](Tracked* object) { return copies.contains(object) ? copies[object] : object; });
//   target.Bind(tape);
class FieldTape : public Binder {
public:
    using Redirect = std::function<Tracked*(Tracked*)>;

    // Switches from recording to playback.
    void Rewind(Redirect redirect = nullptr);
    void Clear();

protected:
    bool BeginField(const char*, const FieldOptions&) override { return true; }
    void Value(bool& value) override { Pass(value); }
    void Value(int& value) override { Pass(value); }
    void Value(int64_t& value) override { Pass(value); }
    void Value(float& value) override { Pass(value); }
    void Value(double& value) override { Pass(value); }
    void Value(std::string& value) override { Pass(value); }
    void Value(Vec2& value) override { Pass(value); }
    void Value(Vec3& value) override { Pass(value); }
    void Value(Vec4& value) override { Pass(value); }
    void Value(Quat& value) override { Pass(value); }
    void Value(Colour& value) override { Pass(value); }
    void Value(Curve& value) override { Pass(value); }
    void Value(Gradient& value) override { Pass(value); }
    void Value(std::vector<uint8_t>& bytes) override { Pass(bytes); }
    void Reference(ReferenceAccess& access) override;
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;

private:
    using Any = std::variant<bool, int, int64_t, float, double, std::string, Vec2, Vec3, Vec4, Quat, Colour, Curve,
                             Gradient, std::vector<uint8_t>, Tracked*, std::vector<std::string>>;
    template <class T>
    void Pass(T& value) {
        if (!b_isPlayback) {
            l_values.emplace_back(value);
        } else if (i_next < l_values.size()) {
            // The type differs because the field list depends on values. Keep the default.
            if (const T* recorded = std::get_if<T>(&l_values[i_next++])) value = *recorded;
        }
    }

    std::vector<Any> l_values;
    size_t i_next = 0;
    bool b_isPlayback = false;
    Redirect m_redirect;
};
