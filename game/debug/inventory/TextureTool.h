#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

// The textures that the current scene shows directly, largest first.
class TextureTool : public Component {
public:
    struct TextureInfo {
        TexturePtr tex;
        std::string s_name;
        Vec2 v2_size;
        void Bind(Binder& binder);
    };
    struct TextureEntry {
        std::vector<Ref<TextureWidget>> l_texes;
        std::vector<TextureInfo> l_infos;  // one per name
        void Bind(Binder& binder);
    };

    TextureEntry entry;

    void FindAllInScene();
    void SortBySize();
    void SortByName();
    void RemoveTexRef();  // keeps names and sizes, but releases the textures

    void Bind(Binder& binder) override;
};
