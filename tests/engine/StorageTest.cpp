#include "engine/Storage.h"
#include "tests/support/EmptyFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

using namespace engine;

namespace {

class StorageTest : public testing::Test {
protected:
    StorageTest() {
        Folders::SetRoot(root);
        Settings::Get().Reload();
    }
    ~StorageTest() override { std::filesystem::remove_all(root); }
    static std::string TextOf(const std::string& path) {
        const auto bytes = ReadFile(path);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
    }
    const std::string root = EmptyFolder("storage");
};

TEST_F(StorageTest, WritesFilesWholeOrNotAtAll) {
    const std::string path = root + "/a/b/file";
    EXPECT_TRUE(WriteFileWhole(path, "first", true));
    struct stat about;
    ASSERT_EQ(stat(path.c_str(), &about), 0);
    EXPECT_EQ(about.st_mode & 0777, 0600u);
    EXPECT_TRUE(WriteFileWhole(path, "second"));
    EXPECT_EQ(TextOf(path), "second");
    ASSERT_TRUE(std::filesystem::create_directories(root + "/a/c/mine"));
    EXPECT_TRUE(WriteFileWhole(root + "/a/c", "a folder stood there"));
    EXPECT_EQ(TextOf(root + "/a/c"), "a folder stood there");
    const auto isAside = [](const auto& entry) { return std::filesystem::exists(entry.path() / "mine"); };
    EXPECT_EQ(std::ranges::count_if(std::filesystem::directory_iterator(root + "/a"), isAside), 1) << "it is kept";
    EXPECT_FALSE(WriteFileWhole(path + "/c", "a file stands there"));
    EXPECT_EQ(TextOf(path), "second");
    const std::filesystem::directory_iterator left(root + "/a/b");
    EXPECT_EQ(std::distance(begin(left), end(left)), 1);
    EXPECT_FALSE(ReadFile(root + "/a/b"));
    EXPECT_GT(FreeSpace(root + "/not/there/yet"), 0);
}

TEST_F(StorageTest, AFileInTheWayOfTheSettingsKeepsNobodyOut) {
    ASSERT_TRUE(WriteFileWhole(root + "/persistent", "in the way"));
    Folders::SetRoot(root);
    Settings::Get().SetInt("a", 1);
    EXPECT_TRUE(Settings::Get().Save());
    EXPECT_EQ(TextOf(root + "/persistent.file"), "in the way");
}

TEST_F(StorageTest, SettingsSurviveARunAndADamagedFile) {
    Settings& settings = Settings::Get();
    settings.SetInt("a", 0);
    settings.SetFloat("b", 0.25f);
    settings.SetText("c", "日本\"\n");
    EXPECT_TRUE(settings.Save());
    EXPECT_EQ(settings.GetFloat("a", 5), 0);
    EXPECT_EQ(settings.GetInt("b", 5), 0);
    EXPECT_EQ(settings.GetInt("c", 5), 5) << "a text is no number";
    EXPECT_EQ(settings.GetFloat("c", 5), 5);
    EXPECT_EQ(settings.GetText("a", "none"), "none");
    settings.SetInt("a", 7);  // not saved
    const auto check = [&] {
        settings.Reload();
        EXPECT_TRUE(settings.Has("a"));
        EXPECT_EQ(settings.GetInt("a", 5), 0);
        EXPECT_EQ(settings.GetFloat("b"), 0.25f);
        EXPECT_EQ(settings.GetText("c"), "日本\"\n");
        EXPECT_EQ(settings.GetInt("c", 5), 5);
    };
    check();
    const std::string copies[] = {
        Folders::Persistent() + "/settings.json", Folders::Persistent() + "/settings.copy.json"};
    settings.SetInt("a", 1);
    EXPECT_TRUE(settings.Save());
    ASSERT_TRUE(WriteFileWhole(copies[0], std::string_view("lost")));
    settings.Reload();
    EXPECT_EQ(settings.GetInt("a"), 1) << "the copy is as new";
    settings.SetInt("a", 0);
    EXPECT_TRUE(settings.Save());
    const std::string good = TextOf(copies[0]);
    std::string otherValue = good;
    otherValue[good.find("0.25") + 2] = '7';
    int turn = 0;  // each damage meets another copy: the one before has been made anew
    for (const std::string& damage : {std::string(), std::string("{\"a\": 0, \"b\""), std::string("[1]"),
                                      std::string("\xFF\xFE"), otherValue, good.substr(0, good.size() / 2)}) {
        ASSERT_TRUE(WriteFileWhole(copies[turn++ % 2], damage));
        check();
        for (const std::string& copy : copies) EXPECT_EQ(TextOf(copy), good) << damage;
    }
    settings.SetInt("a", 2);
    EXPECT_TRUE(settings.Save());
    ASSERT_TRUE(WriteFileWhole(copies[0], good));
    settings.Reload();
    EXPECT_EQ(settings.GetInt("a"), 2) << "of two good ones the newer counts";
    ASSERT_TRUE(WriteFileWhole(copies[0], R"({"a": 3})"));
    settings.Reload();
    EXPECT_EQ(settings.GetInt("a"), 3) << "people may write it by hand";
    settings.SetInt("b", 4);
    EXPECT_TRUE(settings.Save());
    for (const auto& [forget, left] : {std::pair(
                                           +[](Settings& all) { all.Delete("a"); }, true),
                                       {+[](Settings& all) { all.DeleteAll(); }, false}}) {
        forget(settings);
        EXPECT_TRUE(settings.Save());
        settings.Reload();
        EXPECT_FALSE(settings.Has("a"));
        EXPECT_EQ(settings.Has("b"), left);
    }
}

TEST_F(StorageTest, SecretsAreReadableByTheirOwnerOnly) {
    Secrets& secrets = Secrets::Get();
    EXPECT_FALSE(secrets.Read("A"));
    ASSERT_TRUE(secrets.Write("A", "s3cret"));
    ASSERT_TRUE(secrets.Write("B", ""));
    EXPECT_EQ(secrets.Read("A"), "s3cret");
    EXPECT_EQ(secrets.Read("B"), "");
    for (const auto& file : std::filesystem::directory_iterator(Folders::Persistent())) {
        EXPECT_EQ(TextOf(file.path()).find("s3cret"), std::string::npos) << file.path();
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file.path();
    }
    for (const char* lost : {"secrets.key", "secrets.json"})
        std::filesystem::remove(Folders::Persistent() + "/" + lost);
    EXPECT_TRUE(secrets.Delete("A"));
    EXPECT_FALSE(secrets.Read("A"));
    EXPECT_EQ(secrets.Read("B"), "");
}

}  // namespace
