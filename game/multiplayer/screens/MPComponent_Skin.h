/*
 * Publishes itself as Instance when it is created, so that other screens can reach it; Init
 * accepts its arguments without using them.
 */
#pragma once

#include "game/multiplayer/screens/MPType.h"
#include "game/ui/framework/GenericMenuViewComponent.h"

// Chooses what the character wears.
class MPComponent_Skin : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Skin> Instance;

    void Init(MPType /*type*/, const std::string& /*cID*/, const std::string& /*sID*/) {}

    void OnCreate() override {
        GenericMenuViewComponent::OnCreate();
        Instance = this;
    }
};
