#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "game/model/player/GameSettings.h"

#include <string>
#include <vector>

// Owns the game's tuning record and the packaged tables of levels. Start-up calls Init once; from then
// on only the saucer and the buildings' balance follow a downloaded configuration.
class GameSettingsController : public Component {
public:
    static inline Ref<GameSettingsController> Instance;

    struct MPLvlData {
        int i_lvl = 0;
        float f_lvl_req_exp = 0;              // to reach it from the level below
        float f_coin_mul = 0, f_exp_mul = 0;  // bonuses: 0.15 is 15% more
    };
    struct MPCharLvlData {
        int i_lvl = 0;
        float f_lvl_up_exp = 0;                    // to reach it from the level below
        int i_price_coin = 0, i_price_mpCoin = 0;  // and what that costs
    };

    GameSettings settings;

    // Tables among the assets, and their rows. The highest levels count broken rows too.
    std::string csv_mpLv = "config/mpLevels";
    std::string csv_mpCharLv = "config/mpCharLevels";
    std::vector<MPLvlData> l_mpLv;
    std::vector<MPCharLvlData> l_mpCharLv;
    int i_maxMpLvl = 0;
    int i_maxCharLvl = 0;
    Dictionary<int, MPLvlData> d_mpLvl;  // by level
    Dictionary<int, MPCharLvlData> d_mpCharLvl;

    void Init();
    void LoadMPLv_CSV();
    void LoadMPCharLv_CSV();
    void RefreshConfig();  // the custom data "gameConfig"

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void FollowDownload();
};
