#pragma once

#include "game/ui/framework/GenericMenuViewComponent.h"

// Chooses the character for the next match.
class MPComponent_Char : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Char> Instance;

    void Init(const std::string& /*cID*/) {}  // before its view is opened: the one to begin with

    void OnCreate() override {
        GenericMenuViewComponent::OnCreate();
        Instance = this;
    }
};
