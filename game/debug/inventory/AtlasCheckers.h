#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

// Who uses which atlas or texture. Hidden objects below the roots count too, and stay hidden.

// Exchanges an atlas: the sprites keep their names.
class ChangeAtlas : public Component {
public:
    Ref<SceneObject> go_root;
    std::string uiFrom, uiTo;
    void changeAtlas();
    void Bind(Binder& binder) override;
};

class FindTargetAtlas : public Component {
public:
    Ref<SceneObject> go_root;
    std::string targetUIAtlas;
    void findTargetAtlas();  // the names go to the log
    void Bind(Binder& binder) override;
};

class TextureUsingChecker : public Component {
public:
    Ref<SceneObject> go_root;
    std::vector<std::string> list_t;  // by name, in the order of first sight
    void searchUIButtonOffset();
    void Bind(Binder& binder) override;
};

struct AtlasUsingSet {
    std::string uiAtlas;
    std::vector<Ref<SceneObject>> list_go;
    void Bind(Binder& binder);
};
class AtlasUsingChecking : public Component {
public:
    std::vector<Ref<SceneObject>> go_root;
    std::vector<AtlasUsingSet> list_atlas;
    void searchUIButtonOffset();
    void clearUp() { list_atlas.clear(); }
    void Bind(Binder& binder) override;
};
