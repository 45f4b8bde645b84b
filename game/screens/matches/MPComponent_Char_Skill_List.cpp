#include "game/screens/matches/MPComponent_Char_Skill_List.h"

#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/shell/ResourceController.h"
#include "game/screens/matches/UIController_MP.h"

REGISTER_COMPONENT(MPComponent_Char_Skill_List);

void MPComponent_Char_Skill_List::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_items);
}

void MPComponent_Char_Skill_List::Init(const std::string& cID, const Clicked& clickedInfo, const Clicked& hideInfo,
                                       const Clicked& clickedDemo) {
    const CharData* owned = PlayerData::Instance().GetCharData(cID);
    m_char = owned ? *owned : CharData();
    if (!owned) m_char.ID = cID, m_char.i_lvl = 1;
    for (int i = 0; i < static_cast<int>(l_items.size()); ++i) {
        MPComponent_Char_Skill_Item& item = *l_items[static_cast<size_t>(i)];
        item.Object().SetActive(true);
        item.Init(
            m_char.i_lvl, [clickedInfo, i] { clickedInfo(i); }, [hideInfo, i] { hideInfo(i); },
            [clickedDemo, i] { clickedDemo(i); });
        const bool hasFilm = !ResourceController::Instance->GetYTID(cID, i).empty();
        item.btn_demo->Object().Parent()->SetActive(hasFilm);
    }
}

void MPComponent_Char_Skill_List::ShowInfo(int i) {
    for (int k = 0; k < static_cast<int>(l_items.size()); ++k) {
        MPComponent_Char_Skill_Item& item = *l_items[static_cast<size_t>(k)];
        if (k == i)
            item.ShowDetails(m_char.i_lvl);
        else
            item.Hide();
    }
}

void MPComponent_Char_Skill_List::HideInfo(int i) {
    const Ref<MPComponent_Char_Skill_List> self = this;
    l_items[static_cast<size_t>(i)]->HideDetails([self, i] {
        if (!self) return;
        for (int k = 0; k < static_cast<int>(self->l_items.size()); ++k) {
            if (k != i) self->l_items[static_cast<size_t>(k)]->Show();
        }
    });
}

void MPComponent_Char_Skill_List::ShowDemo(int i) {
    const std::string film = ResourceController::Instance->GetYTID(m_char.ID, i);
    if (film.empty()) return;
    AnalyticsController::LogEvent(fmt::format("mp_watch_demo_{}_{}", m_char.ID, i));
    UIController_MP::Instance->Char_SkillPreview(film);
}
