/*
 * Owns the loaded scenes in one list and remembers which of them takes new root objects. Begin
 * adds a scene and Forget destroys it; Current and Persistent create theirs on first need.
 */
#include "engine/scene/Scene.h"

namespace {

// Never freed, because objects may be read during static destruction.
struct Loaded {
    std::vector<std::unique_ptr<Scene>> l_scenes;
    Ref<Scene> m_current;
};
Loaded& Get() {
    static auto* loaded = new Loaded;
    return *loaded;
}

}  // namespace

const std::vector<std::unique_ptr<Scene>>& Scene::All() { return Get().l_scenes; }

Scene& Scene::Current() {
    Loaded& loaded = Get();
    if (!loaded.m_current) {
        for (const auto& scene : loaded.l_scenes) {
            // Without a break, the last suitable scene in the list wins. The kept scene is never
            // chosen as a substitute.
            if (!scene->b_isKept) loaded.m_current = scene.get();
        }
    }
    // Nothing suitable is loaded: a nameless scene makes sure that the caller gets a valid
    // reference.
    if (!loaded.m_current) loaded.m_current = &Begin("");
    return *loaded.m_current;
}

Scene* Scene::ExchangeCurrent(Scene* scene) { return std::exchange(Get().m_current, scene).Get(); }

Scene& Scene::Begin(std::string name) {
    Scene& scene = *Get().l_scenes.emplace_back(std::make_unique<Scene>());
    scene.s_name = std::move(name);
    return scene;
}

void Scene::Forget(const Scene& scene) {
    std::erase_if(Get().l_scenes, [&scene](const auto& one) { return one.get() == &scene; });
}

Scene& Scene::Persistent() {
    for (const auto& scene : All()) {
        if (scene->b_isKept) return *scene;
    }
    Scene& kept = Begin("Kept");
    kept.b_isKept = true;
    return kept;
}
