#pragma once

#include "engine/scene/Component.h"

#include <string>

// Its object, from the root down, stays when another scene takes the place of this one.
class DontDestoryObj : public Component {
public:
    void OnCreate() override;
};

// Tells how long the start took: created, first frame, first update.
class EmptySceneLog : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    bool b_started = false;
};

// Marks on objects, for those who build scenes. They change nothing while the game runs.
class UnifiedMethodCaller : public Component {
public:
    std::string m_name;  // of a method
    void Bind(Binder& binder) override;
};
class JsonUtilityExtensions : public Component {};
