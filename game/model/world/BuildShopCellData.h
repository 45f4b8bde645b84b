#pragma once

#include "engine/base/Event.h"
#include "engine/data/Field.h"

// One cell of the shop for building tiles: a level, its price, and how often it was bought in this game.
// A purchase has three steps, and nothing is paid before the last:
//
//   cell.Ask(false);           // for gems, or true: for a video that was watched
//   if (cell.Set(x, y)) ...    // pays, and the session puts the tile there
//   cell.ReportBuyFail();      // or the player thought better of it
class BuildShopCellData {
public:
    static inline Event<int, int, int> OnSet{"BuildShopCellData.OnSet"};            // column, row, level
    static inline Event<int> OnNotEnoughGems{"BuildShopCellData.OnNotEnoughGems"};  // so many are missing

    int startPrice = 0;
    float countModify = 0, levelModify = 0;
    int startLevel = 0;
    int _level = 0;
    bool _isAd = false;
    int _buyCount = 0;
    bool b_isWatched = false;  // a video was watched for it, and it isn't placed yet
    // The purchase under way.
    bool IC_AD = false;
    int IC_level = 0;
    int IC_Price = 0;

    int level() const { return _level; }
    bool isAd() const { return _isAd; }  // paid by watching a video
    int buyCount() const { return _buyCount; }

    void Init(int startBuildLevel, int price, float buyPrice_count, float buyPrice_level, bool isPaidByVideo,
              int tileLevel);
    int CurPrice() const;  // in gems; it grows with each purchase
    bool CanBuy() const;   // the player has reached that level in the present country

    void Ask(bool byVideo);
    bool Set(int posX, int posY);  // false: the gems are gone meanwhile, and nothing has changed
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
        // Told for whoever reads the record; never read back.
        binder.Field("level", _level, {.readOnly = true});
        binder.Field("isAd", _isAd, {.readOnly = true});
        binder.Field("buyCount", _buyCount, {.readOnly = true});
    }

private:
    void ReportBuy(const char* status) const;
};
