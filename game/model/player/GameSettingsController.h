#pragma once

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "game/model/player/GameSettings.h"

#include <string>
#include <vector>

// Owns the tuning values and the packaged level tables. Startup calls Init once; after that, a downloaded configuration
// only changes the saucer's settings and the balancing of the buildings.
class GameSettingsController : public Component {
public:
    static inline Ref<GameSettingsController> Instance;

    struct MPLvlData {
        int i_lvl = 0;
        float f_lvl_req_exp = 0;              // from the previous level
        float f_coin_mul = 0, f_exp_mul = 0;  // bonuses: 0.15 is 15% more
    };
    struct MPCharLvlData {
        int i_lvl = 0;
        float f_lvl_up_exp = 0;                    // from the previous level
        int i_price_coin = 0, i_price_mpCoin = 0;  // price of the upgrade
    };

    GameSettings settings;

    // Assets with the level tables, and their rows. The highest levels include malformed rows.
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
    void RefreshConfig();  // applies the custom data "gameConfig"

    void OnCreate() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void ApplyRemoteConfig();
};
