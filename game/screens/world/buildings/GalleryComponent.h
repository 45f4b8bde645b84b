#pragma once

#include "engine/widgets/Collider.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/board/TileView.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <vector>

// A building in the album: one that wasn't reached yet is a silhouette, one that wasn't looked at yet has a
// badge and rocks now and then.
class GalleryCard : public Component {
public:
    Ref<GenericMenuViewBtn> btn;
    void Show(int level, bool isReached, bool isNew);
    void Bind(Binder& binder) override;

private:
    Ref<TileView> tile;
    Ref<SceneObject> go_new;
};

// The album of the present country: all its buildings, each of which opens its page (GalleryInfoComponent).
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
    std::vector<Ref<GalleryCard>> l_cards;  // by level, from 1
};
