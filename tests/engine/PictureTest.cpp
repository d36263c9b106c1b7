#include "engine/Picture.h"
#include "engine/PictureArea.h"

#include <gmock/gmock.h>

#include "engine/Canvas.h"
#include "engine/ColorCode.h"
#include "engine/Device.h"
#include "engine/Dressing.h"
#include "engine/Letters.h"
#include "engine/Paint.h"
#include "engine/TextTints.h"
#include "tests/support/DrawnTest.h"
#include "tests/support/Drawing.h"

using namespace engine;

namespace {

class Pictures : public DrawnTest {
protected:
    static SceneObject* Box(const char* name, Rect place, SceneObject* parent = nullptr) {
        SceneObject* box = SceneObject::Make(name, parent);
        box->SetAnchoredPosition({place.x, place.y});
        box->SetSizeDelta(place.Size());
        return box;
    }
};

class Mark : public Component {
public:
    void OnPicture(PictureArea& area) { area.Disc(area.place.Center(), 10, Black); }
};

class Plate : public Component {
public:
    void OnPicture(PictureArea& area) { area.Round(area.place, 0.2f * area.place.width, Black); }
};

/// Where its rows are pressed doesn't change meanwhile, and a single picture has them in their places.
TEST_F(Pictures, LetTheRowsOfAListRiseForWhoeverFollowsThem) {
    SceneObject* list = Box("list", {0, 0, 300, 600});
    const auto* scroll = list->Add<ScrollRect>();
    for (const float y : {-50.0f, -250.0f}) Box("row", {0, y, 40, 40}, scroll->content)->Add<Mark>();
    Drawing drawing;
    const auto seen = [&](bool isFollowed) {
        drawing.Draw(isFollowed);
        std::string rows;
        for (const SceneObject* row : {scroll->content->Child(0), scroll->content->Child(1)})
            rows += (drawing.At(Vec2(row->ToWorld()[3])) & 255) < 60 ? 'x' : '.';
        return rows;
    };
    EXPECT_EQ(seen(false), "xx");
    Step(2);
    EXPECT_EQ(seen(true), "..") << "they come";
    std::string all;
    for (int frame = 0; frame < 12; ++frame) Step(), all += seen(true) + " ";
    EXPECT_THAT(all, testing::HasSubstr("x. ")) << "the upper one first: " << all;
    EXPECT_THAT(all, testing::EndsWith("xx ")) << "within 0.2 s";
}

TEST_F(Pictures, RoundEachCornerOfAPlate) {
    Box("pane", {0, 0, 400, 400})->Add<Image>();
    Box("plate", {0, 0, 100, 100})->Add<Plate>();
    Draw();
    for (const Vec2 side : {Vec2(-1, -1), {-1, 1}, {1, -1}, {1, 1}}) {
        for (const Vec2 inside : {Vec2(32, 45), {45, 32}})
            EXPECT_LT(Darkest(side * inside, {2, 2}), 50) << side.x << side.y;
        EXPECT_GT(Darkest(side * 48.0f, {2, 2}), 200) << side.x << side.y;
    }
}

TEST_F(Pictures, ShowTextsMasksAndDialogs) {
    SceneObject* pane = Box("pane", {0, 0, 400, 400});
    pane->Add<Image>();
    pane->Add<Mask>();
    Text* text = Box("text", {0, 100, 300, 60}, pane)->Add<Text>();
    text->fontSize = 40;
    text->SetText("日本語 → ★");  // no single font has all of these
    Box("hidden", {0, -300, 300, 100}, pane)->Add<Image>()->SetColor(Black);
    Box("mark", {0, 0, 40, 40}, pane)->Add<Mark>();
    SceneObject::Make("world")->Add<Mark>();
    Draw();
    EXPECT_GT(Darkest({-150, 150}), 240);
    EXPECT_LT(Darkest({0, 100}, {120, 40}), 100) << "no text; is fonts-mplus installed?";
    EXPECT_GT(Darkest({0, -300}), 200) << "masked";
    EXPECT_EQ(Darkest({0, 0}), 0) << "draws itself";

    SceneObject* catcher = SceneObject::Make("catcher");
    catcher->Stretch();
    catcher->Add<Image>()->SetColor(Clear);
    Draw();
    EXPECT_GT(Darkest({150, 150}), 240) << "what only takes taps isn't seen";
    SceneObject* dialog = Box("dialog", {-150, 150, 60, 60});
    dialog->Add<Image>();
    dialog->Add<Backdrop>();
    Draw();
    EXPECT_LT(Darkest({150, 150}), 200) << "dimmed";
    EXPECT_GT(Darkest({-150, 140}), 220);

    EXPECT_FALSE(Picture::Save("/nowhere/picture.png"));
    EXPECT_TRUE(HasComplaint("/nowhere/picture.png"));
}

TEST_F(Pictures, ALookIsDrawnAsItIsWritten) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    const std::string black = R"("color": "#000000")",
                      half = R"({"points": [[0, 0], [0.5, 0], [0.5, 1], [0, 1]], )" + black + "}";
    struct Case {
        std::string look, seen;  // how dark its left, its right, its lower, its upper part and its middle are
        Vec2 size{60, 60};
    };
    const std::vector<Case> cases{
        {R"({"shape": "box", )" + black + "}", "#####"},
        {half, "#.###"},
        {R"({"look": )" + half + R"(, "flip": true})", ".####"},
        {R"({"look": )" + half + R"(, "turn": 90})", "###.#"},
        {R"({"look": )" + half + R"(, "in": [0, 0, 0.5, 0.5]})", "#...."},
        {R"({"shape": "box", "in": [0, 0, 1, 0.4], )" + black + "}", "..#.."},
        {R"({"shape": "box", "in": [0, 0, 0.4, 1], )" + black + "}", "#...."},
        {R"({"shape": "box", "fills": true, )" + black + "}", "#####", {60, 24}},
        {R"({"shape": "box", )" + black + "}", "..###", {60, 24}},
        {R"({"shape": "box", "color": ["#000000", "#ffffff"]})", "++#++"},
        {R"({"shape": "box", "alpha": 0.5, )" + black + "}", "+++++"},
        {R"({"look": {"shape": "box", "color": "$2"}, "colors": ["#ffffff", "#000000"]})", "#####"},
        {R"([{"shape": "box", )" + black + R"(}, {"shape": "disc", "color": "#ffffff"}])", "....."},
        {R"({"shape": "diamond", )" + black + "}", "#####"},
        {R"({"shape": "triangle", )" + black + "}", "..###"},
        {R"({"shape": "drop", )" + black + "}", "#####"},
        {R"({"shape": "heart", )" + black + "}", "###+#"},
        {R"({"shape": "ring", "width": 0.3, )" + black + "}", "####."},
        {R"({"shape": "frame", "width": 0.3, )" + black + "}", "####."},
        {R"({"shape": "glow", )" + black + "}", "++++#"},
        {R"({"shape": "disc", "in": [0.3, 0.3, 0.4, 0.4], "edge": "#000000", "edgeWidth": 1.2, "color": "#ffffff"})",
         "####."},
        {R"({"stroke": [[0, 0.85], [1, 0.85]], "width": 0.2, )" + black + "}", "...#."},
        {R"({"stroke": [[0, 0.85], [1, 0.85]], "widths": [1, 0.02], )" + black + "}", "#..#."},
        {R"({"glyph": "⬛"})", "#####"},
        {R"({"glyph": "⬛", "tint": "#ffffff"})", "+++++"},
        {R"({"word": "MMMM", )" + black + "}", "##..+"}};
    const auto place = [](std::size_t i) {
        return Vec2(static_cast<float>(i % 12) * 58 - 330, static_cast<float>(i / 12) * 80 - 80);
    };
    for (std::size_t i = 0; i < cases.size(); ++i)
        Box("look", {place(i).x, place(i).y, cases[i].size.x, cases[i].size.y})
            ->Add<Image>()
            ->SetSprite(std::make_shared<Sprite>("", cases[i].size, cases[i].look));
    Draw();
    for (std::size_t i = 0; i < cases.size(); ++i) {
        std::string found;
        for (const Vec2 part : {Vec2(-1, 0), {1, 0}, {0, -1}, {0, 1}, {0, 0}}) {
            const int darkest = Darkest(place(i) + part * cases[i].size / 3.0f);
            found += darkest < 70 ? '#' : darkest > 200 ? '.' : '+';
        }
        EXPECT_EQ(found, cases[i].seen) << cases[i].look;
    }
}

TEST_F(Pictures, WordsOnAKeyStandBesideItsPicture) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    SceneObject* key = Box("key", {0, 0, 200, 60});
    key->Add<Image>();
    key->Add<Button>();
    key->Add<Appearance>()->look = R"({"part": "key", "icon": {"shape": "box", "color": "#000000"}})";
    Text* words = Box("words", {0, 0, 200, 60}, key)->Add<Text>();
    words->fontSize = 24;
    words->SetText("MM");
    Draw();
    std::string seen;
    for (const float x : {-67, -27, 5, 45, 80}) seen += Darkest({x, 0}, {10, 30}) < 110 ? '#' : '.';
    EXPECT_EQ(seen, "#.##.");

    key->SetSizeDelta({100, 120});
    words->Object()->SetSizeDelta({100, 120});
    Draw();
    EXPECT_LT(Darkest({0, 25}, {4, 20}), 50) << "above them on a tall one";
    EXPECT_LT(Darkest({0, -38}, {30, 10}), 110);

    SceneObject* named = Box("named", {0, 200, 200, 60});
    named->Add<Image>();
    named->Add<Button>();
    named->Add<Label>()->label = "MM";
    Draw();
    EXPECT_LT(Darkest({-10, 200}, {8, 20}), 110);
    EXPECT_LT(Darkest({10, 200}, {8, 20}), 110) << "what has no words of its own is called in its middle";
    EXPECT_GT(Darkest({-45, 200}, {20, 20}), 110);
    EXPECT_GT(Darkest({45, 200}, {20, 20}), 110);

    Box("mark", {0, -200, 200, 60})->Add<Label>()->label = "MM";
    Draw();
    EXPECT_LT(Darkest({-10, -200}, {8, 20}), 110) << "also what is no key";
}

TEST_F(Pictures, AKeyTellsWhyItCannotBeUsed) {
    SceneObject* key = Box("key", {0, 0, 200, 60});
    key->Add<Image>();
    auto* button = key->Add<Button>();
    key->Add<Label>()->whyOff = "MMMMMM";
    Text* words = Box("words", {0, 0, 200, 60}, key)->Add<Text>();
    words->fontSize = 24;
    words->SetText("MM");
    Draw();
    EXPECT_GT(Darkest({0, -14}, {40, 6}), 180);
    button->SetInteractable(false);
    Draw();
    EXPECT_LT(Darkest({0, -14}, {40, 6}), 150);
    EXPECT_LT(Darkest({0, 13}, {20, 10}), 150) << "above it is still what it is called";
}

class Pane : public Component {
public:
    void OnPicture(PictureArea& area) {
        const auto paint = [&] { area.Fill(area.place, Black); };
        area.Within({area.place.x, area.place.y, area.place.width / 4, area.place.height}, paint);
        area.Fill({area.place.x + area.place.width / 2, area.place.y, area.place.width / 4, area.place.height}, Black);
    }
};

TEST_F(Pictures, WhatIsCutToABoxLeavesTheRestWhole) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    Box("cut", {0, 0, 200, 60})->Add<Pane>();
    Draw();
    std::string seen;
    for (const float x : {-75, -25, 25, 75}) seen += Darkest({x, 0}) < 50 ? '#' : '.';
    EXPECT_EQ(seen, "#.#.");
}

TEST_F(Pictures, ABubbleComesWithItsWords) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    const auto countDark = [this] {
        Draw();
        int dark = 0;
        for (float x = -150; x < 150; x += 2) dark += Darkest({x, 0}, {2, 120}) < 200;
        return dark;
    };
    SceneObject* bubble = Box("bubble", {0, 0, 200, 80});
    bubble->Add<Image>()->SetSprite(std::make_shared<Sprite>("", Vec2(200, 80), R"("bubble")"));
    Text* words = Box("words", {0, 0, 100, 40}, bubble)->Add<Text>();
    EXPECT_EQ(countDark(), 0) << "nobody speaks yet";
    words->SetText("Hm");
    EXPECT_GT(countDark(), 90) << "wider than the word";
}

TEST_F(Pictures, WordsStandWhereTheyAreAligned) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    const auto place = [](int align) { return Vec2(align % 3 * 210 - 210, 140 - align / 3 * 140); };
    for (const char* words : {"MM", "MM<br>MM<br>MM"}) {
        std::vector<SceneObject*> boxes;
        for (int align = 0; align < 9; ++align) {
            boxes.push_back(Box("text", {place(align).x, place(align).y, 180, 120}));
            Text* text = boxes.back()->Add<Text>();
            text->fontSize = 30;
            text->align = static_cast<TextAlign>(align);
            text->SetText(words);
        }
        Draw();
        for (int align = 0; align < 9; ++align)
            for (int part = 0; part < 9; ++part) {
                const Vec2 middle = place(align) + Vec2(part % 3 * 60 - 60, 40 - part / 3 * 40);
                const bool isMeant = std::string_view(words) == "MM" ? part == align : part % 3 == align % 3;
                EXPECT_EQ(Darkest(middle, {40, 24}) < 150, isMeant) << words << " " << align << " " << part;
                EXPECT_GT(Darkest(place(align) + Vec2(part < 4 ? -99 : 99, 0), {10, 120}), 150) << "outside " << align;
            }
        for (SceneObject* box : boxes) DestroyNow(box);
    }
}

TEST_F(Pictures, WordsWithoutRoomAreCutBeforeNobodyCanReadThem) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    Text* text = Box("text", {0, 0, 70, 24})->Add<Text>();
    text->align = TextAlign::MiddleLeft;
    text->fontSize = 20;
    text->SetText("HHHHHHHHHHHH");
    Draw();
    EXPECT_LT(Darkest({-25, 5}, {16, 2}), 150) << "as high as can be read";
    EXPECT_GT(Darkest({45, 0}, {16, 24}), 200) << "no wider than its room";
}

TEST_F(Pictures, WideLettersBreakALineWhereThereIsRoomForAnother) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    Text* text = Box("text", {0, 0, 110, 60})->Add<Text>();
    text->align = TextAlign::MiddleLeft;
    text->fontSize = 18;
    text->SetText("MMMMM MMMMM");
    Draw();
    for (const float y : {11, -11}) EXPECT_LT(Darkest({-10, y}, {60, 6}), 150) << y;
}

TEST_F(Pictures, WordsThatFitAreWholeInASmallWindowToo) {
    Screen::SetSize(720, 1280);
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    const float room = Letters::Width("HHHHHHHH", 18, Weight::Regular);
    Text* text = Box("text", {0, 0, room, 24})->Add<Text>();
    text->fontSize = 22;
    text->SetText("HHHHHHHH");
    for (const int width : {432, 504, 540, 576, 648, 720}) {
        Bitmap picture(width, width * 16 / 9);
        MemorySheet sheet(picture.pixels.data(), picture.width, picture.height, picture.width);
        Paint::DrawScreen(sheet);
        const auto isDark = [&](float x) {  // a little above the dots of what is cut
            const float unit = static_cast<float>(width) / 720;
            const auto row = static_cast<int>(static_cast<float>(picture.height) / 2 - 3 * unit);
            return (picture.pixels.at(static_cast<std::size_t>(row * width + std::lround((360 + x) * unit))) & 255) <
                   150;
        };
        bool hasLast = false;
        for (float x = room / 2 - 12; x < room / 2; ++x) hasLast |= isDark(x);
        EXPECT_TRUE(hasLast) << width;
    }
}

/// Two pictures of the screen, of which only the things that have changed between them may differ.
TEST_F(Pictures, AControlShowsWhatHasBecomeOfIt) {
    struct Case {
        const char* name;
        std::function<std::function<void()>(SceneObject&)> make;  // gives what changes it
    };
    const auto withText = [](SceneObject& object, const char* words) {
        Text* text = SceneObject::Make("words", &object)->Add<Text>();
        text->Object()->SetSizeDelta(object.Size());
        text->fontSize = 24;
        text->SetText(words);
        return text;
    };
    const std::vector<Case> cases{
        {"a button that can't be used now",
         [&](SceneObject& object) {
             withText(object, "Buy");
             return [button = object.Add<Button>()] { button->interactable = false; };
         }},
        {"a pressed one",
         [&](SceneObject& object) {
             withText(object, "Buy");
             object.Add<Button>();
             const Vec2 at(object.Position());
             return [at] { Input::FeedTouch(0, at, TouchPhase::Began); };
         }},
        {"a tab that is chosen",
         [&](SceneObject& object) {
             withText(object, "Swords");
             return [toggle = object.Add<Toggle>()] { toggle->SetIsOn(true); };
         }},
        {"a slider", [](SceneObject& object) { return [s = object.Add<Slider>()] { s->SetValue(0.3f); }; }},
        {"a bar",
         [](SceneObject& object) {
             auto* bar = object.Add<Scrollbar>();
             bar->size = 0.5f;
             return [bar] { bar->value = 1; };
         }},
        {"a gauge",
         [](SceneObject& object) {
             auto* image = object.Get<Image>();
             image->type = Image::Type::Filled;
             return [image] { image->fillAmount = 0.5f; };
         }},
        {"a field that is written in",
         [&](SceneObject& object) {
             auto* field = object.Add<InputField>();
             field->textComponent = withText(object, "");
             return [field] { field->SetText("Mira"); };
         }},
        {"a word in another colour",
         [&](SceneObject& object) {
             return [text = withText(object, "Pay 30")] { text->SetText("Pay <color=#ff0000>30</color>"); };
         }},
        {"one more star",
         [&](SceneObject& object) { return [text = withText(object, "★★")] { text->SetText("★★★"); }; }},
        {"a thing whose picture nobody has seen yet",
         [](SceneObject& object) {
             auto* image = object.Get<Image>();
             image->SetSprite(
                 std::make_shared<Sprite>("Iron sword", Vec2(60, 60), R"({"shape": "disc", "color": "red"})"));
             return [image] { image->SetColor({0.1f, 0.1f, 0.1f, 1}); };
         }},
        {"nothing at all", [](SceneObject&) { return [] {}; }},
    };
    Box("pane", {0, 0, 700, 1200})->Add<Image>();
    std::vector<std::function<void()>> changes;
    std::vector<Vec2> places;
    for (const Case& one : cases) {
        places.push_back({places.size() % 3 * 220.0f - 220, 400 - places.size() / 3 * 120.0f});
        SceneObject* object = Box("thing", {places.back().x, places.back().y, 180, 60});
        object->Add<Image>();
        changes.push_back(one.make(*object));
    }
    Step();
    Drawing screen;
    screen.Draw();
    const Bitmap before = screen.Picture();
    for (const auto& change : changes) change();
    Step();
    screen.Draw();
    for (std::size_t i = 0; i < cases.size(); ++i) {
        int changed = 0;
        for (int y = -20; y < 20; ++y)
            for (int x = -50; x < 50; ++x) {
                const auto at = static_cast<std::size_t>((320 - places[i].y / 2 + y) * 360 + 180 + places[i].x / 2 + x);
                changed += screen.Picture().pixels[at] != before.pixels[at];
            }
        if (i + 1 == cases.size()) EXPECT_EQ(changed, 0) << cases[i].name;
        else EXPECT_GT(changed, 20) << cases[i].name;
    }
}

/// Nothing is drawn beyond its box, but for a shadow; what is made of wood or paper fills it.
TEST_F(Pictures, EachElementIsAsLargeAsItsBox) {
    const auto look = [](const char* text) {
        return [text](SceneObject& object) {
            object.Add<Image>()->SetSprite(std::make_shared<Sprite>("", object.Size(), text));
        };
    };
    const auto control = [](auto add) {
        return [add](SceneObject& object) {
            object.Add<Image>();
            add(object);
        };
    };
    const std::pair<std::string, std::function<void(SceneObject&)>> elements[] = {
        {"panel", look(R"("panel")")}, {"window", look(R"("window")")}, {"band", look(R"("band")")},
        {"card", look(R"("card")")}, {"slot", look(R"("slot")")}, {"plate", look(R"("plate")")},
        {"tray", look(R"("tray")")}, {"pill", look(R"("pill")")}, {"key", look(R"("key")")},
        {"mainKey", look(R"("mainKey")")}, {"tab", look(R"("tab")")}, {"frame", look(R"("frame")")},
        {"a round shape", look(R"({"shape": "round", "fills": true, "color": "#ff0000"})")},
        {"a button", control([](SceneObject& object) { object.Add<Button>(); })},
        {"a chosen tab", control([](SceneObject& object) { object.Add<Toggle>()->SetIsOn(true); })},
        {"a field", control([](SceneObject& object) { object.Add<InputField>(); })}};
    Box("pane", {0, 0, 700, 1200})->Add<Image>();
    Drawing screen;
    for (const Vec2 size : {Vec2(240, 80), {80, 240}}) {
        Step();
        screen.Draw();
        const Bitmap before = screen.Picture();
        for (const auto& [name, make] : elements) {
            SceneObject* object = Box("element", {60, 140, size.x, size.y});
            make(*object);
            Step();
            screen.Draw();
            Vec2 least{1e3f, 1e3f}, most{-1e3f, -1e3f};  // in units from its middle
            for (std::size_t i = 0; i < before.pixels.size(); ++i) {
                if (screen.Picture().pixels[i] == before.pixels[i]) continue;
                const Vec2 at(static_cast<float>(i % 360) * 2 - 360 - 60, 640 - static_cast<float>(i / 360) * 2 - 140);
                least = glm::min(least, at), most = glm::max(most, at);
            }
            for (const int side : {0, 1}) {
                EXPECT_NEAR(least[side], -size[side] / 2, 12) << name << side;
                EXPECT_NEAR(most[side], size[side] / 2, 12) << name << side;
            }
            DestroyNow(object);
        }
    }
}

/// Each goes on from a third to two thirds. What changes is told from left to right, or from top to bottom.
TEST_F(Pictures, AGaugeIsFilledAsFarAsItsValue) {
    Box("pane", {0, 0, 700, 600})->Add<Image>();
    struct Case {
        const char* name;
        Vec2 size;
        std::string changes;
        std::function<std::function<void(float)>(SceneObject&)> make;  // gives what sets it
    };
    const auto filled = [](Color color) {
        return [color](SceneObject& object) {
            Image* image = object.Get<Image>();
            image->type = Image::Type::Filled;
            image->SetColor(color);
            return [image](float value) { image->fillAmount = value; };
        };
    };
    const auto scrolled = [](SceneObject& object) {
        auto* bar = object.Add<Scrollbar>();
        bar->size = 1 / 3.0f;
        return [bar](float value) { bar->value = (value - 1 / 3.0f) * 3 / 2; };
    };
    const std::vector<Case> cases{
        {"a gauge", {180, 20}, ".#.", filled(Black)},
        {"an upright one, shaded as a whole", {20, 180}, ".##", filled(Black)},
        {"a shade", {120, 120}, ".#.", filled({0, 0, 0, 0.5f})},
        {"a bar that only shows",
         {180, 20},
         ".#.",
         [](SceneObject& object) {
             auto* slider = object.Add<Slider>();
             slider->interactable = false;
             return [slider](float value) { slider->SetValue(value); };
         }},
        {"a list's bar", {180, 20}, "##.", scrolled},
        {"an upright one", {20, 180}, ".##", scrolled},
    };
    const auto place = [](std::size_t i) { return Vec2(static_cast<float>(i) * 110 - 280, i % 2 ? 120 : -120); };
    std::vector<std::function<void(float)>> all;
    for (std::size_t i = 0; i < cases.size(); ++i) {
        SceneObject* object = Box("thing", {place(i).x, place(i).y, cases[i].size.x, cases[i].size.y});
        object->Add<Image>();
        all.push_back(cases[i].make(*object));
        all.back()(1 / 3.0f);
    }
    Step();
    Drawing screen;
    screen.Draw();
    const Bitmap before = screen.Picture();
    for (const auto& set : all) set(2 / 3.0f);
    Step();
    screen.Draw();
    for (std::size_t i = 0; i < cases.size(); ++i) {
        std::string changes;
        for (int part = -1; part <= 1; ++part) {
            const bool isUpright = cases[i].size.y >= cases[i].size.x;
            const Vec2 at = place(i) + (isUpright ? Vec2(0, -part) : Vec2(part, 0)) * cases[i].size / 3.0f;
            int changed = 0;
            for (int y = -3; y <= 3; ++y)
                for (int x = -3; x <= 3; ++x) {
                    const auto pixel = static_cast<std::size_t>(
                        (320 - static_cast<int>(at.y / 2) + y) * 360 + 180 + static_cast<int>(at.x / 2) + x);
                    changed += screen.Picture().pixels[pixel] != before.pixels[pixel];
                }
            changes += changed > 5 ? '#' : '.';
        }
        EXPECT_EQ(changes, cases[i].changes) << cases[i].name;
    }
}

/// On paper as on wood: what a box is made of decides about the ink.
TEST_F(Pictures, WordsCanBeReadOnWhateverTheyStand) {
    Box("pane", {0, 0, 700, 1200})->Add<Image>();
    struct Case {
        std::string part, color;
        Vec2 at;
    };
    std::vector<Case> cases;
    for (const std::string part :
         {R"("panel")", R"("window")", R"("band")", R"("card")", R"("slot")", R"("plate")", R"("tray")", R"("pill")",
          R"("key")", R"("mainKey")", R"("softKey")", R"("tab")", R"("bubble")", R"("bar")", R"("wallpaper")",
          R"({"shape": "box", "color": "#f0f0e0"})", R"({"shape": "box", "color": "#203040"})"})
        for (const char* color : {"#ffffff", "#000000", "#ffd34d"}) {
            const auto number = static_cast<float>(cases.size());
            const Vec2 at{std::fmod(number, 3.0f) * 220 - 220, 570 - std::floor(number / 3) * 72};
            cases.push_back({part, color, at});
            SceneObject* box = Box("box", {at.x, at.y, 200, 70});
            box->Add<Image>()->SetSprite(std::make_shared<Sprite>("", Vec2(200, 70), part));
            Text* text = Box("text", {0, 0, 180, 60}, box)->Add<Text>();
            text->fontSize = 44;
            ParseColorCode(color, text->color);
            text->SetText("MMMM");
        }
    Step();
    Drawing screen;
    screen.Draw();
    const Bitmap& picture = screen.Picture();
    const float unit = static_cast<float>(picture.width) / 720;
    for (const Case& one : cases) {
        int darkest = 255, lightest = 0;
        for (float y = -10; y < 10; ++y)
            for (float x = -40; x < 40; ++x) {
                const Vec2 at(360 + one.at.x + x, 640 - one.at.y - y);
                const Pixel pixel =
                    picture.pixels[static_cast<std::size_t>(at.y * unit) * static_cast<std::size_t>(picture.width) +
                                   static_cast<std::size_t>(at.x * unit)];
                const int light =
                    static_cast<int>((pixel >> 16 & 255) * 3 + (pixel >> 8 & 255) * 6 + (pixel & 255)) / 10;
                darkest = std::min(darkest, light);
                lightest = std::max(lightest, light);
            }
        EXPECT_GT(lightest - darkest, 80) << one.color << " on a " << one.part;
    }
}

TEST(Texts, AreColouredWhereTheirTagsSay) {
    SceneObject* object = SceneObject::Make("text");
    Text* text = object->Add<Text>();
    text->SetText("Pay <color=#ff0000>3<color=nothing>0</color></color> of <color=yellow><size=9>9</size></color><br>");
    const std::string plain = text->PlainText();
    ASSERT_EQ(plain, "Pay 30 of 9\n");
    std::string told;
    for (const auto& [begin, end, color] : TintsOf(text->text))
        told += plain.substr(begin, end - begin) + (color == Color(1, 0, 0, 1) ? " red, " : " yellow, ");
    EXPECT_EQ(told, "3 red, 0 red, 9 yellow, ");
    text->SetText("<#ffffffff>#1 <b>of</b> <#3> <mark>two</mark> <two>");
    EXPECT_EQ(text->PlainText(), "#1 of  two <two>");
    text->SetText("</color>5 < 6 <color=red>and open");
    ASSERT_EQ(TintsOf(text->text).size(), 1u);
    EXPECT_EQ(text->PlainText().substr(TintsOf(text->text)[0].begin), "and open");
    Destroy(object);
}

TEST(Letters, WideSignsThatNoFontHasAreWrittenAsUsualOnes) {
    for (const auto& [wide, usual] : {std::pair("20％", "20%"), {"ＡＢｚ～", "ABz~"}})
        EXPECT_EQ(Letters::Width(wide, 24, Weight::Bold), Letters::Width(usual, 24, Weight::Bold)) << usual;
}

TEST(Letters, ASignWithoutWidthHidesNoOther) {
    for (const char* line : {"Ann\u200D, ready?", "\u200BAnn"})
        EXPECT_TRUE(Letters::Line(line, 24, Weight::Regular)) << line;
}

TEST(ColorCodes, AreTwoLettersAColourOrOneOrAName) {
    const auto read = [](std::string_view code) {
        Color color{0, 0, 0, 0};
        if (!ParseColorCode(code, color)) return color == Color(0, 0, 0, 0) ? std::string("none") : "half read";
        std::string told;
        for (int i = 0; i < 4; ++i) told += std::to_string(std::lround(color[i] * 255)) + ' ';
        return told;
    };
    for (const auto& [code, told] :
         {std::pair("#ff8000", "255 128 0 255 "),
          {"#FF800040", "255 128 0 64 "},
          {"#f80", "255 136 0 255 "},
          {"#f804", "255 136 0 68 "},
          {"orange", "255 165 0 255 "},
          {"", "none"},
          {"#", "none"},
          {"#f", "none"},
          {"#ff", "none"},
          {"#ff800", "none"},
          {"#ff80001", "none"},
          {"#ff80000001", "none"},
          {"#ff80g0", "none"},
          {"#ff80 0", "none"},
          {"ff8000", "none"},
          {"Orange", "none"}})
        EXPECT_EQ(read(code), told) << code;
}

TEST_F(Pictures, TellOfAPageThatOpenedOutsideTheGame) {
    constexpr Vec2 place{0, -480};
    Device::Get().OpenPage("https://example.invalid/share");
    Draw();
    EXPECT_LT(Darkest(place), 100);
    StepSeconds(9);
    Draw();
    EXPECT_GT(Darkest(place), 200);
}

}  // namespace
