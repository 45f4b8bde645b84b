#pragma once

#include "engine/data/Field.h"

// One cell of the shop for building tiles, and how often it was bought in this game.
class BuildShopCellData {
public:
    int startPrice = 0;
    float countModify = 0, levelModify = 0;
    int startLevel = 0;
    int _level = 0;
    bool _isAd = false;
    int _buyCount = 0;
    // The purchase under way.
    bool IC_AD = false;
    int IC_level = 0;
    int IC_Price = 0;

    int level() const { return _level; }
    bool isAd() const { return _isAd; }  // paid by watching a video
    int buyCount() const { return _buyCount; }

    // Puts the bought tile on a cell of the own board. The shop isn't open yet: false.
    bool Set(int /*posX*/, int /*posY*/) { return false; }

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(startPrice);
        FIELD(countModify);
        FIELD(levelModify);
        FIELD(startLevel);
        FIELD(_level);
        FIELD(_isAd);
        FIELD(_buyCount);
        FIELD(IC_AD);
        FIELD(IC_level);
        FIELD(IC_Price);
        // Told for whoever reads the record; never read back.
        binder.Field("level", _level, {.readOnly = true});
        binder.Field("isAd", _isAd, {.readOnly = true});
        binder.Field("buyCount", _buyCount, {.readOnly = true});
    }
};
