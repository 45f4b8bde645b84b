/*
 * Loads bundles as a game would from a server, which here answers from the map d_files. A test
 * fills the map, lets List describe the files in a table, then calls LoadTable, Download or
 * LoadCached and asks the loader for its bundles. The helpers wait for the loader's callbacks and
 * return "done" or "failed". Because List computes the checksums when it is called, a file changed
 * afterwards no longer fits the table, which the tests use to cause errors.
 */
#include "game/model/shell/DLCLoader.h"

#include "engine/data/Files.h"
#include "engine/data/Store.h"
#include "engine/data/Zip.h"
#include "engine/draw/Texture.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/LoopbackServer.h"
#include "tests/support/ZipFile.h"

#include <fstream>

namespace {

class DLCLoaderTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        // Makes each frame hand out HTTP answers, so that Frames in Wait is enough for the
        // loader's callbacks to arrive. The previous function is kept, as this step is shared and
        // has to be put back in TearDown.
        m_takeBefore = std::exchange(Frame::GetSteps().m_takeAnswers, Http::RunCallbacks);
        m_loader = &SceneObject::Make("Services").Add<DLCLoader>();
    }
    void TearDown() override {
        Frame::GetSteps().m_takeAnswers = m_takeBefore;
        RecordFixture::TearDown();
    }

    // Packs the text as the one asset of a bundle. The archive names its assets in main.json;
    // tests then load this one as "word", without folder and extension.
    static std::string Bundle(const std::string& text) {
        return ZipFile{{{"main.json", R"({"l_assets":["texts/word.txt"]})"}, {"texts/word.txt", text}}}.Bytes();
    }
    // Returns a table of the files on the server.
    void List(std::initializer_list<const char*> keys) {
        // The files must be in d_files already. A key that isn't there is added with no content by
        // the [] operator, and its row gets the checksum of zero bytes.
        std::string rows;
        for (const char* key : keys) {
            rows += fmt::format(R"({}{{"i_version":1,"s_relativePath":"{}","u_crc":{}}})", rows.empty() ? "" : ",", key,
                                Zip::Checksum(d_files["/" + std::string(key)]));
        }
        d_files["/table.assetbundle"] = ZipFile{{{"main.json", R"({"l_entries":[)" + rows + "]}"}}}.Bytes();
    }
    // The callback may be called immediately.
    void Wait() {
        // Gives up after 10000 rounds of at least a millisecond, so a lost callback ends in an
        // empty result and a failed comparison, not in an endless test.
        for (int i = 0; i < 10000 && s_result.empty(); ++i) {
            Frames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // Clears the old result while the arguments are being evaluated, thus before the loader
    // starts. Clearing it later could wipe out a callback that came immediately, and not clearing
    // it would make Wait return the previous result.
    DLCLoader::Done OnDone() {
        s_result.clear();
        return [this] { s_result = "done"; };
    }
    DLCLoader::Failed OnFail() {
        return [this](const HttpCall&) { s_result = "failed"; };
    }
    std::string LoadTable(const std::string& base, int version, uint32_t crc) {
        m_loader->SetBaseURLAndLoadTable(base, version, OnDone(), OnFail(), crc, false);
        Wait();
        return s_result;
    }
    // Takes the checksum of the table as it is now, so the table itself is accepted and errors
    // come from what it lists.
    std::string LoadTable(int version = 1) {
        return LoadTable(m_server.Address(""), version, Zip::Checksum(d_files["/table.assetbundle"]));
    }
    std::string Download() {
        // The numbers are added to l_remaining without emptying it, so the list covers all
        // downloads of a test.
        m_loader->DownloadUncachedBundles(OnDone(), OnFail(), [this](int left) { l_remaining.push_back(left); }, {});
        Wait();
        return s_result;
    }

    std::string LoadCached() {
        m_loader->LoadCachedBundles(OnDone(), OnFail());
        Wait();
        return s_result;
    }

    // Declared before m_server and therefore destroyed after it, because the server's handler
    // reads this map.
    std::map<std::string, std::string> d_files;
    // Cuts the path out of the request line: "GET " has 4 characters, so "GET /a.assetbundle
    // HTTP/1.1" gives "/a.assetbundle". Keys of the map thus need the leading slash. The search
    // uses find so that unknown paths aren't added, and the 404 states a length of 0 so that the
    // client needn't wait for a body.
    LoopbackServer m_server{[this](const std::string& request) {
        const auto found = d_files.find(request.substr(4, request.find(' ', 4) - 4));
        return found == d_files.end() ? "HTTP/1.1 404 .\r\nContent-Length: 0\r\n\r\n"
                                      : LoopbackServer::Ok(found->second);
    }};
    Ref<DLCLoader> m_loader;
    std::string s_result;
    std::vector<int> l_remaining;
    void (*m_takeBefore)() = nullptr;
};

TEST_F(DLCLoaderTest, BundlesAreDownloadedOnceAndResumedAfterErrors) {
    for (const char* key : {"/a.assetbundle", "/b.assetbundle", "/c.assetbundle"}) d_files[key] = Bundle(key);
    List({"a.assetbundle", "b.assetbundle", "c.assetbundle"});
    // Swapped after List, so the table still holds the checksum of the complete file.
    const std::string second = std::exchange(d_files["/b.assetbundle"], "half of it");
    EXPECT_EQ(LoadTable(), "done");
    EXPECT_EQ(Download(), "failed");
    EXPECT_EQ(m_loader->GetCurrentUncachedBundlesCount(), 2);
    d_files["/b.assetbundle"] = second;
    EXPECT_EQ(Download(), "done");
    // The first run reports 3 and 2 and stops at the damaged b; the second begins with the 2 that
    // are left and goes on to 1 and 0. Bundle a isn't fetched twice.
    EXPECT_EQ(l_remaining, (std::vector<int>{3, 2, 2, 1, 0}));
    EXPECT_EQ(*m_loader->GetBundle("b")->Load<std::string>("word"), "/b.assetbundle");
    EXPECT_FALSE(m_loader->GetBundle("b")->Load<std::string>("other"));
    EXPECT_FALSE(m_loader->GetBundle("d"));

    // The server now has nothing but the table, so a bundle that the loader tried to fetch again
    // would end in a 404.
    d_files = {{"/table.assetbundle", d_files["/table.assetbundle"]}};  // the rest is on disk
    EXPECT_EQ(LoadTable(2), "done");
    EXPECT_EQ(m_loader->GetCurrentUncachedBundlesCount(), 0);
    const std::string last = DLCLoader::GetBundleURL(m_server.Address(""), "c.assetbundle");
    // Removes the stored c behind the loader's back. The 1 is the version that List writes into
    // each row, not the version of the table.
    std::filesystem::remove_all(*BundleCache(Store::Folder()).Find(last, 1));
    // The missing bundle can't be fetched either, but a and b are opened nevertheless, as the next
    // line shows.
    EXPECT_EQ(LoadCached(), "failed");
    EXPECT_EQ(m_loader->l_bundleKeys.size(), 2u);
    d_files["/c.assetbundle"] = Bundle("/c.assetbundle");
    EXPECT_EQ(LoadCached(), "done");
    EXPECT_EQ(m_loader->l_bundleKeys.size(), 3u) << "bundles that are opened again are listed once";
}

TEST_F(DLCLoaderTest, UntrustedBundlesWriteNothing) {
    const std::string main = R"({"l_assets":[]})";
    // Archives whose entries lead out of the folder, name an absolute path or name the same file
    // twice, as "a" and "./a"; the last one is built with an additional flag.
    const std::vector<ZipFile> odd{
        {{{"main.json", main}, {"../x", ""}}},
        {{{"main.json", main}, {"/x", ""}}},
        {{{"main.json", main}, {"a", ""}, {"./a", ""}}},
        {{{"main.json", main}, {"a", "/etc/passwd"}}, true},
    };
    for (const ZipFile& file : odd) {
        // The bytes are stored before List so that the checksum matches. The refusal must then
        // come from the contents of the archive.
        d_files["/a.assetbundle"] = file.Bytes();
        List({"a.assetbundle"});
        // The distance from the first element gives 0 to 3, a new table version in each round.
        // This needs file to be a reference into odd, not a copy.
        EXPECT_EQ(LoadTable(static_cast<int>(&file - odd.data())), "done");
        EXPECT_EQ(Download(), "failed");
    }
    d_files["/a.assetbundle"] = Bundle("other");  // doesn't match the checksum in the table
    EXPECT_EQ(Download(), "failed");
    // The iterator throws if the folder doesn't exist, so this also requires that the loader has
    // created it.
    for (const auto& entry : std::filesystem::directory_iterator(m_folder / "bundles"))
        EXPECT_FALSE(std::filesystem::exists(entry.path() / "a")) << entry;

    // The table is accepted, but neither of these paths counts as a bundle to download: one leads
    // upwards, the other starts at the root.
    List({"../a.assetbundle", "/a.assetbundle"});
    EXPECT_EQ(LoadTable(10), "done");
    EXPECT_EQ(m_loader->GetCurrentUncachedBundlesCount(), 0);
    EXPECT_EQ(LoadTable(m_server.Address(""), 11, 0), "failed");  // the table has no checksum for another platform
}

TEST_F(DLCLoaderTest, LocalFilesNeedNoChecksumAndInvalidTablesAreIgnored) {
    const std::filesystem::path base = m_folder / "made";
    std::filesystem::create_directories(base);
    // The stream is a temporary that closes at the end of the statement, so the file is complete
    // before the loader opens it.
    const auto write = [&](const char* name, const std::string& bytes) {
        std::ofstream(base / name, std::ios::binary) << bytes;
    };
    const std::string picture = Files::Read(*Resources::FindFile("badges/US.png")).value();
    write(
        "a.assetbundle",
        ZipFile{{{"main.json", R"({"l_assets":["word.txt","flag.png"]})"}, {"word.txt", "mine"}, {"flag.png", picture}}}
            .Bytes());
    // The row has neither version nor checksum, which is enough for a file on this machine. The
    // checksum of 0 passed for the table is accepted here too, unlike with a server's address.
    write("table.assetbundle",
          ZipFile{{{"main.json", R"({"l_entries":[{"s_relativePath":"a.assetbundle"}]})"}}}.Bytes());
    EXPECT_EQ(LoadTable("file://" + base.string(), 0, 0), "done");
    EXPECT_EQ(Download(), "done");
    EXPECT_EQ(m_loader->GetBundle("a")->Load<Texture>("flag")->Width(), 160);
    // Valid JSON, but a list instead of an object with l_entries.
    write("table.assetbundle", ZipFile{{{"main.json", "[]"}}}.Bytes());
    EXPECT_EQ(LoadTable("file://" + base.string(), 1, 0), "failed");
    // The failed table hasn't taken away the bundle loaded before. A bundle can be asked for with
    // its extension as well as without.
    EXPECT_EQ(*m_loader->GetBundle("a.assetbundle")->Load<std::string>("word"), "mine");
}

}  // namespace
