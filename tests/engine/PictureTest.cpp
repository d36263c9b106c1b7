#include "engine/Picture.h"

#include <png.h>

#include <filesystem>

#include "engine/Canvas.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

class Pictures : public WorldTest {
protected:
    Pictures() { Screen::SetSize(360, 640); }
    ~Pictures() override { std::filesystem::remove(path); }

    static SceneObject* Box(const char* name, Rect place, SceneObject* parent = nullptr) {
        SceneObject* box = SceneObject::Make(name, parent);
        box->SetAnchoredPosition({place.x, place.y});
        box->SetSizeDelta(place.Size());
        return box;
    }
    void Draw() {
        ASSERT_TRUE(Picture::Save(path));
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        ASSERT_TRUE(png_image_begin_read_from_file(&image, path.c_str()));
        image.format = PNG_FORMAT_GRAY;
        ASSERT_EQ(image.width, 360u);
        ASSERT_EQ(image.height, 640u);
        pixels.resize(360 * 640);
        ASSERT_TRUE(png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr));
    }
    /// The darkest pixel of a box around a point, in units from the middle of the screen.
    int Darkest(Vec2 middle, Vec2 size = {4, 4}) const {
        int darkest = 255;
        for (float y = middle.y - size.y / 2; y < middle.y + size.y / 2; y += 2)
            for (float x = middle.x - size.x / 2; x < middle.x + size.x / 2; x += 2)
                darkest = std::min<int>(
                    darkest,
                    pixels[static_cast<std::size_t>(320 - y / 2) * 360 + static_cast<std::size_t>(180 + x / 2)]);
        return darkest;
    }

    const std::string path =
        (std::filesystem::temp_directory_path() / ("picture" + std::to_string(getpid()) + ".png")).string();
    std::vector<png_byte> pixels;
};

class Mark : public Component {
public:
    void OnPicture(PictureArea& area) { area.Disc(area.place.Center(), 10, Black); }
};

TEST_F(Pictures, ShowTextsMasksAndLocks) {
    SceneObject* pane = Box("pane", {0, 0, 400, 400});
    pane->Add<Image>();
    pane->Add<Mask>();
    Text* text = Box("text", {0, 100, 300, 60}, pane)->Add<Text>();
    text->fontSize = 40;
    text->SetText("日本語");
    Box("hidden", {0, -300, 300, 100}, pane)->Add<Image>()->SetColor(Black);
    Box("mark", {0, 0, 40, 40}, pane)->Add<Mark>();
    SceneObject::Make("world")->Add<Mark>();
    Draw();
    EXPECT_GT(Darkest({-150, 150}), 240);
    EXPECT_LT(Darkest({0, 100}, {120, 40}), 100) << "no text; is fonts-ipafont-gothic installed?";
    EXPECT_GT(Darkest({0, -300}), 200) << "masked";
    EXPECT_EQ(Darkest({0, 0}), 0) << "draws itself";

    SceneObject* lock = SceneObject::Make("lock");
    lock->Stretch();
    lock->Add<Image>()->SetColor(Clear);
    SceneObject* dialog = Box("dialog", {-150, 150, 60, 60}, lock);
    dialog->Add<Image>();
    Draw();
    EXPECT_LT(Darkest({150, 150}), 200) << "dimmed";
    EXPECT_GT(Darkest({-150, 140}), 240);

    EXPECT_FALSE(Picture::Save("/nowhere/picture.png"));
    EXPECT_TRUE(HasComplaint("/nowhere/picture.png"));
}

}  // namespace
