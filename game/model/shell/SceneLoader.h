#pragma once

#include "engine/scene/Component.h"

#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

enum class LoadMode;

// Loads groups of scenes in addition to the persistent ones, and calls back when all are loaded. Theme changes go
// through the scene "loading", which frees the old theme's memory first.
//
//   SceneLoader::Instance->LoadScenesAdditive([this] { Begin(); }, {"game_RU"});
//
// A scene that can't be loaded counts as loaded, so that the callback always runs: callers must check whether their
// scene exists.
class SceneLoader : public Component {
public:
    static inline Ref<SceneLoader> Instance;
    static constexpr const char* loading = "loading";

    void LoadScenesImmediateAtStart(std::function<void()> finish, const std::vector<std::string>& scenes);
    // Finishes all running animations and activates the parameters set for the next scenes.
    void LoadScenesAdditive(std::function<void()> finish, const std::vector<std::string>& scenes);
    void LoadPendingScenes();  // called by the scene "loading"

    // --- parameters passed from one group of scenes to the next. Missing ones are empty
    void SetNextSceneParam(const std::string& key, std::any value) { m_d_inputSceneParams[key] = std::move(value); }
    std::any GetNextSceneParam(const std::string& key) const;
    std::any GetCurrentSceneParam(const std::string& key) const;
    bool HasCurrentSceneParam(const std::string& key) const { return m_d_outputSceneParams.contains(key); }
    void RemoveCurrentSceneParam(const std::string& key) { m_d_outputSceneParams.erase(key); }
    void SwapSceneParams();

    void OnCreate() override { Instance = this; }
    void OnDestroy() override { StopListening(); }
    void Bind(Binder& binder) override;

private:
    using Params = std::map<std::string, std::any>;

    void AddPending(std::function<void()> finish, const std::vector<std::string>& scenes);
    void StartListening();
    void StopListening();
    void OnLoaded(std::string name, LoadMode mode);
    void OnFailed(std::string name);

    std::vector<std::string> l_pendingScenes;
    std::function<void()> a_finish;
    Params m_d_inputSceneParams, m_d_outputSceneParams;  // for the next and for the current scenes
    bool b_loadNothing = false;                          // for developers: stays in the loading scene
};
