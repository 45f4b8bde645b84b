/*
 * Opens the popups, answers them by key or click, and checks which callback ran and what was
 * displayed. The callbacks from Recorder append a letter to s_log, and TakeLog returns and clears
 * it, so each check sees only the answers since the last one. Many tests refill a shared popup
 * instance through its Init methods, while others go through PopupManager, which also opens the
 * view. The comment tests add a form, and send it to a local server to examine the request.
 */
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/TextField.h"
#include "game/model/ads/AdMediationController.h"
#include "game/screens/Kesh_Popup_2.h"
#include "game/screens/PopupCommentComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/PopupNotes.h"
#include "game/screens/root/PopupManager.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/LoopbackServer.h"

#include <future>

namespace {

class Popups : public GameFixture {
protected:
    // Returns a callback that records the character.
    std::function<void()> Recorder(char letter) {
        // The callback refers to this fixture, so a popup mustn't run it after the test has ended.
        return [this, letter] { s_log += letter; };
    }
    static void Show(UIView view) {
        Screens().AddViewOnTop(view);
        Settle();
    }
    std::string TakeLog() { return std::exchange(s_log, {}); }
    std::string s_log;
};

TEST_F(Popups, KeysAnswer) {
    PopupComponent& popup = *PopupComponent::Instance;
    const auto yesNo = [&] { popup.Init("?", "Y", "N", Recorder('y'), Recorder('n'), false); };
    const auto video = [&] { popup.InitAD("?", "N", Recorder('v'), Recorder('n')); };
    const auto single = [&] { popup.Init("!", "OK", Recorder('o'), TextAlign::Centre); };
    struct Case {
        std::function<void()> m_fill;
        std::vector<Key> l_arrows;
        const char *s_enter, *s_back;
    };
    // The video button can't be pressed without a video, so the rows expecting "v" depend on this.
    AdMediationController::Instance->b_hasVideo = true;
    // Enter gives the answer selected by the arrows, and Escape gives the refusal whatever is
    // selected. Up, Left, Enter records "n", whereas Left, Left, Right, Enter records "y". With a
    // single button, both keys record "o".
    const Case cases[] = {
        {yesNo, {}, "y", "n"},
        {yesNo, {Key::Up}, "y", "n"},
        {yesNo, {Key::Up, Key::Left}, "n", "n"},
        {yesNo, {Key::Left, Key::Left, Key::Right}, "y", "n"},
        {video, {}, "v", "n"},
        {video, {Key::Down}, "v", "n"},
        {video, {Key::Down, Key::Left}, "n", "n"},
        {single, {}, "o", "o"},
        {single, {Key::Right, Key::Left}, "o", "o"},
    };
    yesNo();
    Show(UIView::Popup);
    for (const Case& row : cases) {
        SCOPED_TRACE(testing::Message() << row.s_enter << row.l_arrows.size());
        // The view stays open for all rows, because the recorders don't close it. Refilling it
        // must therefore also reset the selection left by the previous row.
        row.m_fill();
        for (const Key key : row.l_arrows) Press(key);
        PressEnterLater();
        EXPECT_EQ(TakeLog(), row.s_enter);
        Press(Key::Escape);
        EXPECT_EQ(TakeLog(), row.s_back);
    }
}

TEST_F(Popups, LookAsBeforeAfterTheQuestionOfAStuckBoard) {
    SkipTutorials();
    StartGame();
    const Label& text = *PopupComponent::Instance->lbl_msg;
    // Both kinds of message use the same label. It is measured while the popup is open, then Enter
    // closes it for the next call.
    const auto show = [&text](bool isStuck) {
        isStuck ? PopupManager::Instance->AnnounceStuckBoard({})
                : PopupManager::Instance->NewPopup("?", TextAlign::Left);
        Settle();
        const std::array measured = {text.Width(), text.Height(), Maths::ToInt(text.Object().LocalPosition().y)};
        PressEnter();
        Settle();
        return measured;
    };
    const auto before = show(false);
    // The stuck board must change the measurements, or the last check would pass without anything
    // having been restored.
    EXPECT_NE(show(true), before);
    EXPECT_EQ(show(false), before);
}

TEST_F(Popups, AMissingActionCloses) {
    // Calling an empty std::function throws, so the popup has to handle missing actions itself and
    // close.
    PopupManager::Instance->NewPopup("?", "Y", "N", {}, {});
    Settle();
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(Popups, IgnoreClicksRightAfterOpening) {
    SkipTutorials();
    PopupComponent& popup = *PopupComponent::Instance;
    Show(UIView::Popup);
    // The last argument turns on the delay before answers count. It runs from Init, so the frames
    // spent opening the view beforehand don't shorten it.
    popup.Init("?", "Y", "N", Recorder('y'), Recorder('n'), true);
    Frames(24);  // 0.4 s
    // Calling clicked directly skips the pointer handling, so the delay has to work in the
    // button's own callbacks.
    popup.btn_yes->clicked();
    popup.btn_no->clicked();
    Press(Key::Escape);
    EXPECT_EQ(TakeLog(), "");
    Frames(6);
    popup.btn_yes->clicked();
    popup.btn_no->clicked();
    EXPECT_EQ(TakeLog(), "yn");
}

TEST_F(Popups, VideoButtonsAreDisabledWithoutAVideo) {
    PopupComponent& popup = *PopupComponent::Instance;
    popup.InitAD("?", "N", Recorder('v'), Recorder('n'));
    EXPECT_FALSE(popup.btn_ad->IsPressable());
    EXPECT_EQ(popup.spr_ad->SpriteName(), "btn_gen_3_disable");
}

TEST_F(Popups, AmountsShowTheMatchingIcon) {
    PopupGemComponent& popup = *PopupGemComponent::Instance;
    struct Case {
        std::function<void()> m_fill;
        const char* s_icon;
        bool b_isDouble;
    };
    // The rows share one popup, so each fill must also switch off what the one before it switched
    // on: the ticket row has to hide the gem and the double part of the first row.
    const Case cases[] = {
        {[&] { popup.Init("", 7, "Y", "N", Recorder('y'), {}); }, "Gem", true},
        {[&] { popup.InitTicketNotEnough("", 7, "OK", Recorder('y')); }, "Ticket", false},
        {[&] { popup.InitAcquireHeart("", 7, "OK", Recorder('y')); }, "Heart", false},
        {[&] { popup.InitSingle("", 7, "OK", Recorder('y')); }, "Gem", false},
    };
    Show(UIView::Popup_Gem);
    for (const Case& row : cases) {
        SCOPED_TRACE(row.s_icon);
        row.m_fill();
        EXPECT_EQ(popup.lbl_gem->Text(), "7");
        EXPECT_EQ(popup.go_double->IsActiveSelf(), row.b_isDouble);
        for (const auto& icon : {popup.spr_gem, popup.spr_heart, popup.spr_ticket}) {
            // Icons are told apart by the names of their objects, and exactly the named one may be
            // active.
            EXPECT_EQ(icon->Object().IsActiveSelf(), icon->Object().Name() == row.s_icon);
        }
        PressEnter();
        EXPECT_EQ(TakeLog(), "y");
    }
}

TEST_F(Popups, TheTitledOneAlwaysClosesWithTheBackKey) {
    PopupManager::Instance->NewPopup2("Title", "Text", "OK", Recorder('o'), false);
    Settle();
    Kesh_Popup_2& popup = *Kesh_Popup_2::Instance;
    EXPECT_FALSE(popup.btn_close->Object().IsActiveInHierarchy());
    // NewPopup2 took only one action. This refill adds a separate one for closing, so that Escape
    // can be told from the OK button.
    popup.Init("Title", "Text", "OK", Recorder('o'), Recorder('c'), false);
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(TakeLog(), "c");
    EXPECT_EQ(View(), "Start");
}

TEST_F(Popups, NotesCloseThemselves) {
    for (const UIView view : {UIView::Kesh_Popup_ItemBuySus, UIView::Kesh_Popup_ContinueBuySus}) {
        Show(view);
        // View names the screen just opened. The cast gives null if that isn't a PopupNote, and
        // the assertion then ends the test before it is used.
        auto* note = dynamic_cast<PopupNote*>(Screens().viewController->FindComponent(View()));
        ASSERT_TRUE(note);
        note->Init(12);
        EXPECT_EQ(note->lbl_num->Text(), "× 12");
        Click(note->btn_confirm);
        EXPECT_EQ(View(), "Start");
    }
}

// --- Comments

class Comments : public Popups {
protected:
    void TearDown() override {
        // Done here rather than in the test, so that the address is cleared even when an assertion
        // ends the test early.
        Settings::Set("comments.address", "");
        Popups::TearDown();
    }
    static PopupCommentComponent& Popup() { return *PopupCommentComponent::Instance; }
};

TEST_F(Comments, FormContainsTheTickedBoxes) {
    PopupCommentComponent::Form got;
    Popup().Init([&](const PopupCommentComponent::Form& form) { got = form; }, Recorder('n'));
    Show(UIView::Popup_Comment);
    const SceneObject& art = Popup().toggle_art->Object();
    EXPECT_TRUE(art.Get<Collider>()->IsInFrontOf(*art.Parent()->Parent()->Get<Collider>()))
        << "the checkbox must be in front, or it can't be pressed";
    Popup().toggle_art->SetValue(true);
    Popup().input_comment->SetText(Texts::Get("how_improve"));  // the default text, unchanged
    Click(Popup().btn_yes);
    EXPECT_TRUE(got.b_art);
    EXPECT_FALSE(got.b_gameplay || got.b_control || got.b_sound || got.b_ui || got.b_others);
    // The untouched default text counts as no comment.
    EXPECT_EQ(got.s_comment, "");
}

TEST_F(Comments, KeysThatEndTypingDontCloseTheDialog) {
    Popup().Init([this](const PopupCommentComponent::Form&) { s_log += 'y'; }, Recorder('n'));
    Show(UIView::Popup_Comment);
    for (const bool isEnter : {true, false}) {
        // The first key took the focus away, so the field is focused again for the second. Once it
        // has no focus, the same Escape key reaches the dialog and records "n".
        Popup().input_comment->SetFocused(true);
        Frames(2);
        isEnter ? PressEnter() : Press(Key::Escape);
        EXPECT_EQ(TakeLog(), "");
        EXPECT_FALSE(Popup().input_comment->IsFocused());
    }
    Press(Key::Escape);
    EXPECT_EQ(TakeLog(), "n");
}

// The dialog closes without waiting for the server, and the text arrives exactly as typed.
TEST_F(Comments, AreSentOnceAndEscaped) {
    // Declared before the server, so it outlives the handler that refers to it. A promise accepts
    // one value and throws on a second, so a repeated request wouldn't pass unnoticed.
    std::promise<std::string> arrived;
    LoopbackServer server([&](const std::string& request) {
        arrived.set_value(request);
        // The request stays unanswered, so the dialog can close only if it doesn't wait for a
        // reply.
        return LoopbackServer::NO_RESPONSE;
    });
    Settings::Set("comments.address", server.Address());
    PopupManager::Instance->NewAskForCommentPopup();
    Settle();
    Popup().toggle_ui->SetValue(true);
    Popup().input_comment->SetText("a&b=c ü");
    Click(Popup().btn_yes);
    EXPECT_EQ(View(), "Start");
    EXPECT_TRUE(PlayerData::Instance().b_askedRating);

    std::future<std::string> request = arrived.get_future();
    // Without this assertion, get would block for ever if no request arrived.
    ASSERT_EQ(request.wait_for(std::chrono::seconds(60)), std::future_status::ready);
    const std::string text = request.get();
    // The comparison stops before "&v=", leaving out the parameters from there on. In the comment,
    // "&" becomes %26, "=" %3D and the space %20, and "ü" becomes its two UTF-8 bytes, %C3%BC.
    EXPECT_STRCASEEQ(text.substr(0, text.find("&v=")).c_str(),  // older versions of curl write lower case
                     "GET /submitComment?gameplay=false&control=false&sound=false&art=false&UI=true&others=false"
                     "&comment=a%26b%3Dc%20%C3%BC&lang=english");
}

}  // namespace
