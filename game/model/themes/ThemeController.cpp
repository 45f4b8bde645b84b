#include "game/model/themes/ThemeController.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/DebugLog.h"
#include "game/model/shell/SceneLoader.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/RulesSession.h"
#include "game/rules/tuning/GameTuning.h"

REGISTER_COMPONENT(ThemeController);

namespace {

constexpr const char* DEFAULT_THEME = "US";
constexpr const char* MATCH_SCENE = "game_US_MP";

bool IsKnown(const std::string& theme) {
    return std::ranges::find(GameTuning::themes, theme) != std::end(GameTuning::themes);
}

void LogTime(const char* what) {
    DebugLog::Log("theme {}: {} at {:.2f} s", RulesSession::sceneTheme, what, Clock::RealTime());
}

void Switch(const Ref<SceneObject>& root, bool on) {
    if (root && root->IsActiveSelf() != on) root->SetActive(on);
}

}  // namespace

void ThemeController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_ss);
    FIELD(s_theme);
    FIELD(s_themeLevelMode);
    binder.Method("ConfirmSwitchMap", this, &ThemeController::d_ConfirmSwitchMap);
    binder.Method("ChangeThemeAfter", this, &ThemeController::ChangeThemeAfter);
    binder.Method("ChangeThemeAfterWithLevelMode", this, &ThemeController::ChangeThemeAfterWithLevelMode);
}

// --- current theme

const std::string& ThemeController::GetTheme() {
    const std::string* own = a_themeOfMatch ? a_themeOfMatch() : nullptr;
    return own ? *own : RulesSession::sceneTheme;
}

bool ThemeController::CompareWorlTheme() { return RulesSession::sceneTheme != s_theme; }

bool ThemeController::IsUnlockAllTheme() {
    const PlayerData& data = PlayerData::Instance();
    return data.b_allTheme ||
           std::ranges::all_of(GameTuning::themes, [&](const char* theme) { return data.IsThemeUnlocked(theme); });
}

// --- startup

void ThemeController::OnCreate() {
    Instance = this;
    b_pendingBothScene = b_pendingSPScene = b_pendingMPScene = true;
    b_mp = b_hasMP = false;
    Scenes::OnLoaded.Add(this, &ThemeController::_OnSceneLoaded);
    ParseUpgrades();
    StartRoutine(StartChangeTheme(), "StartChangeTheme");
}

void ThemeController::OnDestroy() { OnFinishChangedThemePure = nullptr; }

Routine ThemeController::StartChangeTheme() {
    co_await NextFrame{};
    std::string& saved = PlayerData::Instance().s_theme;
    if (!IsKnown(saved)) saved = DEFAULT_THEME;
    s_theme = saved;
    ChangeThemeFromStart(s_theme);
}

void ThemeController::ChangeThemeFromStart(const std::string& theme) {
    if (!Ensure(SceneLoader::Instance, "themes: no SceneLoader, so no theme can be loaded")) return;
    const auto finish = [this] {
        StopAllRoutines();
        if (!b_pendingSPScene) {
            ShowRoot(false);
            if (go_ss) go_ss->SetActive(false);
            OnFinishChangingTheme();
            return LogTime("loaded");
        }
        b_pendingSPScene = false;
        if (RulesSession::sceneTheme == DEFAULT_THEME) return;  // already the default theme: give up
        s_theme = DEFAULT_THEME;
        ChangeThemeFromStart(DEFAULT_THEME);
    };
    LogTime("begins to load");
    SceneLoader::Instance->LoadScenesImmediateAtStart(finish, PendingScenes(theme));
}

std::vector<std::string> ThemeController::PendingScenes(const std::string& theme) const {
    RulesSession::sceneTheme = theme;
    b_pendingBothScene = b_pendingMPScene = false;
    b_pendingSPScene = true;
    return {"game_" + theme};
}

// --- theme changes

void ThemeController::ConfirmSwitchMap(const std::string& theme, bool switchMapPure) {
    if (!Instance) {
        s_theme = theme;
        return;
    }
    OnConfirm(theme);
    AudioSet::playSFX("change_theme");
    Instance->ChangeThemeAfter(theme, true, switchMapPure);
}

void ThemeController::d_ConfirmSwitchMap(std::string theme, bool switchMapPure) {
    if (Ensure(IsKnown(theme), "themes: unknown theme '{}'", theme)) ConfirmSwitchMap(theme, switchMapPure);
}

void ThemeController::ChangeThemeAfter(const std::string& theme, bool autoStart, bool switchMapPure) {
    StopAllRoutines();
    StartRoutine(Change({.theme = theme, .autoStart = autoStart, .pure = switchMapPure}), "Change");
}

void ThemeController::ChangeThemeAfterWithLevelMode(const std::string& theme, bool autoStart) {
    StopAllRoutines();
    StartRoutine(Change({.theme = theme, .autoStart = autoStart, .levelMode = true}), "Change");
}

Routine ThemeController::Change(ThemeChange change) {
    co_await Seconds{1};
    s_previousTheme = RulesSession::sceneTheme;
    (change.levelMode ? s_themeLevelMode : s_theme) = change.theme;
    OnLeaveScene(change);
    b_hasMP = false;  // unloaded with the old scenes
    const std::vector<std::string> scenes = PendingScenes(change.theme);
    LogTime("begins to load");
    SceneLoader::Instance->LoadScenesAdditive([this, change] { OnScenesLoaded(change); }, scenes);
}

void ThemeController::OnScenesLoaded(ThemeChange change) {
    StopAllRoutines();
    if (b_pendingSPScene) return RevertChange(std::move(change));
    StartRoutine(FinishChange(std::move(change)), "FinishChange");
}

// Called after a scene failed to load (the error was already logged). Loads the previous theme, or the default theme if
// that fails too. The saved theme isn't changed.
void ThemeController::RevertChange(ThemeChange change) {
    b_pendingSPScene = false;
    if (change.theme == DEFAULT_THEME && s_previousTheme == DEFAULT_THEME)
        return;  // already the default theme: give up
    const std::string next = change.hasFailed || change.theme == s_previousTheme ? DEFAULT_THEME : s_previousTheme;
    if (!change.levelMode) s_theme = next;
    s_themeLevelMode.clear();
    change.theme = next;
    change.hasFailed = true;
    const std::vector<std::string> scenes = PendingScenes(next);
    SceneLoader::Instance->LoadScenesImmediateAtStart([this, change] { OnScenesLoaded(change); }, scenes);
}

Routine ThemeController::FinishChange(ThemeChange change) {
    ShowRoot(false);
    Scenes::Unload(SceneLoader::loading);
    const bool isChoice = !change.pure && !change.levelMode && !change.hasFailed;
    if (isChoice) {
        PlayerData::Instance().s_theme = s_theme;
        PlayerData::Save();
    }
    co_await NextFrame{};
    OnResetSession(change);
    OnFinishChangingTheme();
    LogTime("loaded");
    if (std::exchange(EndThemeTrial, false)) change.autoStart = false;
    OnEnterScene(change);
    const std::function<void()> next = std::exchange(OnFinishChangedThemePure, nullptr);
    if (change.pure && next) next();
}

// --- match scene

void ThemeController::AddMPScene(float seconds) {
    StopAllRoutines();
    StartRoutine(LoadMPScene(seconds), "LoadMPScene");
}

Routine ThemeController::LoadMPScene(float seconds) {
    co_await Seconds{seconds};
    b_pendingMPScene = true;
    OnLeaveScene({.theme = RulesSession::sceneTheme, .pure = true});
    co_await Scenes::Load(MATCH_SCENE, LoadMode::Added);
    if (std::exchange(b_pendingMPScene, false)) {  // failed to load: single play continues
        OnMatchSceneLoaded(false);
        co_return;
    }
    ShowRoot(true);
    co_await NextFrame{};
    co_await NextFrame{};
    OnMatchSceneLoaded(true);
}

bool ThemeController::SwitchThemeByMode(bool mp) {
    if (mp == b_mp) return false;
    b_mp = mp;
    if (Instance) Instance->SwitchRoot(mp);
    return true;
}

void ThemeController::SwitchRoot(bool mp) {
    StopAllRoutines();
    if (!trans_SP && !trans_MP) return;
    DebugLog::Log("Switch to {}", mp ? "MP" : "SP");
    OnLeaveScene({.theme = RulesSession::sceneTheme, .pure = true});
    ShowRoot(mp);
    OnSwitchedRoot();
}

void ThemeController::ShowRoot(bool mp) const {
    Switch(mp ? trans_SP : trans_MP, false);
    Switch(mp ? trans_MP : trans_SP, true);
}

// --- loaded scenes

void ThemeController::_OnSceneLoaded(std::string name, LoadMode /*mode*/) {
    if (!name.starts_with("game_")) return;
    const bool isMatch = !b_pendingSPScene && b_pendingMPScene;
    if (b_pendingSPScene || isMatch) {
        Scene& scene = *Scenes::Find(name);
        const ObjectList roots = scene.Roots();
        Scenes::SetCurrent(scene);
        SceneObject& root = SceneObject::Make(isMatch ? "MP" : "SP");
        for (SceneObject* object : roots) object->SetParent(&root);
        (isMatch ? trans_MP : trans_SP) = &root;
        (isMatch ? b_pendingMPScene : b_pendingSPScene) = false;
        b_hasMP = b_hasMP || isMatch;
        root.SetActive(false);
    }
    OnSceneArrived();
}
