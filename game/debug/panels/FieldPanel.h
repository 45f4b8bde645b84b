#pragma once

#include "engine/base/Event.h"
#include "engine/data/Binder.h"

class Component;
class SceneObject;

// Draws an editor for every bound field by type. Works for all classes without further code.
class FieldPanel : public Binder {
public:
    // All fields of an object or component, with its methods as buttons.
    static void Draw(SceneObject& object);
    static void Draw(Component& component);

    // Includes fields that are hidden by default.
    static inline bool b_showsAllFields = false;

    // Raised when a reference is selected, here or in the picture.
    static inline Event<SceneObject*> OnReferenceChosen;

protected:
    bool BeginField(const char* name, const FieldOptions& options) override;
    void EndField() override;
    bool WantsMethods() const override { return true; }
    void AddMethod(const char* name, MethodCall call, int parameters) override;

    void Value(bool& value) override;
    void Value(int& value) override;
    void Value(int64_t& value) override;
    void Value(float& value) override;
    void Value(double& value) override;
    void Value(std::string& value) override;
    void Value(Vec2& value) override;
    void Value(Vec3& value) override;
    void Value(Vec4& value) override;
    void Value(Quat& value) override;
    void Value(Colour& value) override;
    void Value(Curve& value) override;
    void Value(Gradient& value) override;
    void Value(std::vector<uint8_t>& bytes) override;
    void Enumeration(int& value, std::span<const std::string_view> names) override;
    void Reference(ReferenceAccess& access) override;
    void List(SequenceAccess& access) override;
    void Dictionary(DictionaryAccess& access) override;
    void Optional(OptionalAccess& access) override;
    bool BeginRecord() override;
    void EndRecord() override;

private:
    struct Button {
        std::string s_name;
        MethodCall m_call;
        int i_parameters;
    };

    void DrawLabel();
    void DrawNote(const std::string& text);
    template <class Bind>
    void Item(const std::string& name, Bind bind);
    void DrawMethods(Component& component);

    std::vector<std::string> l_names;  // names of the current field and its parents
    std::vector<bool> l_readOnly;
    std::vector<Button> l_methods;
    bool b_hasChanged = false;
};
