#pragma once

#include "engine/scene/Component.h"

#include <string>

// Keeps its object, together with all parents and their children, when another scene is loaded.
class DontDestoryObj : public Component {
public:
    void OnCreate() override;
};

// Logs the startup time: on creation, in the first frame and in the first update.
class EmptySceneLog : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    bool b_started = false;
};

// Markers for scene authors. They have no effect at runtime.
class UnifiedMethodCaller : public Component {
public:
    std::string m_name;  // of a method
    void Bind(Binder& binder) override;
};
class JsonUtilityExtensions : public Component {};
