/*
 * Hands out tile views and takes them back, copying the template only if no view is free. Views
 * stay in the list while they are in use, and b_inUse alone tells them apart, so Clear and
 * ReturnAllToPool reach them too. Return notes the time by which Get later chooses.
 */
#include "game/board/TileViewPool.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/ui/WidgetUtils.h"

namespace {

void PutAway(TileView& view) {
    view.Object().SetActive(false);
    if (view.anim) view.anim->StopAll();
}

}  // namespace

void TileViewPool::Bind(Binder& binder) {
    FIELD(parent);
    binder.Field("template", m_template);
}

TileView& TileViewPool::Add() {
    // Callers must have checked m_template and parent, and the template needs a TileView
    // component.
    SceneObject& copy = m_template->Object().Copy(parent, false, false);
    TileView& view = *copy.Get<TileView>();
    items.push_back(&view);
    return view;
}

void TileViewPool::Clear() {
    for (const Ref<TileView>& view : items) {
        if (view) view->Object().DestroyNow();
    }
    items.clear();
}

void TileViewPool::Fill(int count) {
    if (!m_template || !parent) return;
    // Leaves room for as many views again, so that Get can add some without moving the list.
    items.reserve(static_cast<size_t>(count) * 2);
    while (static_cast<int>(items.size()) < count) Add();
}

void TileViewPool::Init() {
    // Entries whose view no longer exists are dropped first, because the loop below uses each one
    // unchecked.
    std::erase_if(items, [](const Ref<TileView>& view) { return !view; });
    for (const Ref<TileView>& view : items) {
        if (view->anim) view->anim->init();
        view->Init();
        view->Object().SetActive(false);
        view->b_inUse = false;
    }
}

TileView* TileViewPool::Get() {
    TileView* oldest = nullptr;
    for (const Ref<TileView>& item : items) {
        TileView* view = item.Get();
        // Among views with equal times the first in the list wins.
        if (view && !view->b_inUse && (!oldest || view->f_lastUsed < oldest->f_lastUsed)) oldest = view;
    }
    if (!oldest) {
        if (!m_template || !parent) return nullptr;
        // The exchange lets each pool log this only once, however often it has to grow.
        if (!std::exchange(b_hasLogged, true)) Log::Warning("board: more tiles than views in '{}'", parent->Name());
        oldest = &Add();
    }
    oldest->b_inUse = true;
    ++oldest->i_uses;
    oldest->Object().SetActive(true);
    if (oldest->anim) oldest->anim->StopAll();
    return oldest;
}

void TileViewPool::Return(TileView& view) {
    view.f_lastUsed = static_cast<float>(Clock::GameTime());
    view.b_inUse = false;
    Tarvik::Utils::SetParentAndResetLocalTransform(*parent, view.Object(), true, true);
    view.Object().SetActive(false);
}

void TileViewPool::ReturnUnusedToPool() {
    for (const Ref<TileView>& view : items) {
        if (view && !view->b_inUse && view->Object().IsActiveSelf()) PutAway(*view);
    }
}

void TileViewPool::ReturnAllToPool() {
    for (const Ref<TileView>& view : items) {
        if (!view) continue;
        // Unlike Return, this keeps the parent and the time of last use.
        view->b_inUse = false;
        PutAway(*view);
    }
}
