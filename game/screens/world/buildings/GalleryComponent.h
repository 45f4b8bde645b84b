#pragma once

#include "engine/widgets/Collider.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileView.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <vector>

// A building in the album: a silhouette if it wasn't reached yet; with a badge and a rocking animation if the player
// hasn't looked at it yet.
class GalleryCard : public Component {
public:
    Ref<GenericMenuViewBtn> btn;
    void Show(int level, bool isReached, bool isNew);
    void Bind(Binder& binder) override;

private:
    Ref<TileView> tile;
    Ref<SceneObject> go_new;
};

// The album of the current theme: all its buildings; each opens its own page (GalleryInfoComponent).
class GalleryComponent : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void OpenPage(int level);

    Ref<GalleryCard> template_card;
    Ref<Grid> grid;
    Ref<GenericMenuViewBtn> btn_close;
    Ref<SpriteWidget> spr_flag;
    Ref<Label> lbl_country;
    std::vector<Ref<GalleryCard>> l_cards;  // sorted by level; index 0: level 1
};
