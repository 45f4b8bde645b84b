#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

// Lists the users of atlases and textures. Includes hidden objects below the roots, without showing them.

// Replaces an atlas; the names of the sprites stay.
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
    void findTargetAtlas();  // logs the names
    void Bind(Binder& binder) override;
};

class TextureUsingChecker : public Component {
public:
    Ref<SceneObject> go_root;
    std::vector<std::string> list_t;  // names in the order in which they were found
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
