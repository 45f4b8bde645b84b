#include "engine/draw/LineBreaks.h"

#include "engine/draw/Fonts.h"

#include <gtest/gtest.h>

// Each text needs two lines. "|" marks the most readable break, even if another one would balance the lines better or
// fill the first one.
TEST(LineBreaks, AreWhereEachLanguageIsReadBest) {
    const char* const cases[] = {
        "無法再移動了。|結束前要使用道具嗎？",
        "無法移動。|結束前要使用道具嗎？",
        "Baue Stufe 7 |in Paris",
        "「Veldaria」との|再戦はありません",
        "（レベル7）を|建てましょう",
        "保存した記録を|読み込めません",
        "折り目に|ご注意ください",
        "窓の彫り物が住人を語る。|鳥、太陽、そして誇り高い大工。",
        "在經典模式中合併|更多這種建築",
        "放置一枚計時炸彈到下家場地，|倒數完結時爆出四塊石頭。",
        "ใครเล่น|บนเซิร์ฟเวอร์นี้",
        "ทำคะแนนสูงสุด|ในการแข่งขัน",
        "ดูวิดีโอสั้นๆ |รับรางวัลใหม่แปดชิ้นไหม",
        "도구를 사용해 |계속할까요?",
        "Каждая волна — |страница.",
        "Дважды в день |и в полночь",
        "End this game? |A new one begins on that board.",
        "Kein Zug mehr. |Vor dem Ende ein Werkzeug?",
    };
    for (const std::string marked : cases) {
        SCOPED_TRACE(marked);
        const size_t seam = marked.find('|');
        const std::string text = marked.substr(0, seam) + marked.substr(seam + 1);
        PangoLayout* layout = pango_layout_new(Fonts::ContextFor(text));
        pango_layout_set_text(layout, text.c_str(), -1);
        const auto keep = [layout](const std::vector<LineBreaks::Part>& parts) {
            PangoAttrList* attributes = pango_attr_list_new();
            for (const LineBreaks::Part& part : parts) {
                PangoAttribute* attribute = pango_attr_allow_breaks_new(FALSE);
                attribute->start_index = static_cast<guint>(part.i_from);
                attribute->end_index = static_cast<guint>(part.i_to);
                pango_attr_list_insert(attributes, attribute);
            }
            pango_layout_set_attributes(layout, attributes);
            pango_attr_list_unref(attributes);
        };
        int whole = 0;
        pango_layout_get_size(layout, &whole, nullptr);
        pango_layout_set_width(layout, whole * 3 / 4);
        keep(LineBreaks::UnbreakableParts(text));
        ASSERT_EQ(pango_layout_get_line_count(layout), 2);
        keep(LineBreaks::BalancedLines(layout, false));
        ASSERT_EQ(pango_layout_get_line_count(layout), 2);
        EXPECT_EQ(size_t(pango_layout_get_line_readonly(layout, 1)->start_index), seam)
            << text.substr(0, size_t(pango_layout_get_line_readonly(layout, 1)->start_index));
        g_object_unref(layout);
    }
}
