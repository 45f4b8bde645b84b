#include "engine/data/Texts.h"
#include "game/screens/world/buildings/GalleryComponent.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Album : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        PlayerData::Instance().SetCurrentHighestLevel(6, "US");
        PlayerData::ForgetSeenBuildings();
    }
    static std::vector<GalleryCard*> Cards() {
        return Screens().FindScreen(UIView::Gallery)->Object().GetAllInChildren<GalleryCard>();
    }
    // Returns one character per level, from 1: "." not reached, "o" available, "n" available and new.
    static std::string CardStates() {
        std::string look;
        int level = 0;
        for (const GalleryCard* card : Cards()) {
            const bool isNew = card->Object().Find("New")->IsActiveSelf();
            look += ++level > PlayerData::Instance().GetCurrentHighestLevel("US") ? '.' : isNew ? 'n' : 'o';
        }
        return look;
    }
};

TEST_F(Album, ShowsWhatWasReachedAndWhatIsNew) {
    Screens().AddViewOnTop(UIView::Gallery);
    Settle();
    EXPECT_EQ(CardStates(), "oonnnn..........");
    Click(Cards()[9]->btn);  // a locked building: a message explains how to reach it
    EXPECT_EQ(View(), "Popup");
    Press(Key::Escape);
    Settle();
    Click(Cards()[4]->btn);
    EXPECT_EQ(View(), "Gallery_Info");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Gallery");
    EXPECT_EQ(CardStates(), "oonnon..........");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(Album, ANewBuildingOpensItsPageOnTheAlbum) {
    Screens().Game_New_Building(6);
    Settle();
    EXPECT_EQ(View(), "Gallery_Info");
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Gallery");
    EXPECT_EQ(CardStates(), "oonnno..........");
}

TEST_F(Album, AClickShowsTheSecondTextUntilTheNextOne) {
    Screens().Game_New_Building(16);
    Settle();
    const SceneObject& page = Screens().FindScreen(UIView::Gallery_Info)->Object();
    const Label& text = *page.Find("Root/Sheet/Text")->Get<Label>();
    const std::string first = text.Text();
    Tap(*page.Find("Root/Sheet/Info")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(text.Text(), Texts::Get("building_info_16_us"));
    Tap(*page.Find("Root/Sheet/Info")->Get<GenericMenuViewBtn>());
    EXPECT_EQ(text.Text(), first);
}

}  // namespace
