/*
 * Loads groups of scenes and calls one function when the whole group has been dealt with.
 * LoadScenesImmediateAtStart() loads them at once, while LoadScenesAdditive() stores the names and
 * loads another scene first, after which LoadPendingScenes() must be called to start them. Both
 * ways end in OnLoaded(), which removes each name from l_pendingScenes. A request made while
 * another is pending adds to the same list and replaces its callback.
 */
#include "game/model/shell/SceneLoader.h"

#include "engine/data/Binder.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Scenes.h"
#include "game/model/shell/Callback.h"
#include "game/model/shell/DebugLog.h"

REGISTER_COMPONENT(SceneLoader);

namespace {

std::any Find(const std::map<std::string, std::any>& params, const std::string& key) {
    const auto found = params.find(key);
    return found == params.end() ? std::any() : found->second;
}

}  // namespace

void SceneLoader::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(b_loadNothing);
    FIELD(l_pendingScenes);
}

void SceneLoader::LoadScenesImmediateAtStart(std::function<void()> finish, const std::vector<std::string>& scenes) {
    AddPending(std::move(finish), scenes);
    // Listening starts before the first load, so that no report is missed.
    StartListening();
    for (const std::string& name : l_pendingScenes) Scenes::Load(name, LoadMode::Added);
}

void SceneLoader::LoadScenesAdditive(std::function<void()> finish, const std::vector<std::string>& scenes) {
    AddPending(std::move(finish), scenes);
    Timelines::CompleteAllAndClear();
    // Done before loading, so that the new scene finds the parameters meant for it as the current
    // ones.
    SwapSceneParams();
    Scenes::Load(loading);
}

void SceneLoader::LoadPendingScenes() {
    if (b_loadNothing) return;
    StartListening();
    for (const std::string& name : l_pendingScenes) Scenes::Load(name, LoadMode::Added);
}

void SceneLoader::AddPending(std::function<void()> finish, const std::vector<std::string>& scenes) {
    l_pendingScenes.insert(l_pendingScenes.end(), scenes.begin(), scenes.end());
    a_finish = std::move(finish);
}

void SceneLoader::StartListening() {
    // Removing the handlers first keeps a single registration when listening is started twice.
    StopListening();
    Scenes::OnLoaded.Add(this, &SceneLoader::OnLoaded);
    Scenes::OnFailed.Add(this, &SceneLoader::OnFailed);
}

void SceneLoader::StopListening() {
    Scenes::OnLoaded.Remove(this, &SceneLoader::OnLoaded);
    Scenes::OnFailed.Remove(this, &SceneLoader::OnFailed);
}

void SceneLoader::OnLoaded(std::string name, LoadMode /*mode*/) {
    const auto found = std::ranges::find(l_pendingScenes, name);
    // Scenes that weren't requested here also report to this handler and are ignored.
    if (found == l_pendingScenes.end()) return;
    // Removes one match only, so a name that was requested twice must also be reported twice.
    l_pendingScenes.erase(found);
    if (!l_pendingScenes.empty()) return;

    // Must come before the callback: if that starts the next group, stopping afterwards would
    // remove the new registration.
    StopListening();
    Tarvik::Utils::Callback(std::function(a_finish));  // copied: the callback may request the next scenes
}

void SceneLoader::OnFailed(std::string name) {
    // Without this, a failed scene would stay in the list and the callback would never run.
    OnLoaded(std::move(name), LoadMode::Added);  // counts as loaded; the error was already logged
}

std::any SceneLoader::GetNextSceneParam(const std::string& key) const { return Find(m_d_inputSceneParams, key); }

std::any SceneLoader::GetCurrentSceneParam(const std::string& key) const {
    // A missing key is only logged. The caller then gets an empty std::any, and casting that to a
    // value throws.
    if (!HasCurrentSceneParam(key)) DebugLog::LogError("No scene param: {}", key);
    return Find(m_d_outputSceneParams, key);
}

// The parameters for the next scene become the current ones, the previous current ones are
// dropped, and the input starts empty again.
void SceneLoader::SwapSceneParams() { m_d_outputSceneParams = std::exchange(m_d_inputSceneParams, {}); }
