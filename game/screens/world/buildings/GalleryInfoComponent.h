#pragma once

#include "engine/widgets/Label.h"
#include "game/board/TileView.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIButtonColors.h"

// The page of one building in the album: from near, with its name and where one finds it. Some have more to
// tell: it stands in place of the description while "i" is held.
class GalleryInfoComponent : public GenericMenuViewComponent {
public:
    static inline Ref<GalleryInfoComponent> Instance;

    void Init(int level);  // ahead of pushing the view Gallery_Info; from now on it counts as seen

    void OnEnter() override;
    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    std::string TextOf(std::string_view kind) const;
    void ShowArch(bool on);

    Ref<TileView> tile;
    Ref<Label> lbl_name, lbl_region, lbl_desc;
    Ref<GenericMenuViewBtn> btn_close, btn_info_key;  // the arrow keys know buttons alone
    Ref<ButtonColorsBase> btn_info;
    int i_level = 1;
    bool b_showingArch = false;  // what "i" tells
};
