#pragma once

#include "engine/scene/Component.h"

#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

enum class LoadMode;

// Loads groups of scenes on top of what stays, and tells when all are in. A theme switch goes through the
// scene "loading", which frees the old theme's memory first.
//
//   SceneLoader::Instance->LoadScenesAdditive([this] { Begin(); }, {"game_RU"});
//
// A scene that can't be loaded counts as arrived, so nobody waits for ever: whoever asked looks whether
// its scene is there.
class SceneLoader : public Component {
public:
    static inline Ref<SceneLoader> Instance;
    static constexpr const char* loading = "loading";

    void LoadScenesImmediateAtStart(std::function<void()> finish, const std::vector<std::string>& scenes);
    // Everything that moves is brought to its end; the parameters set for the next scenes come into force.
    void LoadScenesAdditive(std::function<void()> finish, const std::vector<std::string>& scenes);
    void LoadPendingScenes();  // called by the scene "loading"

    // --- what one group of scenes hands to the next. Missing ones have no value.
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

    void Expect(std::function<void()> finish, const std::vector<std::string>& scenes);
    void StartListening();
    void StopListening();
    void OnLoaded(std::string name, LoadMode mode);
    void OnFailed(std::string name);

    std::vector<std::string> l_pendingScenes;
    std::function<void()> a_finish;
    Params m_d_inputSceneParams, m_d_outputSceneParams;  // for the next scenes; of the current ones
    bool b_loadNothing = false;                          // for developers: stay on the loading scene
};
