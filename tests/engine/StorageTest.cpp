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
    EXPECT_FALSE(WriteFileWhole(root + "/a/b", "a folder stands there"));
    EXPECT_FALSE(WriteFileWhole(path + "/c", "a file stands there"));
    EXPECT_EQ(TextOf(path), "second");
    const std::filesystem::directory_iterator left(root + "/a/b");
    EXPECT_EQ(std::distance(begin(left), end(left)), 1);
    EXPECT_FALSE(ReadFile(root + "/a/b"));
    EXPECT_GT(FreeSpace(root + "/not/there/yet"), 0);
}

TEST_F(StorageTest, SettingsSurviveARunAndADamagedFile) {
    Settings& settings = Settings::Get();
    settings.SetInt("a", 0);
    settings.SetFloat("b", 0.25f);
    settings.SetText("c", "日本\"\n");
    EXPECT_TRUE(settings.Save());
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
    const std::string path = Folders::Persistent() + "/settings.json";
    for (const std::string damage : {"", "{\"a\": 0, \"b\"", "[1]", "\xFF\xFE"}) {
        ASSERT_TRUE(WriteFileWhole(path, damage));
        check();
    }
    settings.Delete("a");
    EXPECT_TRUE(settings.Save());
    settings.Reload();
    EXPECT_FALSE(settings.Has("a"));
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
