#pragma once

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

// Component with a single instance for the whole run, found in the open scenes or created on first use. After its
// destruction, Instance() returns null: only cleanup code still calls it then.
//   class NativeWebViewHandler : public Singleton<NativeWebViewHandler> {};
template <class T>
class Singleton : public Component {
public:
    static T* Instance() {
        if (applicationIsQuitting) {
            Log::Warning(
                "[Singleton] Instance '{}' already destroyed on application quit. Won't create again - "
                "returning null.",
                Name());
            return nullptr;
        }
        if (!_instance) FindOrMake();
        return _instance;
    }

    void OnDestroy() override { applicationIsQuitting = true; }

private:
    static const char* Name() { return ComponentClasses::Find(typeid(T))->s_name; }

    static void FindOrMake() {
        const std::vector<T*> all = Scenes::FindAll<T>();
        if (all.empty()) return Make();
        _instance = all.front();
        if (all.size() > 1) {
            Log::Error(
                "[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
                "Reopenning the scene might fix it.");
            return;
        }
        Log::Info("[Singleton] Using instance already created: {}", all.front()->Object().Name());
    }

    static void Make() {
        SceneObject& object = SceneObject::Make(fmt::format("~{}", Name()));
        _instance = &object.Add<T>();
        Scenes::MakePersistent(object);
        Log::Info("[Singleton] An instance of {} is needed in the scene, so '{}' was created; it stays.", Name(),
                  object.Name());
    }

    static inline Ref<T> _instance;
    static inline bool applicationIsQuitting = false;
};
