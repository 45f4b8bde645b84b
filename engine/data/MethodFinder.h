#pragma once

#include "engine/data/BinderCopy.h"

#include <string_view>

// Finds a method by name in the field list of an object:
//   MethodFinder finder("Open");
//   component.Bind(finder);
//   if (finder.m_call) finder.m_call(arguments);
class MethodFinder : public FieldTape {
public:
    explicit MethodFinder(std::string_view name) : s_name(name) {}

    MethodCall m_call;  // empty: no such method
    int i_parameterCount = 0;

protected:
    bool BeginField(const char*, const FieldOptions&) override { return false; }
    bool WantsMethods() const override { return true; }
    void AddMethod(const char* name, MethodCall call, int parameters) override {
        if (s_name != name) return;
        m_call = std::move(call);
        i_parameterCount = parameters;
    }

private:
    std::string_view s_name;
};
