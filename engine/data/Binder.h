#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Maths.h"
#include "engine/base/Tracked.h"
#include "engine/data/Field.h"

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// Each class lists its fields once, in Bind(). Scene files, copies, saved records, the driver and the debug pages all
// use that list through different subclasses of Binder.
//
//   void TileView::Bind(Binder& binder) {
//       FIELD(f_popSeconds);                         // under its own name
//       FIELD(i_coins, {.key = "iuc"});              // the same, with a short key in saved records
//       binder.Field("label", comp_label);           // under another name; Ref<T>: a path in scene files
//       binder.Method("Pop", this, &TileView::Pop);  // can be called by name
//   }
//
// Field kinds: bool, whole numbers, float, double, std::string, enumerations, vectors, Colour, Curve,
// Gradient, Ref<T>, records (a class with Bind), std::vector and other lists, std::vector<uint8_t> as
// bytes, Dictionary and std::map by text or whole number, and std::optional, std::unique_ptr
// and std::shared_ptr of any of these, which may hold none.
//
// Scene files can use the names of an enumeration that has a NamesOf function:
//   enum class Fit { None, Width, Height };
//   constexpr EnumNames<Fit> NamesOf(Fit) { return {"none", "width", "height"}; }

class Binder;

struct FieldOptions {
    const char* key = nullptr;  // the name in saved records, if it differs from the field's
    bool readOnly = false;      // written after all other fields, never read
    bool onDemand = false;      // hidden in the inspector by default
};

// A reference to an object of any class.
class ReferenceAccess {
public:
    virtual ~ReferenceAccess() = default;
    virtual Tracked* Get() const = 0;
    // Returns false if the object has the wrong class. Null clears the reference.
    virtual bool Set(Tracked* object) = 0;
    // A reference to a component also accepts the object that has the component.
    virtual const std::type_info& Type() const = 0;
};

// A list or dictionary with items of any supported type.
class SequenceAccess {
public:
    virtual ~SequenceAccess() = default;
    virtual size_t Size() const = 0;
    virtual void Resize(size_t size) = 0;
    virtual void BindItem(Binder& binder, size_t index) = 0;
};
class DictionaryAccess {
public:
    virtual ~DictionaryAccess() = default;
    virtual void Clear() = 0;
    virtual std::vector<std::string> Keys() const = 0;                  // in order
    virtual void BindItem(Binder& binder, const std::string& key) = 0;  // adds a missing item
};

// An optional value.
class OptionalAccess {
public:
    virtual ~OptionalAccess() = default;
    virtual bool HasValue() const = 0;
    virtual void SetHasValue(bool hasValue) = 0;  // a new value is default-constructed
    virtual void BindValue(Binder& binder) = 0;
};

// Arguments and results of methods called by name are passed as text. Invalid ones throw std::invalid_argument.
using MethodCall = std::function<std::string(const std::vector<std::string>& arguments)>;

class Binder {
public:
    virtual ~Binder() = default;

    template <class T>
    void Field(const char* name, T& value, FieldOptions options = {}) {
        if (!BeginField(name, options)) return;
        Item(value);
        EndField();
    }

    template <class Owner, class Class, class Result, class... Args>
    void Method(const char* name, Owner* owner, Result (Class::*method)(Args...));
    template <class Owner, class Class, class Result, class... Args>
    void Method(const char* name, const Owner* owner, Result (Class::*method)(Args...) const);

    // Visits one value of any type, including items of lists.
    template <class T>
    void Item(T& value);

protected:
    // Returns false to skip the field, for instance when the source doesn't contain it.
    virtual bool BeginField(const char* name, const FieldOptions& options) = 0;
    virtual void EndField() {}
    virtual bool WantsMethods() const { return false; }
    virtual void AddMethod(const char*, MethodCall, int /*arguments*/) {}

    virtual void Value(bool& value) = 0;
    virtual void Value(int& value) = 0;
    virtual void Value(int64_t& value) = 0;
    virtual void Value(float& value) = 0;
    virtual void Value(double& value) = 0;
    virtual void Value(std::string& value) = 0;
    virtual void Value(Vec2& value) = 0;
    virtual void Value(Vec3& value) = 0;
    virtual void Value(Vec4& value) = 0;
    virtual void Value(Quat& value) = 0;
    virtual void Value(Colour& value) = 0;
    virtual void Value(Curve& value) = 0;
    virtual void Value(Gradient& value) = 0;
    virtual void Value(std::vector<uint8_t>& bytes) = 0;
    virtual void Enumeration(int& value, std::span<const std::string_view> /*names*/) { Value(value); }
    virtual void Reference(ReferenceAccess& access) = 0;
    virtual void List(SequenceAccess& access) = 0;
    virtual void Dictionary(DictionaryAccess& access) = 0;
    virtual void Optional(OptionalAccess& access) = 0;
    // Returns false to leave the record unchanged (the source contains null).
    virtual bool BeginRecord() { return true; }
    virtual void EndRecord() {}
};

#include "engine/data/BinderItems.h"  // passes each type of value to the binder
