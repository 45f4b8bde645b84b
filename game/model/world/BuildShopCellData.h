#pragma once

#include "engine/base/Event.h"
#include "engine/data/Field.h"

// A cell of the shop for building tiles: level, price, and number of purchases in this game. A purchase has three
// steps; the player pays in the last one:
//
//   cell.BeginPurchase(false);           // true: paid by a watched video instead of gems
//   if (cell.Set(x, y)) ...    // pays, and the session places the tile
//   cell.ReportBuyFail();      // or: the player has cancelled
class BuildShopCellData {
public:
    static inline Event<int, int, int> OnSet{"BuildShopCellData.OnSet"};            // column, row, level
    static inline Event<int> OnNotEnoughGems{"BuildShopCellData.OnNotEnoughGems"};  // number of missing gems

    int startPrice = 0;
    float countModify = 0, levelModify = 0;
    int startLevel = 0;
    int _level = 0;
    bool _isAd = false;
    int _buyCount = 0;
    bool b_isWatched = false;  // a video was watched, but the tile isn't placed yet
    // The current purchase.
    bool IC_AD = false;
    int IC_level = 0;
    int IC_Price = 0;

    int level() const { return _level; }
    bool isAd() const { return _isAd; }  // paid by watching a video
    int buyCount() const { return _buyCount; }

    void Init(int startBuildLevel, int price, float buyPrice_count, float buyPrice_level, bool isPaidByVideo,
              int tileLevel);
    int CurPrice() const;  // in gems; rises with each purchase
    bool CanBuy() const;   // whether the player has reached that level in the current country
    bool CostsVideo() const { return isAd() && CanBuy() && !b_isWatched; }

    void BeginPurchase(bool byVideo);
    bool Set(int posX, int posY);  // returns false, without changes, if the gems no longer suffice
    void ReportBuyFail() const { ReportBuy("2"); }
    void ReportBuySus() const;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(startPrice);
        FIELD(countModify);
        FIELD(levelModify);
        FIELD(startLevel);
        FIELD(_level);
        FIELD(_isAd);
        FIELD(_buyCount);
        FIELD(b_isWatched);
        FIELD(IC_AD);
        FIELD(IC_level);
        FIELD(IC_Price);
        // Written for information only; ignored when read.
        binder.Field("level", _level, {.readOnly = true});
        binder.Field("isAd", _isAd, {.readOnly = true});
        binder.Field("buyCount", _buyCount, {.readOnly = true});
    }

private:
    void ReportBuy(const char* status) const;
};
