#include "game/debug/inventory/AtlasCheckers.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/debug/inventory/SceneChanges.h"
#include "game/debug/inventory/SceneSearch.h"

REGISTER_COMPONENT(ChangeAtlas);
REGISTER_COMPONENT(FindTargetAtlas);
REGISTER_COMPONENT(TextureUsingChecker);
REGISTER_COMPONENT(AtlasUsingChecking);

namespace {

std::string AtlasOf(const SpriteWidget& widget) {
    return widget.GetSprite() ? widget.GetSprite()->m_atlas->Name() : widget.AtlasName();
}

}  // namespace

void ChangeAtlas::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(uiFrom);
    FIELD(uiTo);
    binder.Method("changeAtlas", this, &ChangeAtlas::changeAtlas);
}

void ChangeAtlas::changeAtlas() {
    for (auto* widget : SceneSearch::FindActive<SpriteWidget>(go_root.Get())) {
        if (AtlasOf(*widget) != uiFrom) continue;
        const std::string sprite = widget->GetSprite() ? widget->GetSprite()->s_name : widget->SpriteName();
        widget->SetSprite(uiTo, sprite);
        SceneChanges::Add(widget->Object(), "SpriteWidget.atlas", uiFrom, uiTo);
    }
}

void FindTargetAtlas::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(targetUIAtlas);
    binder.Method("findTargetAtlas", this, &FindTargetAtlas::findTargetAtlas);
}

void FindTargetAtlas::findTargetAtlas() {
    for (const auto* widget : SceneSearch::FindActive<SpriteWidget>(go_root.Get())) {
        if (AtlasOf(*widget) == targetUIAtlas) Log::Info("{}", widget->Object().Name());
    }
    Log::Info("Finish");
}

void TextureUsingChecker::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(list_t);
    binder.Method("searchUIButtonOffset", this, &TextureUsingChecker::searchUIButtonOffset);
}

void TextureUsingChecker::searchUIButtonOffset() {
    list_t.clear();
    for (const auto* widget : SceneSearch::FindActive<TextureWidget>(go_root.Get())) {
        const std::string name = widget->GetTexture() ? widget->GetTexture()->Name() : "none";
        if (std::ranges::find(list_t, name) == list_t.end()) list_t.push_back(name);
    }
}

void AtlasUsingSet::Bind(Binder& binder) {
    FIELD(uiAtlas);
    FIELD(list_go);
}

void AtlasUsingChecking::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(list_atlas);
    binder.Method("searchUIButtonOffset", this, &AtlasUsingChecking::searchUIButtonOffset);
    binder.Method("clearUp", this, &AtlasUsingChecking::clearUp);
}

void AtlasUsingChecking::searchUIButtonOffset() {
    list_atlas.clear();
    for (const auto& root : go_root) {
        for (const auto* widget : SceneSearch::FindActive<SpriteWidget>(root.Get()))
            SceneSearch::AddTo(list_atlas, &AtlasUsingSet::uiAtlas, AtlasOf(*widget), widget->Object());
    }
    SceneSearch::PutNamelessLast(list_atlas, &AtlasUsingSet::uiAtlas);
}
