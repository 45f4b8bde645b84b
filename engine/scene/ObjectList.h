#pragma once

#include <memory>
#include <vector>

class SceneObject;

// An ordered list of objects that can be changed during iteration: loops see the list as it was when they started.
// Copies only if it is modified meanwhile.
class ObjectList {
public:
    using Items = std::vector<SceneObject*>;

    Items::const_iterator begin() const { return Get().begin(); }
    Items::const_iterator end() const { return Get().end(); }
    size_t size() const { return Get().size(); }
    bool empty() const { return Get().empty(); }
    SceneObject* operator[](size_t index) const { return Get()[index]; }
    SceneObject* front() const { return Get().front(); }
    SceneObject* back() const { return Get().back(); }
    operator Items() const { return Get(); }

private:
    friend class SceneObject;
    friend class Scenes;

    static const Items& None() {
        static const Items none;
        return none;
    }
    const Items& Get() const { return m_items ? *m_items : None(); }
    // Access for modification. Copies the list first if a loop is using it.
    Items& Edit() {
        if (!m_items) {
            m_items = std::make_shared<Items>();
        } else if (m_items.use_count() > 1) {
            m_items = std::make_shared<Items>(*m_items);
        }
        return *m_items;
    }

    std::shared_ptr<Items> m_items;
};
