#include "engine/draw/Text.h"
#include "engine/draw/TextMarkup.h"

#include "engine/base/Log.h"
#include "tests/engine/draw/DrawFixture.h"

namespace {

TEST(TextMarkup, ColoursAndWhatOnlyLooksLikeThem) {
    struct Case {
        const char* s_source;
        const char* s_text;
        std::vector<std::string> l_coloured;
    };
    const Case cases[] = {
        {"[Target Score]-[C6FF01FF] 500[-]", "[Target Score]- 500", {" 500"}},
        {"[ff0000]a[00FF00]b[-]c[-]d", "abcd", {"a", "b", "c"}},
        {"[FF00]x[12345G]y[", "[FF00]x[12345G]y[", {}},
        {"[-]plain", "plain", {}},
        {"[FF0000]open", "open", {"open"}},
        {"[FF0000][-]", "", {}},
    };
    for (const Case& one : cases) {
        const MarkedText marked = MarkedText::Read(one.s_source);
        EXPECT_EQ(marked.s_text, one.s_text);
        std::vector<std::string> coloured;
        for (const auto& run : marked.l_runs)
            coloured.push_back(marked.s_text.substr(run.i_from, run.i_to - run.i_from));
        EXPECT_EQ(coloured, one.l_coloured) << one.s_source;
    }
    EXPECT_EQ(MarkedText::Read("[C6FF0180]x").l_runs.at(0).m_colour, Colour::Hex(0xC6FF01, 128 / 255.0f));
}

TEST(TextLayout, TooLongTexts) {
    const std::string text = "Encore une maison au bord de la rivière";
    const auto get = [&](TextOverflow overflow, Vec2 area, int lines = 0) {
        return TextLayout::Get(text, {.m_overflow = overflow, .i_maxLines = lines}, area, 1);
    };
    const auto free = get(TextOverflow::GrowFreely, {100, 30});
    EXPECT_EQ(free->LineCount(), 1);
    EXPECT_GT(free->Size().x, 400);

    const auto shrunk = get(TextOverflow::Shrink, {free->Size().x * 0.8f, 40}, 1);
    EXPECT_LT(shrunk->Scale(), 0.81f);
    EXPECT_GT(shrunk->Scale(), 0.7f);
    EXPECT_EQ(get(TextOverflow::Shrink, {60, 30})->Scale(), 0.5f);  // never below half the size

    const auto cut = get(TextOverflow::Ellipsis, {200, 40});
    EXPECT_EQ(cut->LineCount(), 1);
    EXPECT_LE(cut->Size().x, 201);
    EXPECT_EQ(cut->Scale(), 1);

    const auto width = [&](const char* name, float area) {
        return TextLayout::Get(name, {.m_overflow = TextOverflow::EllipsisInside}, {area, 40}, 1)->Size().x;
    };
    for (const auto& [name, expected] :
         {std::pair("MMMMMMMMMMMMMM", "MMM…MMM"), {"山山山山山山山山山", "山山...山山"}}) {
        const float shortened = width(expected, 1000);
        EXPECT_NEAR(width(name, shortened + 8), shortened, 1) << name;  // no gap beside the dots
    }

    const auto grown = get(TextOverflow::GrowHeight, {200, 10});
    EXPECT_GE(grown->LineCount(), 3);
    EXPECT_EQ(get(TextOverflow::GrowHeight, {200, 10}, 2)->LineCount(), 2);
    EXPECT_NEAR(grown->Size().y, free->Size().y * float(grown->LineCount()), 1);
}

// Small letters are better than dots.
TEST(TextLayout, ANameThatFitsIsWhole) {
    constexpr float SMALL_WINDOW = 0.5f;  // no room to enlarge it
    for (const TextOverflow overflow : {TextOverflow::Ellipsis, TextOverflow::EllipsisInside}) {
        const TextStyle style{.f_size = 20, .m_overflow = overflow};
        EXPECT_FALSE(TextLayout::Get("Bo1234512345", style, {160, 30}, SMALL_WINDOW)->IsTruncated());
    }
}

TEST(TextLayout, SmallTextGrowsUntilItCanBeRead) {
    constexpr float SIZE = 20;
    const auto pixels = [](const char* text, Vec2 area, float perUnit) {
        return TextLayout::Get(text, {.f_size = SIZE}, area, perUnit)->Scale() * SIZE * perUnit;
    };
    constexpr float READABLE = TextLayout::READABLE_PIXELS;
    EXPECT_EQ(pixels("Undo", {200, 30}, 1), SIZE);  // large enough
    EXPECT_NEAR(pixels("Undo", {200, 30}, 0.6f), READABLE, 0.1f);
    EXPECT_NEAR(pixels("Clean up", {90, 60}, 0.6f), READABLE, 0.1f);  // in two lines
    const float narrow = pixels("Multiplayer", {115, 60}, 0.6f);      // as large as the area allows
    EXPECT_GT(narrow, 0.6f * SIZE);
    EXPECT_LT(narrow, READABLE);
}

TEST(TextLayout, LinesBreakAccordingToTheScript) {
    const auto width = [](const char* text, float area) {
        return TextLayout::Get(text, {.m_overflow = TextOverflow::GrowHeight}, {area, 0}, 1)->Size().x;
    };
    // Korean breaks only at spaces, even if part of the next word would still fit.
    const float word = width("도구를", 0), both = width("도구를 사용해", 0);
    ASSERT_GT(both, 1.8f * word);
    EXPECT_NEAR(width("도구를 사용해", both * 0.95f), std::max(word, width("사용해", 0)), 1);
    // Chinese may break anywhere and Japanese between phrases, but a single character is never left on the last line.
    for (const char* text : {"あたらしいまちをつくろう", "建造一座新的城市吧朋友"}) {
        const float whole = width(text, 0);
        EXPECT_LT(width(text, whole * 0.95f), whole * 0.7f) << text;
    }
}

TEST(TextLayout, CachedForEqualLabelsAndResolutions) {
    const auto first = TextLayout::Get("128", {}, {100, 30}, 1);
    EXPECT_EQ(first, TextLayout::Get("128", {}, {100, 30}, 1));
    const auto sharp = TextLayout::Get("128", {}, {100, 30}, 2);
    EXPECT_NE(first, sharp);
    EXPECT_NEAR(first->Size().x, sharp->Size().x, 0.5f);
    // All digits have the same width, so counters don't wobble.
    EXPECT_FLOAT_EQ(first->Size().x, TextLayout::Get("111", {}, {100, 30}, 1)->Size().x);
}

TEST(TextLayout, HandlesArbitraryText) {
    struct Case {
        std::string s_text;
        int i_warnings;
    };
    const Case cases[] = {
        {"", 0},
        {"broken \xC3\x28 \xFF", 1},
        {std::string(10000, 'm'), 1},
        {std::string("a\0b\x07\u202Ec", 8), 0},
    };
    for (const Case& one : cases) {
        const int before = Log::Count(Log::Level::Warning);
        const auto layout =
            TextLayout::Get(one.s_text, {.m_overflow = TextOverflow::GrowFreely, .b_hasMarkup = false}, {}, 1);
        EXPECT_EQ(Log::Count(Log::Level::Warning), before + one.i_warnings) << one.s_text.substr(0, 20);
        EXPECT_EQ(layout->IsEmpty(), one.s_text.empty());
    }
    const TextStyle style{.m_overflow = TextOverflow::GrowFreely, .b_hasMarkup = false};
    EXPECT_FLOAT_EQ(TextLayout::Get(cases[3].s_text, style, {}, 1)->Size().x,
                    TextLayout::Get("abc", style, {}, 1)->Size().x);
}

TEST(TextLayout, CursorGoesBetweenLetters) {
    const auto layout = TextLayout::Get("aé家", {.m_overflow = TextOverflow::GrowFreely, .b_hasMarkup = false}, {}, 1);
    EXPECT_EQ(layout->XAt(0), 0);
    EXPECT_NEAR(layout->XAt(6), layout->Size().x, 1);
    for (const size_t byte : {0, 1, 3, 6}) EXPECT_EQ(layout->ByteAt(layout->XAt(byte)), byte);
}

// Draws a layout from the centre of the window to the right, one unit per pixel.
class ShownText : public Drawable {
public:
    std::shared_ptr<const TextLayout> m_layout;

protected:
    void OnFill(Geometry& geometry) override {
        const Vec2 size = m_layout->Size();
        m_layout->AddTo(geometry, {0, 0, size.x, size.y});
    }
};
REGISTER_COMPONENT(ShownText);

struct TextPixels : DrawFixture {
    // Returns the x of the centre of what is drawn between two columns.
    static float CentreOf(const Window::Pixels& pixels, int from, int to) {
        float sum = 0, weight = 0;
        for (int y = 0; y < pixels.i_height; ++y) {
            for (int x = from; x < to; ++x) {
                sum += float(*pixels.At(x, y)) * float(x);
                weight += float(*pixels.At(x, y));
            }
        }
        return sum / weight;
    }
};

// Letters moved to whole pixels would be up to half a pixel off, which closes the gaps between small words.
TEST_F(TextPixels, LettersStandBetweenPixelsIfTheLayoutSaysSo) {
    for (const float size : {10.0f, 10.5f, 11.0f, 11.5f, 12.0f}) {
        const TextStyle style{.f_size = size, .m_overflow = TextOverflow::GrowFreely, .b_hasMarkup = false};
        SceneObject& object = SceneObject::Make("Text", nullptr, false);
        object.Add<ShownText>().m_layout = TextLayout::Get("l  l", style, {}, 1);
        object.SetActive(true);
        const float distance = object.Get<ShownText>()->m_layout->XAt(3);
        Renderer::DrawFrame();
        const Window::Pixels pixels = Window::ReadPixels();
        const int middle = 100 + static_cast<int>(distance * 0.7f);
        EXPECT_NEAR(CentreOf(pixels, middle, 200) - CentreOf(pixels, 0, middle), distance, 0.2f) << size;
        object.DestroyNow();
    }
}

TEST(RestingScale, IgnoresTweensAndFollowsTheWindow) {
    RestingScale scale;
    for (const float tweened : {0.0f, 0.0f, 0.0f, 0.0f, 0.3f, 0.9f, 1.2f, 1.0f}) EXPECT_EQ(scale.Update(tweened, 1), 1);
    for (int i = 0; i < 5; ++i) scale.Update(2, 2);
    EXPECT_EQ(scale.Update(2, 2), 2);
}

}  // namespace
