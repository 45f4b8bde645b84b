#pragma once

#include "engine/widgets/Label.h"
#include "game/board/TileView.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"
#include "game/ui/UIButtonColors.h"

// The page of a building in the album: an enlarged picture, its name and its location. Some buildings have a second
// text, shown instead of the description while "i" is held down. A click is too short for reading: it shows the text
// until the next one.
class GalleryInfoComponent : public GenericMenuViewComponent {
public:
    static inline Ref<GalleryInfoComponent> Instance;

    void Init(int level);        // call before opening the view Gallery_Info; marks the building as seen
    void ShowInfoText(bool on);  // shows the second text or the description

    void OnEnter() override;
    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    std::string TextOf(std::string_view kind) const;

    Ref<TileView> tile;
    Ref<Label> lbl_name, lbl_region, lbl_desc;
    Ref<GenericMenuViewBtn> btn_close, btn_info_key;  // btn_info_key: only for the arrow keys, which need a button
    Ref<ButtonColorsBase> btn_info;
    int i_level = 1;
    bool b_showingArch = false;  // the second text is shown
    bool b_closesInfo = false;   // it was shown before "i" was pressed
    double d_infoPressed = 0;
};
