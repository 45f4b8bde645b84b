#pragma once

// Videos that pay: gems, or a heart.
class ShopVideos {
public:
    static void Shop_WatchAD();
    static void Shop_WatchAD_ForHeart();
};
