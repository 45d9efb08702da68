/*
 * Checks how FileSync makes a local folder equal to one on a server, and how single files are
 * downloaded and uploaded. The server lists paths and MD5 sums in a manifest; what differs is
 * fetched, and what is not listed is deleted. The fixture first fills the player's folder, Serve
 * gives the peer a manifest and its files, Sync waits for the results, and OnDisk reads back what
 * is really there. Most tests then replace one answer of the peer by a bad one and check that the
 * old files survive.
 */
#include "online/platform/http/file_sync.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/files/file_hash.h"
#include "online/online_app.h"
#include "online/platform/http/http_client.h"
#include "online/platform/http/http_upload.h"
#include "online/scripted_peer.h"
#include "server/test_server.h"
#include "support/expected_log.h"

namespace file_sync_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using Files = std::map<std::string, std::string>;

// Each entry begins with a comma, and the first comma is cut off at the end, so at least one file
// is needed: substr(1) throws on an empty string. Paths are put in as they are, so a caller writes
// a backslash the way JSON escapes it.
std::string ManifestOf(const Files& files) {
    std::string entries;
    for (const auto& [path, content] : files) {
        entries += fmt::format(R"(,{{"path":"{}","md5":"{}"}})", path, GetHashFromString(HashKind::MD5, content));
    }
    return R"({"files":[)" + entries.substr(1) + "]}";
}

class FolderSync : public testing::Test {
protected:
    FolderSync() {
        // The members declared further down are already initialised when this body runs.
        for (const auto& [path, content] : before) WriteFile(player / path, content);
    }

    void Serve(const Files& files) {
        peer.On("/data/manifest.json", PeerAnswer::Ok(ManifestOf(files)));
        // The path is used unchanged as the address. One with a space or a backslash needs an
        // answer of its own under the address that is really requested.
        for (const auto& [path, content] : files) peer.On("/data/" + path, PeerAnswer::Ok(content));
    }
    FileSync::Results Sync(const std::string& folder = "data") {
        return app.Await(sync.SyncFileWithServer(peer.Url("/"), folder));
    }
    Files OnDisk() const {
        Files files;
        for (const auto& found : std::filesystem::recursive_directory_iterator(player)) {
            // Folders are left out, so an empty one that remains after a sync is not noticed.
            if (found.is_regular_file()) files[found.path().lexically_relative(player)] = *ReadFile(found);
        }
        return files;
    }

    ScriptedPeer peer;
    OnlineApp app;
    const HttpClient http{app.Get<HttpStack>(), app.device, peer.Url()};
    FileSync sync{app, http};
    const std::filesystem::path player = app.folder / "player";
    // The save lies outside the synced folder and must survive every sync. The manifest in the
    // subfolder must survive too, although no list names it.
    const Files before{{"save.json", "mine"},   {"data/manifest.json", "old"}, {"data/same", "1"},
                       {"data/changed", "old"}, {"data/stale/file", "x"},      {"data/sub/manifest.json", "kept"}};
};

TEST_F(FolderSync, FetchesWhatDiffersAndDeletesWhatIsNotListed) {
    // After JSON is read, the last path holds one backslash, which counts as a separator: the file
    // becomes "a b" in the folder "sub".
    const Files listed{{"same", "1"}, {"changed", "new"}, {R"(sub\\a b)", "2"}};
    Serve(listed);
    peer.On("/data/sub/a%20b", PeerAnswer::Ok("2"));
    // Slashes around the folder's name make no difference to the paths in the results.
    const FileSync::Results results = Sync("/data/");
    EXPECT_THAT(results, ElementsAre(Pair(player / "data/changed", FileSyncResult::Downloaded),
                                     Pair(player / "data/same", FileSyncResult::UpToDate),
                                     Pair(player / "data/sub/a b", FileSyncResult::Downloaded)));
    EXPECT_TRUE(FileSync::IsSyncSuccessful(results));
    EXPECT_EQ(OnDisk(), (Files{{"save.json", "mine"},
                               {"data/manifest.json", ManifestOf(listed)},
                               {"data/same", "1"},
                               {"data/changed", "new"},
                               {"data/sub/a b", "2"},
                               {"data/sub/manifest.json", "kept"}}));
    // The manifest and the two files that differ. The file with an equal sum is not requested.
    EXPECT_EQ(peer.Requests().size(), 3);
}

TEST_F(FolderSync, ABadManifestOrFolderChangesNothing) {
    const ExpectedLog manifest("[FileSync]Failed parsing manifest"), folder("[FileSync]The folder is refused");
    const std::string sound = ManifestOf({{"changed", "x"}});
    peer.On("", PeerAnswer::Ok("x"));
    // The first five name something that is not a file inside the folder: by climbing up, with
    // slashes or backslashes, by a full path, by the folder itself, or with a null character. The
    // others are cut short or have no list of files. One bad entry refuses the whole manifest.
    for (const std::string& json :
         {ManifestOf({{"../save.json", "x"}}), ManifestOf({{R"(a\\..\\..\\save.json)", "x"}}),
          ManifestOf({{player / "save.json", "x"}}), ManifestOf({{".", "x"}}), ManifestOf({{R"(..\u0000x)", "x"}}),
          sound.substr(0, 20), std::string("{}"), std::string("null"), std::string()}) {
        peer.On("/data/manifest.json", PeerAnswer::Ok(json));
        EXPECT_THAT(Sync(), IsEmpty()) << json;
        // The same manifest gives an empty result from one function but an exception from the
        // other, so their callers have to notice a failure in different ways.
        EXPECT_ANY_THROW(app.Await(sync.RefreshUseSvrFolder(peer.Url(), "data", player))) << json;
    }
    peer.On("", PeerAnswer::Ok(sound));
    // The manifest is sound now, so it is the folder's name that is refused: each of these means
    // the player's folder itself or something outside it, where deleting unlisted files would take
    // the save.
    for (const char* name : {"", "/", ".", "data/..", "../player"}) EXPECT_THAT(Sync(name), IsEmpty()) << name;
    peer.On("/data/manifest.json", PeerAnswer::CutOff());
    EXPECT_FALSE(FileSync::IsSyncSuccessful(Sync()));
    EXPECT_EQ(OnDisk(), before);
}

TEST_F(FolderSync, AManifestMayBeginWithAByteOrderMark) {
    // The three bytes are the UTF-8 mark. The listed file is already on disk with the right sum,
    // so success depends on reading the manifest alone.
    peer.On("/data/manifest.json", PeerAnswer::Ok("\xEF\xBB\xBF" + ManifestOf({{"same", "1"}})));
    EXPECT_TRUE(FileSync::IsSyncSuccessful(Sync()));
}

TEST_F(FolderSync, AFileThatFailsKeepsItsOldCopy) {
    Serve({{"changed", "new"}});
    // The first answer has the wrong sum. The last has the right content but an error status, and
    // that is not accepted either.
    for (const PeerAnswer& answer :
         {PeerAnswer::Ok("forged"), PeerAnswer::CutOff(), PeerAnswer::Status(304), PeerAnswer::Status(500, "new")}) {
        peer.On("/data/changed", answer);
        EXPECT_THAT(Sync(), ElementsAre(Pair(player / "data/changed", FileSyncResult::DownloadFailed)));
        EXPECT_EQ(ReadFile(player / "data/changed"), "old");
    }
}

TEST_F(FolderSync, AServerFillsNeitherMemoryNorDisk) {
    // One such file has 40 MiB and fits, two together do not. The limit is on the sum, and a small
    // file that comes later still gets its place.
    const std::string large(40 << 20, 'x');
    Serve({{"a", large}, {"b", large}, {"small", "fits"}});
    // In the second round the first file is not fetched again, yet the other is still refused:
    // what is already on disk counts towards the sum.
    for (const FileSyncResult first : {FileSyncResult::Downloaded, FileSyncResult::UpToDate}) {
        const auto results = Sync();
        EXPECT_EQ(results.at(player / "data/a"), first);
        EXPECT_EQ(results.at(player / "data/b"), FileSyncResult::DownloadFailed);
        EXPECT_EQ(ReadFile(player / "data/small"), "fits");
    }
    Files many;
    // Counts from 0 to 1000, so there are 1001 files, and the manifest is refused as a whole even
    // though they are all empty.
    for (int file = 0; file <= 1000; ++file) many[std::to_string(file)] = "";
    Serve(many);
    const ExpectedLog refusal("[FileSync]Failed parsing manifest");
    EXPECT_THAT(Sync(), IsEmpty());
}

TEST_F(FolderSync, AFolderInAFilesWayFailsOneSyncOnly) {
    Serve({{"stale", "now a file"}});
    // On disk "stale" is a folder with a file in it, so the new file can't take its place. The
    // sync throws, but it leaves the folder in a state in which the next one succeeds.
    EXPECT_THROW(Sync(), std::filesystem::filesystem_error);
    EXPECT_TRUE(FileSync::IsSyncSuccessful(Sync()));
}

TEST_F(FolderSync, OurServersFolderIsFetchedOnceAndMendedWhenAFileIsLost) {
    const TestServer server;
    const auto refresh = [&] {
        return app.Await(sync.RefreshUseSvrFolder(server.Url() + "/game/x", "RealNameVacation", player));
    };
    const std::vector<std::string> first = refresh();
    // Must stop the test if it fails, since the first element is used below.
    ASSERT_THAT(first, Not(IsEmpty()));
    EXPECT_THAT(refresh(), IsEmpty());
    std::filesystem::remove(first[0]);
    // The function returns the paths that it fetched, so just the lost file is named.
    EXPECT_THAT(refresh(), ElementsAre(first[0]));

    const ExpectedLog conditional("File not changed");
    EXPECT_THAT(app.Await(sync.Refresh(server.Url() + "/game/x", "RealNameVacation")), IsEmpty());
}

TEST_F(FolderSync, ADownloadIsTriedAsOftenAsItIsTold) {
    const auto download = [&](int attempts) {
        HttpDownload downloads(http, app.Need<Workers>());
        return app.Await(downloads.Download(peer.Url("/file"), player / "save.json", true, attempts));
    };
    // The peer has no answer for this address, so each attempt fails. Three attempts and then zero
    // make 4 requests, because zero still means one try.
    EXPECT_FALSE(download(3));
    EXPECT_FALSE(download(0));
    ASSERT_EQ(peer.Requests().size(), 4);
    // The sum of the copy on disk goes along, in capitals, so that a server can answer that
    // nothing has changed.
    EXPECT_EQ(peer.Requests()[0].headers.First("If-None-Match"),
              Miscs::ToUpper(GetHashFromString(HashKind::MD5, "mine")));
    peer.On("/file", PeerAnswer::Ok("theirs"));
    EXPECT_TRUE(download(1));
    EXPECT_EQ(ReadFile(player / "save.json"), "theirs");
}

TEST_F(FolderSync, AnUploadTellsNothingOfThePath) {
    // A quote or a line break in the name could end the header early, so the body below must carry
    // them as %22, %0D and %0A. Only the name is sent, not the folders above it.
    const std::filesystem::path file = player / "a\"b\r\n.log";
    WriteFile(file, "content");
    EXPECT_ANY_THROW(app.Await(HttpUpload::Upload(app, peer.Url("/up"), file)));
    peer.On("/up", PeerAnswer::Ok("thanks"));
    EXPECT_EQ(app.Await(HttpUpload::Upload(app, peer.Url("/up"), file)), "thanks");
    const PeerRequest request = peer.Requests().back();
    // The size of a literal includes its closing null character. That one extra position skips the
    // "=" after "boundary", so the rest is exactly the boundary.
    const std::string boundary =
        request.headers.First("Content-Type")->substr(sizeof "multipart/form-data;charset=utf-8;boundary");
    EXPECT_EQ(request.body, "\r\n--" + boundary +
                                "\r\nContent-Disposition:form-data;name=\"file\";filename=\"a%22b%0D%0A.log\"\r\n"
                                "Content-Type:application/octet-stream\r\n\r\ncontent\r\n--" +
                                boundary + "--\r\n");
}

TEST_F(FolderSync, AnUploadKeepsItsCookiesThroughTheRedirectsOfOneOrigin) {
    ScriptedPeer foreign;
    // The two header names differ only in case, and both cookies have to be taken.
    const auto redirect = [](int status, const std::string& to, const char* cookie, const char* other) {
        return PeerAnswer::Status(status, "", {{"Location", to}, {"Set-Cookie", cookie}, {"set-cookie", other}});
    };
    peer.On("/up", redirect(307, "/again", "id=1; Path=/", "node=a"));
    peer.On("/again", redirect(303, "/done", "id=2", "nameless"));
    peer.On("/done", redirect(302, foreign.Url("/thanks"), "id=3", "node=b"));
    foreign.On("/thanks", PeerAnswer::Ok());
    for (int upload = 0; upload < 2; ++upload)
        app.Await(HttpUpload::Upload(app, peer.Url("/up"), player / "save.json"));

    std::vector<std::string> cookies;
    for (const PeerRequest& request : peer.Requests()) cookies.push_back(request.headers.First("Cookie").value_or(""));
    // The second answer replaces id, leaves node as it was, and its cookie without a value is
    // ignored. The second upload starts with no cookies again, so they last for one upload and not
    // for the app's lifetime.
    EXPECT_THAT(cookies, ElementsAre("", "node=a; id=1", "id=2; node=a", "", "node=a; id=1", "id=2; node=a"));
    // The last redirect sets cookies too, but it leads to another origin, which gets none of them.
    EXPECT_FALSE(foreign.Requests().at(0).headers.First("Cookie"));
}

}  // namespace file_sync_test
