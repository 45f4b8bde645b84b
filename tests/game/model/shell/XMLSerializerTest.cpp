#include "game/model/shell/XMLSerializer.h"

#include "engine/base/Enums.h"
#include "engine/data/Json.h"
#include "game/model/services/EventRecorder.h"
#include "game/model/shell/Base64_2.h"
#include "game/model/shell/SerializableContainers.h"
#include "game/records/InAppPurchaseInfo.h"
#include "tests/game/model/player/RecordFixture.h"

template <>
struct XmlTypeName<IAPItemType> {
    static constexpr std::string_view VALUE = "IAPItemType";
};
constexpr EnumNames<IAPItemType> NamesOf(IAPItemType) { return {"Consumable", "NonConsumable"}; }

namespace {

struct Crate {
    static constexpr const char* XML_NAME = "Crate";
    std::string s_label = "none";
    std::vector<int> l_marks;
    Vec2 v2_place;
    std::optional<float> weight;
    Dictionary<std::string, bool> d_isFull;
    std::vector<InAppPurchaseInfo> l_packs;

    template <class Binder>
    void Bind(Binder& binder) {
        FIELD(s_label);
        FIELD(l_marks);
        FIELD(v2_place);
        FIELD(weight);
        FIELD(d_isFull);
        FIELD(l_packs);
    }
};

class Xml : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        EventRecorder::Clear();
    }
    static size_t Reports() { return EventRecorder::All().size(); }
};

using Amounts = SerializableDictionary<IAPItemType, float>;

TEST_F(Xml, PreservesWholeRecords) {
    Crate crate;
    crate.s_label = "<a & \"b\">";
    crate.l_marks = {3, -1};
    crate.v2_place = {1.5f, 2};
    crate.weight = 0.1f;
    crate.d_isFull = {{"z", true}, {"a", false}};
    crate.l_packs = {{.ID = "p", .amount = 4}};
    XMLSerializer::Serialize("crate", crate);
    EXPECT_EQ(Preferences::Text("crate").find("Crate"), std::string::npos) << "encrypted";
    const auto read = XMLSerializer::Deserialize<Crate>("crate");
    ASSERT_TRUE(read);
    EXPECT_EQ(Json::Write(*read), Json::Write(crate));
    EXPECT_FALSE(XMLSerializer::Deserialize<Crate>("never stored"));
    EXPECT_EQ(Reports(), 0u);
}

TEST_F(Xml, DictionariesKeepTheirOrderAndRefuseAKeyTwice) {
    const Amounts amounts{{IAPItemType::NonConsumable, 0.5f}, {IAPItemType::Consumable, 100.0f}};
    XMLSerializer::Serialize("amounts", amounts);
    const auto read = XMLSerializer::Deserialize<Amounts>("amounts");
    ASSERT_TRUE(read);
    EXPECT_EQ(Json::Write(*read), Json::Write(amounts));
    XMLSerializer::Serialize("amounts", Amounts{});
    EXPECT_TRUE(XMLSerializer::Deserialize<Amounts>("amounts")->empty());

    const std::string item =
        "<item><key><IAPItemType>Consumable</IAPItemType></key><value><float>1</float></value></item>";
    EXPECT_TRUE(XMLSerializer::Deserialize2<Amounts>("<dictionary>" + item + "</dictionary>"));
    EXPECT_EQ(Reports(), 0u);
    EXPECT_FALSE(XMLSerializer::Deserialize2<Amounts>("<dictionary>" + item + item + "</dictionary>"));
    EXPECT_EQ(Reports(), 1u);
    EXPECT_FALSE(XMLSerializer::Deserialize2<Amounts>("no XML"));
    EXPECT_EQ(Reports(), 2u);
}

TEST(Base64, OfThreeEncodings) {
    const std::string text = "Aé😀";
    EXPECT_EQ(Base64_2::EncodeBase64("Aé"), "QcOp");
    EXPECT_EQ(Base64_2::EncodeBase64(TextEncoding::ASCII, "Aé"), "QT8=");
    EXPECT_EQ(Base64_2::EncodeBase64(TextEncoding::Unicode, "Aé"), "QQDpAA==");
    for (const TextEncoding encoding : {TextEncoding::UTF8, TextEncoding::Unicode})
        EXPECT_EQ(Base64_2::DecodeBase64(encoding, Base64_2::EncodeBase64(encoding, text)), text);
    EXPECT_THROW(Base64_2::DecodeBase64("?"), std::invalid_argument);
}

TEST(SerializableContainers, LayThemselvesOutAsLists) {
    JsonUtility_SerializableDictionary<int, float> counts;
    counts[7] = 2;
    counts[3] = 1;
    EXPECT_EQ(Json::Write(counts), R"({"keys":[7,3],"values":[2.0,1.0]})");
    ASSERT_TRUE(Json::Read(R"({"keys":[1,2],"values":[5,6]})", counts));
    EXPECT_EQ(counts.at(2), 6);
    Json::Read(R"({"keys":[1,2,3],"values":[5,6]})", counts);
    EXPECT_TRUE(counts.empty());
}

}  // namespace
