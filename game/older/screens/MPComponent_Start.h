#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TextField.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// The earlier start screen of matches, with four characters and a public match. The selection is only shown.
class MPComponent_Start : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_public, btn_back, btn_name;
    std::vector<Ref<SceneObject>> l_desc;  // by position in the row, like the next two
    std::vector<Ref<GenericMenuViewBtn>> l_btns;
    std::vector<Ref<SceneObject>> l_selected;
    std::vector<Ref<TextureWidget>> l_tex;
    Ref<TextureWidget> tex_char;
    Ref<UITweener> twn_char;
    Ref<Label> lbl_char_desc;
    Ref<TextField> input_name;

    void Select(const std::string& cID, bool animated);

    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnBack() override;
    void Bind(Binder& binder) override;

private:
    static void PlayPublic();
};
