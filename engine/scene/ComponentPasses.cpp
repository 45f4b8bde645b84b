#include "engine/scene/ComponentPasses.h"

#include "engine/scene/Guard.h"
#include "engine/scene/RoutineRunner.h"
#include "engine/scene/Scene.h"

#include <algorithm>

// The components affected by a change. The lists are reused, so that activating objects during play doesn't allocate.
class ComponentPasses::Batch {
public:
    Batch() {
        if (Spare().empty()) return;
        l_items.swap(Spare().back());
        Spare().pop_back();
    }
    ~Batch() {
        l_items.clear();
        Spare().push_back(std::move(l_items));
    }
    Batch(const Batch&) = delete;
    Batch& operator=(const Batch&) = delete;

    void Add(Component& component) { l_items.push_back({KeyOf(component), Ref<Component>(&component)}); }
    void Sort() {
        std::sort(l_items.begin(), l_items.end(), [](const Item& a, const Item& b) { return a.i_key < b.i_key; });
    }
    // Skips components that were destroyed meanwhile.
    template <class Call>
    void ForEach(Call call) {
        for (const Item& item : l_items) {
            if (Component* component = item.m_component.Get()) call(*component);
        }
    }

private:
    struct Item {
        int64_t i_key;
        Ref<Component> m_component;
    };
    static std::vector<std::vector<Item>>& Spare() {
        static auto* spare = new std::vector<std::vector<Item>>;
        return *spare;
    }
    std::vector<Item> l_items;
};

// Components in execution order. They can be added and removed during a pass; new ones run in the next pass.
class ComponentPasses::Pass {
public:
    void Join(Component& component);
    void Leave(Component& component);
    template <class Hook>
    void Run(const char* name, Hook hook);

private:
    struct Entry {
        int64_t i_key;
        Component* m_component;  // null: removed during the pass
    };
    void MergeJoined();

    std::vector<Entry> l_entries, l_joined;
    bool b_hasGaps = false;
};

ComponentPasses::Pass ComponentPasses::m_framePass, ComponentPasses::m_lateFramePass;

namespace {
std::vector<Ref<Component>> l_newcomers;  // waiting for OnFirstFrame
}

int64_t ComponentPasses::KeyOf(const Component& component) {
    return component.m_class->i_order * (int64_t{1} << 32) + component.i_creationNumber;
}

// --- activation

void ComponentPasses::WakeRoots(const ObjectList& roots) {
    Batch woken, sleeping;
    for (SceneObject* root : roots) {
        root->b_isAsleep = false;
        PropagateActivity(*root, true, woken, sleeping);
    }
    Wake(woken);
}

void ComponentPasses::RefreshActivity(SceneObject& object) {
    Batch woken, sleeping;
    const SceneObject* parent = object.Parent();
    PropagateActivity(object, !parent || parent->IsActiveInHierarchy(), woken, sleeping);
    Sleep(sleeping);
    Wake(woken);
}

void ComponentPasses::PropagateActivity(SceneObject& object, bool parentActive, Batch& woken, Batch& sleeping) {
    const bool active = parentActive && object.b_isActive && !object.b_isAsleep && !object.b_isEnding;
    if (object.b_isActiveInHierarchy == active) return;  // nothing below changes either
    object.b_isActiveInHierarchy = active;
    for (const auto& component : object.l_components) (active ? woken : sleeping).Add(*component);
    for (SceneObject* child : object.Children()) PropagateActivity(*child, active, woken, sleeping);
}

void ComponentPasses::Wake(Batch& batch) {
    batch.Sort();
    batch.ForEach([](Component& component) { Create(component); });
    batch.ForEach([](Component& component) { Enable(component); });
}

void ComponentPasses::Sleep(Batch& batch) {
    batch.Sort();
    batch.ForEach([](Component& component) {
        RoutineRunner::StopAll(component);
        Disable(component);
    });
}

void ComponentPasses::Refresh(Component& component) {
    Create(component);
    if (component.IsActiveAndEnabled()) {
        Enable(component);
    } else {
        Disable(component);
    }
}

// Skips objects that an earlier hook has deactivated again.
void ComponentPasses::Create(Component& component) {
    if (component.b_isCreated || !component.Object().IsActiveInHierarchy()) return;
    component.b_isCreated = true;
    RunGuarded(component, "OnCreate", [&] { component.OnCreate(); });
}

void ComponentPasses::Enable(Component& component) {
    if (component.b_isRunning || !component.b_isCreated || !component.IsActiveAndEnabled()) return;
    if (component.b_isDestroyed) return;
    component.b_isRunning = true;
    JoinPasses(component);  // before the hook, which may disable the component again
    component.StartListening();
    RunGuarded(component, "OnEnable", [&] { component.OnEnable(); });
}

void ComponentPasses::Disable(Component& component) {
    if (!component.b_isRunning) return;
    component.b_isRunning = false;
    if (component.m_class->b_overridesOnFrame) m_framePass.Leave(component);
    if (component.m_class->b_overridesOnLateFrame) m_lateFramePass.Leave(component);
    component.StopListening();
    RunGuarded(component, "OnDisable", [&] { component.OnDisable(); });
}

void ComponentPasses::JoinPasses(Component& component) {
    const ComponentClass& entry = *component.m_class;
    if (!entry.b_overridesOnFirstFrame && !entry.b_overridesOnFrame && !entry.b_overridesOnLateFrame) return;
    if (!component.b_hadFirstFrame) {
        l_newcomers.push_back(&component);
        return;
    }
    if (entry.b_overridesOnFrame) m_framePass.Join(component);
    if (entry.b_overridesOnLateFrame) m_lateFramePass.Join(component);
}

// --- destruction

void ComponentPasses::EndTree(SceneObject& object) {
    Batch all, woken, sleeping;
    PropagateActivity(object, false, woken, sleeping);
    Sleep(sleeping);
    CollectTree(object, all);
    all.Sort();
    all.ForEach([&object](Component& component) {
        // A hook may have moved a part of the tree elsewhere, as pools do.
        if (component.Object().IsInTreeOf(object)) End(component);
    });
}

void ComponentPasses::End(Component& component) {
    component.b_isDestroyed = true;
    RoutineRunner::StopAll(component);
    Disable(component);
    if (!component.b_isCreated) return;
    component.b_isCreated = false;
    RunGuarded(component, "OnDestroy", [&] { component.OnDestroy(); });
}

void ComponentPasses::CollectTree(SceneObject& object, Batch& batch) {
    for (const auto& component : object.l_components) batch.Add(*component);
    for (SceneObject* child : object.Children()) CollectTree(*child, batch);
}

// --- per-frame passes

void ComponentPasses::RunFirstFrames() {
    if (l_newcomers.empty()) return;
    Batch batch;
    for (const Ref<Component>& newcomer : l_newcomers) {
        if (Component* component = newcomer.Get()) batch.Add(*component);
    }
    l_newcomers.clear();  // later additions wait for the next frame
    batch.Sort();
    batch.ForEach([](Component& component) {
        if (component.b_hadFirstFrame || !component.b_isRunning || IsDying(component)) return;
        component.b_hadFirstFrame = true;
        JoinPasses(component);
        RunGuarded(component, "OnFirstFrame", [&] { component.OnFirstFrame(); });
    });
}

// True if the component or an object above it was destroyed, for example a second instance of a controller that
// destroyed itself in OnCreate.
bool ComponentPasses::IsDying(const Component& component) {
    if (component.IsDestroyed()) return true;
    for (const SceneObject* object = &component.Object(); object; object = object->Parent()) {
        if (object->IsDestroyed()) return true;
    }
    return false;
}

void ComponentPasses::RunFrames() {
    m_framePass.Run("OnFrame", [](Component& component) { component.OnFrame(); });
}

void ComponentPasses::RunLateFrames() {
    m_lateFramePass.Run("OnLateFrame", [](Component& component) { component.OnLateFrame(); });
}

template <class Hook>
void ComponentPasses::Pass::Run(const char* name, Hook hook) {
    MergeJoined();
    for (const Entry& entry : l_entries) {
        Component* component = entry.m_component;
        if (component) RunGuarded(*component, name, [&] { hook(*component); });
    }
}

void ComponentPasses::Pass::Join(Component& component) { l_joined.push_back({KeyOf(component), &component}); }

void ComponentPasses::Pass::Leave(Component& component) {
    std::erase_if(l_joined, [&](const Entry& entry) { return entry.m_component == &component; });
    const int64_t key = KeyOf(component);
    auto entry = std::lower_bound(l_entries.begin(), l_entries.end(), key,
                                  [](const Entry& a, int64_t b) { return a.i_key < b; });
    if (entry == l_entries.end() || entry->m_component != &component) return;
    entry->m_component = nullptr;
    b_hasGaps = true;
}

void ComponentPasses::Pass::MergeJoined() {
    if (b_hasGaps) std::erase_if(l_entries, [](const Entry& entry) { return !entry.m_component; });
    b_hasGaps = false;
    if (l_joined.empty()) return;

    const auto isEarlier = [](const Entry& a, const Entry& b) { return a.i_key < b.i_key; };
    std::sort(l_joined.begin(), l_joined.end(), isEarlier);
    // Merges backwards in place, because std::inplace_merge allocates.
    size_t from = l_entries.size();
    size_t to = from + l_joined.size();
    l_entries.resize(to);
    while (!l_joined.empty()) {
        if (from > 0 && isEarlier(l_joined.back(), l_entries[from - 1])) {
            l_entries[--to] = l_entries[--from];
        } else {
            l_entries[--to] = l_joined.back();
            l_joined.pop_back();
        }
    }
}

// --- pause, focus, quit

std::vector<Ref<Component>> ComponentPasses::AllActive() {
    Batch batch;
    for (const auto& scene : Scene::All()) {
        for (SceneObject* root : scene->Roots()) CollectActive(*root, batch);
    }
    batch.Sort();
    std::vector<Ref<Component>> all;
    batch.ForEach([&all](Component& component) { all.push_back(&component); });
    return all;
}

void ComponentPasses::CollectActive(SceneObject& object, Batch& batch) {
    if (!object.IsActiveInHierarchy()) return;
    for (const auto& component : object.l_components) {
        if (component->b_isCreated) batch.Add(*component);
    }
    for (SceneObject* child : object.Children()) CollectActive(*child, batch);
}
