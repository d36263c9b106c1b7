/*
 * Checks the small interface parts that lie over or between screens: input locks, a focus guide,
 * sliding and changing panels, registered front pieces, safe area, resolution, sprites and short
 * animations. A test usually builds a component, calls it directly, moves the world's clock with
 * Step or StepSeconds and reads back objects, texts or counters. Whatever takes time has to be
 * given that time first, so the order of calls, steps and expectations matters. Callbacks are
 * bound to an owning object and write into locals of the test. The focus tests add a fixture with
 * a row of three neighbours.
 */
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "home/blacksmith/parts/HomeEquipParamater.h"
#include "tests/support/WorldTest.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ChangeUIController.h"
#include "ui/FrontCanvasManager.h"
#include "ui/HomeBaseUI.h"
#include "ui/InputMask.h"
#include "ui/ResultAnim.h"
#include "ui/SideSlide.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/UILayer.h"
#include "ui/UISafeAreaManager.h"
#include "ui/UIScrollRectSizeController.h"
#include "ui/WebViewManager.h"

using engine::Bind;
using engine::SceneObject;
using engine::Screen;
using engine::Vec2;
using LockType = InputMask::LockType;

class OverlayParts : public WorldTest {
protected:
    // Every box is 100 by 100, so boxes placed 100 apart touch without overlapping. Without a
    // parent the box has none at all, which the focus tests rely on when they lift a whole row.
    static SceneObject* Box(const char* name, Vec2 at, SceneObject* parent = nullptr) {
        SceneObject* box = SceneObject::Make(name, parent);
        box->SetAnchoredPosition(at);
        box->SetSizeDelta({100, 100});
        return box;
    }
};

// --- input mask

TEST_F(OverlayParts, LocksNestAndShowWhatTheyWaitFor) {
    auto* mask = engine::Build<InputMask>();
    // Looks the path up again at each call, because the pictures exist only after Init has been
    // given their templates.
    const auto shows = [mask](const char* path) { return mask->Object()->Find(path)->IsActive(); };
    // A lock taken before Init already blocks input, though there is no picture to show yet. Init
    // then has to catch up and show the picture of the lock that is held.
    mask->LockInput(LockType::LoadingImage);
    EXPECT_TRUE(mask->IsMaskActive());
    EXPECT_FALSE(shows("loadingRoot"));
    mask->Init(engine::Resources::Load<engine::Template>("UI/Common_Loading").get(),
               engine::Resources::Load<engine::Template>("UI/Common_Connecting").get());
    EXPECT_TRUE(shows("loadingRoot"));
    mask->LockInput(LockType::ConnectingImage);
    const std::string connecting = "connectingRoot/connectingAnimRoot/Common_Connecting/";
    EXPECT_TRUE(shows((connecting + "connecting").c_str()));
    EXPECT_FALSE(shows("loadingRoot"));
    // This picture shares connectingRoot with the one before it and differs in the child that is
    // switched on, so both children are checked.
    mask->LockInput(LockType::NowLoadingImage);
    EXPECT_TRUE(shows((connecting + "loading").c_str()));
    EXPECT_FALSE(shows((connecting + "connecting").c_str()));
    // A number cast to the type must be held like any other lock: it leaves connectingRoot showing
    // and takes one unlock of its own.
    mask->LockInput(LockType(9));
    EXPECT_TRUE(shows("connectingRoot"));
    // Locks come off newest first. Four are held here: LoadingImage, ConnectingImage,
    // NowLoadingImage and 9. Two unlocks take away 9 and NowLoadingImage, so the connecting
    // picture is back.
    mask->UnlockInput();
    mask->UnlockInput();
    EXPECT_TRUE(shows((connecting + "connecting").c_str()));
    mask->AllUnLockToTitle();
    EXPECT_FALSE(mask->IsMaskActive());
    // One unlock too many must leave the state at NoLock and not count below zero, or the next
    // lock would be swallowed.
    mask->UnlockInput();
    EXPECT_EQ(mask->NowLockType(), LockType::NoLock);
}

// This lock is made and destroyed before a mask has been built, so both ends of its life must cope
// with there being none.
TEST_F(OverlayParts, AnOwnedLockTakesAwayOnlyItself) {
    { InputMask::Lock nobody(LockType::NoneImage); }
    auto* mask = engine::Build<InputMask>();
    InputMask::Lock kept;
    {
        InputMask::Lock first(LockType::ConnectingImage);
        mask->LockInput(LockType::NoneImage);
        // Three locks are held now, from the bottom: ConnectingImage owned by first, NoneImage
        // without an owner, LoadingImage owned by kept. The end of the block removes the lowest
        // one, so an owner must find its own entry and not simply take the top.
        kept = InputMask::Lock(LockType::LoadingImage);
    }
    EXPECT_EQ(mask->NowLockType(), LockType::LoadingImage);
    // The plain unlock passes over the owned lock on top and removes NoneImage beneath it, which
    // is why kept still holds.
    mask->UnlockInput();
    EXPECT_TRUE(kept.IsHeld());
    mask->UnlockInput();  // there is none without an owner
    EXPECT_TRUE(mask->IsMaskActive());
    // The new lock is built before the assignment lets the old one go, so for a moment both exist.
    // Giving up the old one must not touch the new one.
    kept = InputMask::Lock(LockType::NoneImage);
    EXPECT_EQ(mask->NowLockType(), LockType::NoneImage);
    kept.Release();
    // A second release does nothing; the handle forgets its lock with the first.
    kept.Release();
    EXPECT_FALSE(mask->IsMaskActive());
    SceneObject* screen = Box("screen", {0, 0});
    // With an object as second argument the lock also depends on that object's life. The handle
    // itself stays alive here, so it is the destroyed screen that ends the lock, noticed by the
    // following step.
    kept = InputMask::Lock(LockType::ConnectingImage, screen);
    Step();
    EXPECT_TRUE(mask->IsMaskActive());
    engine::DestroyNow(screen);
    Step();
    EXPECT_FALSE(mask->IsMaskActive()) << "nobody is left who waits";
}

TEST_F(OverlayParts, TheMaskTakesTheTouches) {
    auto* button = engine::Build<engine::Button>();
    auto* mask = engine::Build<InputMask>();
    Step();
    // Press reports whether the touch got through to the button. The first press proves that the
    // button can be reached at all, so that the refusal below can be put down to the lock.
    EXPECT_TRUE(engine::Driver::Press(button->Object()));
    mask->LockInput(LockType::NoneImage);
    EXPECT_FALSE(engine::Driver::Press(button->Object()));
}

// --- focus guide

class FocusGuide : public OverlayParts {
protected:
    // The row has no parent, and its children stand at -100, 0 and 100, which puts target at child
    // index 1. The step lets the new objects settle before a test reads positions.
    FocusGuide() {
        row = Box("row", {0, 200});
        Box("before", {-100, 0}, row);
        target = Box("target", {0, 0}, row);
        Box("after", {100, 0}, row);
        button = target->Add<engine::Button>();
        guide = engine::Build<ButtonFocusGuide>();
        Step();
    }
    SceneObject *row, *target;
    engine::Button* button;
    ButtonFocusGuide* guide;
    int taps = 0;
    // Bound to the guide, the callback counts how often the focused control was used.
    engine::Action Count() {
        return Bind(guide, [this] { ++taps; });
    }
};

TEST_F(FocusGuide, LiftsAControlAndPutsItBack) {
    const engine::Vec3 place = target->Position();
    guide->FocusButton("target", 0, 50, true, Tavro::NameId("Right"), Count());
    EXPECT_TRUE(target->IsBelow(guide->Object()));
    EXPECT_EQ(target->Position(), place);
    EXPECT_EQ(row->Child(1)->Name(), "replacedDummyObj");
    const SceneObject* marker = guide->Object()->Find("focusObj");
    EXPECT_EQ(marker->Position(), place + engine::Vec3(0, 50, 0));
    EXPECT_EQ(marker->LocalScale().x, -1);
    EXPECT_NEAR(marker->LocalEuler().z, 90, 1e-3f);
    Step();
    EXPECT_TRUE(engine::Driver::Press(target));
    EXPECT_EQ(taps, 1);

    guide->Close();
    EXPECT_EQ(row->Child(1), target);
    EXPECT_EQ(row->ChildCount(), 3u);
    EXPECT_EQ(target->Position(), place);
    Step();
    // The button works as before, but the guide's callback has been taken off it, so the count
    // stays at 1.
    EXPECT_TRUE(engine::Driver::Press(target));
    EXPECT_EQ(taps, 1);

    // An object without a parent has no row to return to. The reference tells whether it outlived
    // Close, and it must end up without a parent again, not left under the guide.
    const engine::Ref<SceneObject> root = row;
    guide->FocusObject(row, 0, 0, true, 0);
    guide->Close();
    Step();
    ASSERT_TRUE(root);
    EXPECT_FALSE(root->Parent()) << "as before";
}

TEST_F(FocusGuide, LeavesAGapInARowThatLaysItselfOut) {
    row->Add<engine::LayoutGroup>()->direction = engine::LayoutGroup::Direction::Horizontal;
    Step(2);
    const engine::Vec3 place = target->Position(), next = row->Find("after")->Position();
    guide->FocusObject(target, 0, 0, true, 0);
    Step(2);
    EXPECT_EQ(target->Position(), place);
    EXPECT_EQ(row->Find("after")->Position(), next);
    guide->Close();
    Step(2);
    EXPECT_EQ(target->Position(), place);
    EXPECT_EQ(row->Find("after")->Position(), next);
}

TEST_F(FocusGuide, ATabCountsWhenItIsChosenAndTheMarkerPointsAsAsked) {
    SceneObject* after = row->Find("after");
    auto* tab = after->Add<engine::Toggle>();
    tab->SetIsOn(false);
    const SceneObject* marker = guide->Object()->Find("focusObj");
    // For each direction: the marker's turn in degrees and its mirroring on x. Right and Mirror
    // are flipped with -1; Mirror and Top both stand at 0 degrees and differ only in the flip.
    const std::tuple<const char*, float, float> ways[] = {
        {"Left", 270, 1}, {"Right", 90, -1}, {"Mirror", 0, -1}, {"Top", 0, 1}};
    for (const auto& [way, angle, side] : ways) {
        guide->FocusButton(after, 0, 0, false, Tavro::NameId(way), Count());
        EXPECT_NEAR(marker->LocalEuler().z, angle, 1e-3f) << way;
        EXPECT_EQ(marker->LocalScale().x, side) << way;
    }
    // Switching on counts and switching off does not, which makes two. The tab was focused four
    // times above, so callbacks that piled up would give eight.
    for (const bool isOn : {true, false, true}) tab->SetIsOn(isOn);
    EXPECT_EQ(taps, 2);
    guide->Close();
    for (const bool isOn : {false, true}) tab->SetIsOn(isOn);
    EXPECT_EQ(taps, 2) << "nobody listens any more";
}

TEST_F(FocusGuide, ASecondFocusReturnsTheFirst) {
    guide->FocusObject(target, 0, 0, true, 0);
    guide->FocusObject(row->Find("after"), 0, 0, true, 0);
    EXPECT_EQ(target->Parent(), row);
    // The reference does not keep the object alive; it turns empty when the object is destroyed.
    engine::Ref<SceneObject> lifted = guide->Object()->Find("focusObjRoot/after");
    ASSERT_TRUE(lifted);
    engine::DestroyNow(row);
    guide->Close();
    Step();
    EXPECT_FALSE(lifted) << "nobody is left to take it back";
}

TEST_F(FocusGuide, WithoutTheMaskNothingMoves) {
    guide->FocusObject("target", 5, 0, false, 0);
    EXPECT_EQ(target->Parent(), row);
    EXPECT_TRUE(guide->Object()->IsActive());
    EXPECT_FALSE(guide->Object()->Find("maskObj")->IsActive()) << "all else can be pressed as well";
    guide->Close();
    // A name that is not found leaves the guide closed, instead of showing a marker that points at
    // nothing.
    guide->FocusObject("nobody", 5, 0, false, 0);
    EXPECT_FALSE(guide->Object()->IsActive());
}

// --- panels

TEST_F(OverlayParts, ALayerDimsWhatLiesBelowIt) {
    using enum UILayer::MaskType;
    auto* layer = engine::Build<UILayer>();
    const auto* mask = layer->Object()->GetInChildren<ChangeSpriteImage>(true)->Image();
    std::string shades;
    for (const bool isSlow : {false, true})
        for (const auto& [type, takesPointer, alpha] :
             {std::tuple(Alpha40, true, 1.0f), {None, false, 0.0f}, {Alpha60, true, 1.0f}, {Alpha0, true, 0.0f}}) {
            layer->SetMaskType(type, isSlow);
            StepSeconds(0.2);
            EXPECT_EQ(mask->takesPointer, takesPointer) << static_cast<int>(type);
            EXPECT_EQ(mask->GetColor().a, alpha) << static_cast<int>(type);
            if (alpha > 0) shades += mask->sprite->Name() + ' ';
        }
    // The last byte of a name is its alpha: 66 is 102 of 255, or 40 percent, and 99 is 153 of 255,
    // or 60 percent. The pair appears twice, once for each speed.
    EXPECT_EQ(shades, "#00000066 #00000099 #00000066 #00000099 ");
}

TEST_F(OverlayParts, WhatSlidesOutComesBackToItsPlaceHoweverOftenItIsCutShort) {
    SceneObject *left = Box("left", {-100, 50}), *right = Box("right", {150, 0});
    SideSlide slide(0.05);
    std::string told;
    const auto go = [&](bool out, double seconds) {
        // The null among the right-hand objects must be passed over.
        slide.Slide(left, {left}, {right, nullptr}, out, Bind(left, [&told, out] { told += out ? "out " : "in "; }));
        StepSeconds(seconds);
    };
    go(true, 0.1);
    EXPECT_LT(left->AnchoredPosition().x, -100);
    EXPECT_GT(right->AnchoredPosition().x, 150);
    // Both earlier slides are cut off by the next call and must not report, so a single "out " is
    // told. The target is reckoned from the place where the object first rested, not from where it
    // was caught, or the shift would grow with each interruption.
    go(false, 0.1);
    go(true, 0.4);
    EXPECT_EQ(std::exchange(told, ""), "out ");
    EXPECT_TRUE(slide.IsOut() && slide.IsFinished());
    EXPECT_EQ(left->AnchoredPosition(), Vec2(-100 - SideSlide::Distance, 50));
    go(false, 0.4);
    EXPECT_EQ(left->AnchoredPosition(), Vec2(-100, 50));
    // The jumps move at once, with no step between call and check, and share the remembered places
    // with the slides. They add nothing to told.
    slide.JumpOut({left}, {right});
    EXPECT_EQ(right->AnchoredPosition(), Vec2(150 + SideSlide::Distance, 0));
    EXPECT_EQ(left->AnchoredPosition(), Vec2(-100 - SideSlide::Distance, 50));
    slide.JumpIn({left}, {right});
    EXPECT_EQ(right->AnchoredPosition(), Vec2(150, 0));
    // With nothing to move, the callback still comes, and at once. A caller that waits for it
    // would otherwise wait for ever.
    slide.Slide(left, {}, {nullptr}, true, Bind(left, [&told] { told += "nothing"; }));
    EXPECT_EQ(told, "in nothing");
}

TEST_F(OverlayParts, AListMakesRoomForABarBelowIt) {
    auto* size = engine::Build<UIScrollRectSizeController>();
    const SceneObject* list = size->Object()->Find("scrollRect");
    ASSERT_TRUE(list);
    size->SetScrollListSize(-90, 60);
    size->ResetScrollRectOffset();
    // These edges are the base that later offsets are measured from.
    const Vec2 top = list->OffsetMax(), bottom = list->OffsetMin();
    size->SetScrollRectOffset(0, 120);
    EXPECT_EQ(list->OffsetMax(), top);
    EXPECT_EQ(list->OffsetMin(), bottom + Vec2(0, 120));
    // Offsets replace each other and do not add up: the 120 from the call before is gone and the
    // lower edge is back at its base.
    size->SetScrollRectOffset(30, 0);
    EXPECT_EQ(list->OffsetMax(), top - Vec2(0, 30));
    EXPECT_EQ(list->OffsetMin(), bottom);
}

TEST_F(OverlayParts, AListAndItsMaskReachFromEdgeToEdge) {
    SceneObject *mask = Box("mask", {0, 0}), *list = Box("list", {0, 0});
    // Heights are the distance between the two edge markers: 400 - (-300) = 700 for the mask and
    // 380 - (-350) = 730 for the list. The list's place is listTop less maskTop: 30 - 0 and 380 -
    // 400 = -20.
    HomeBaseUI::SetScrollListSize(mask, list, Box("maskTop", {0, 400}), Box("listTop", {30, 380}),
                                  Box("maskBottom", {0, -300}), Box("listBottom", {0, -350}));
    EXPECT_EQ(mask->SizeDelta(), Vec2(0, 700));
    EXPECT_EQ(list->SizeDelta(), Vec2(0, 730));
    EXPECT_EQ(list->AnchoredPosition(), Vec2(30, -20));
}

TEST_F(OverlayParts, WeaponsTellHowTheirElementsHitAndTheRestHowTheyGuard) {
    Ostravins::BaseParameter now, next, max;
    now.Str = 1, now.Def = 2, now.Int = 3, now.Tec = 4, now.Cri = 5, next.Str = 99;
    now.FireAttack = 11, now.WaterAttack = 12, now.WindAttack = 13, now.EarthAttack = 14, now.LightAttack = 15;
    now.DarkAttack = 16, next.WindAttack = 33;
    now.FireResist = 21, now.WaterResist = 22, now.WindResist = 23, now.EarthResist = 24, now.LightResist = 25;
    now.DarkResist = 26, next.DarkResist = 46;
    std::vector<engine::Ref<HomeEquipParamater>> rows;
    // Eleven rows: five basic values followed by six elements.
    for (int i = 0; i < 11; ++i) rows.emplace_back(engine::Build<HomeEquipParamater>());
    const auto tell = [&](Ostravins::EquipGroup group) {
        HomeBaseUI::SetParamater(group, rows, now, next, max);
        std::string all;
        for (const auto& row : rows) all += TextsOf(*row->Object()) + ", ";
        return all;
    };
    // A gain is told for elements alone: wind goes from 13 to 33, hence +20, while the jump of Str
    // from 1 to 99 leaves no trace. For armour the same six rows are filled from the resistances,
    // where dark goes from 26 to 46.
    EXPECT_EQ(tell(Ostravins::EquipGroup::Weapon), "1, 2, 3, 4, 5%, 11%, 12%, 13% | +20%, 14%, 15%, 16%, ");
    EXPECT_EQ(tell(Ostravins::EquipGroup::Armor), "1, 2, 3, 4, 5%, 21%, 22%, 23%, 24%, 25%, 26% | +20%, ");
}

TEST_F(OverlayParts, PanelsChangeOneAfterTheOther) {
    auto* controller = engine::Build<ChangeUIController>();
    std::vector<engine::Ref<BaseChangeUI>> panels{
        engine::Build<BaseChangeUI>(), engine::Build<BaseChangeUI>(), engine::Build<BaseChangeUI>()};
    const auto shown = [&] {
        std::string all;
        for (const auto& panel : panels) all += panel->Object()->IsActive() ? '1' : '0';
        return all;
    };
    controller->SetChangeUIList(panels, 2);
    EXPECT_EQ(shown(), "001");
    controller->SetChangeUIList(panels, 0);
    EXPECT_EQ(shown(), "100");
    std::string calls;
    // The callback notes whether the new panel is already up. It reads 0, so the call comes before
    // the panel is shown and its content can still be prepared.
    controller->ChangeUI(1, Bind(controller, [&] { calls += panels[1]->Object()->IsActive() ? '1' : '0'; }));
    StepSeconds(0.1);
    EXPECT_EQ(calls, "");
    StepSeconds(0.4);
    EXPECT_EQ(calls, "0");
    EXPECT_EQ(shown(), "010");
    controller->ChangeUI(2, Bind(controller, [&] { calls += 'a'; }));
    // A change that is overtaken is completed at once, so its callback is not lost: a is told
    // immediately and b after its own time.
    controller->ChangeUI(0, Bind(controller, [&] { calls += 'b'; }));  // finishes the one that runs
    EXPECT_EQ(calls, "0a");
    StepSeconds(0.5);
    EXPECT_EQ(calls, "0ab");
    EXPECT_EQ(shown(), "100");
}

TEST_F(OverlayParts, AMovedRowSlidesAndItsLastWayCounts) {
    auto* row = engine::Build<UIMoveController>();
    const auto x = [row] { return row->Object()->AnchoredPosition().x; };
    row->MovePosition({100, 0, 0}, 1, engine::Ease::Linear);
    StepSeconds(0.5);
    EXPECT_NEAR(x(), 50, 2);
    // The first move still had half a second to run towards 100. Waiting a full second shows that
    // it was stopped and does not pull the row away again.
    row->MovePosition({0, 0, 0}, 0.1f, engine::Ease::Linear);
    StepSeconds(1);
    EXPECT_EQ(x(), 0);
    // A duration of 0 sets the place within the call, without a step.
    row->MovePosition({-30, 0, 0}, 0, engine::Ease::Linear);
    EXPECT_EQ(x(), -30);
}

TEST_F(OverlayParts, DragsAreJudgedByTheirLongerAxis) {
    struct Judge : FlickChangeUIController {
        Judge() { horizontalJudgmentValue = 20, verticalJudgmentValue = 40; }
    };
    auto* judge = SceneObject::Make("judge")->Add<Judge>();
    // The longer axis picks the limit, 20 across or 40 down, and the sign does not matter. Here 30
    // down is longer than 12 across but below 40. A tie counts as vertical, so 30 and 30 fails,
    // while 30 and 29 is horizontal and passes 20.
    EXPECT_FALSE(judge->Judgment({12, -30}));
    EXPECT_FALSE(judge->Judgment({30, 30}));
    EXPECT_TRUE(judge->Judgment({30, 29}));
    EXPECT_TRUE(judge->Judgment({0, -41}));
}

// --- front canvas

TEST_F(OverlayParts, ScreensRegisterPiecesUnderTheirClass) {
    auto* front = engine::Build<FrontCanvasManager>();
    // The class is part of the key, so two screens can use the same name without meeting.
    const auto& own = typeid(OverlayParts);
    const auto& other = typeid(FocusGuide);
    EXPECT_EQ(front->GetFrontUiFindIndex(own, "Label"), -1);
    SceneObject *label = Box("x", {0, 0}), *badge = Box("y", {0, 0});
    front->SetFrontUI(own, label, "Label");
    EXPECT_EQ(front->Get(own, "Label"), label);
    EXPECT_EQ(front->Get(other, "Label"), nullptr);
    // Registers badge for one class and hangs it below a piece that belongs to another.
    front->SetFrontUI(other, badge, "Badge", own, "Label", true, false);
    EXPECT_EQ(badge->Parent(), label);
    SceneObject* second = Box("z", {0, 0});
    // Registering a name again replaces the piece. The old label is no longer reached through the
    // manager, so hiding the class's pieces affects second and leaves badge under the old label
    // alone.
    front->SetFrontUI(own, second, "Label");
    EXPECT_EQ(front->Get(own, "Label"), second);
    EXPECT_TRUE(front->SetActiveUI(own, false));
    EXPECT_FALSE(second->IsActiveSelf());
    EXPECT_TRUE(badge->IsActiveSelf());
    EXPECT_FALSE(front->SetActiveUI(typeid(int), true));
    // The name exists, but under the other class, so nothing is found and the call says so.
    EXPECT_FALSE(front->SetActiveUI(own, "Badge", true));
}

// --- safe area and resolution

TEST_F(OverlayParts, TheSafeAreaReachesIntoTheTopInset) {
    UISafeAreaManager area;
    const auto topOf = [&](int height, float inset, float below) {
        Screen::SetSize(720, height);
        Screen::SetSafeArea({0, below, 720, static_cast<float>(height) - inset - below});
        area.CalculateSafeArea();
        return area.SafeAreaAnchorMax().y * static_cast<float>(height);
    };
    // The safe area ends at 2460 and the result is 88 higher; below, 1220 becomes 1264, which is
    // 44 higher. Both are the same share of the screen's height.
    EXPECT_NEAR(topOf(2560, 100, 0), 2548, 0.01f);
    EXPECT_FALSE(area.IsOutSideBottom());
    EXPECT_NEAR(topOf(1280, 60, 30), 1264, 0.01f);
    EXPECT_TRUE(area.IsOutSideBottom());
    // The true value leaves out that extra reach: 1280 - 60 = 1220.
    EXPECT_NEAR(area.TrueSafeAreaAnchorMax().y * 1280, 1220, 0.01f);
    area.SetDefaultSafeArea();
    EXPECT_EQ(area.SafeAreaAnchorMax(), Vec2(1, 1));
}

TEST_F(OverlayParts, TheResolutionFollowsTheDensityAndTheOption) {
    Screen::SetSize(1080, 1920);
    Screen::SetDpi(480);
    ScreenDpiController controller;
    controller.Init();
    controller.SetResolution(1);
    // Option 1 gives three quarters of the width at scale 1, which is 733 below. The height keeps
    // the screen's shape and is cut to a whole number: 1920 * 550 / 1080 = 977.7.
    EXPECT_EQ(std::pair(Screen::Width(), Screen::Height()), std::pair(550, 977));
    // An option that does not exist falls back to scale 1.
    controller.SetResolution(7);
    EXPECT_EQ(controller.UserSettingScale(), 1);
    EXPECT_EQ(Screen::Width(), 733);
}

TEST_F(OverlayParts, ARectangleIsFittedToTheScreensShape) {
    Screen::SetSize(1080, 2160);
    auto* fit = engine::Build<UICanvasScalerSimulator>();
    using Mode = UICanvasScalerSimulator::ScreenMatchModeType;
    const auto size = [&](Mode mode) { return fit->SetScreenMatchMode(mode), fit->Object()->SizeDelta(); };
    // The screen is twice as high as wide, so a width of 720 goes with 1440 and a height of 1280
    // with 640. On such a tall screen Expand agrees with MatchWidth and Shrink with MatchHeight.
    EXPECT_NEAR(size(Mode::Expand).y, 1440, 0.01f);
    EXPECT_NEAR(size(Mode::Shrink).x, 640, 0.01f);
    EXPECT_NEAR(size(Mode::MatchHeight).x, 640, 0.01f);
    EXPECT_NEAR(size(Mode::MatchWidth).y, 1440, 0.01f);
}

// --- sprites and small animations

TEST_F(OverlayParts, SpriteTables) {
    const SpriteScriptableObject table("icons", R"({"sprites": ["sword", "item_*"], "material": "Atlas"})");
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    // The star stands for any ending, so item_7 is found though it is not listed by that name.
    EXPECT_TRUE(table.GetSpriteAndMaterial("item_7", sprite, material));
    EXPECT_EQ(sprite->Name(), "item_7");
    EXPECT_EQ(sprite, table.GetSprite("item_7"));
    EXPECT_EQ(material->Name(), "Atlas");
    // A miss clears both results, so nothing from the earlier hit can be used by mistake.
    EXPECT_FALSE(table.GetSpriteAndMaterial("bow", sprite, material));
    EXPECT_EQ(sprite, nullptr);
    EXPECT_EQ(material, nullptr);
    EXPECT_EQ(table.GetSprite(""), nullptr);
    EXPECT_ANY_THROW(SpriteScriptableObject("broken", "{"));
}

TEST_F(OverlayParts, AnUnknownSpriteHidesTheImage) {
    auto* changer = engine::Build<ChangeSpriteImage>();
    auto* image = changer->Image();
    changer->SetImageSprite("3");
    EXPECT_EQ(image->GetSprite()->Name(), "3");
    // One index below the range and one above it. Setting 0 first shows that a valid sprite brings
    // the image back, so each failure is seen on its own.
    for (const int index : {-1, 16}) {
        changer->SetImageSprite(0);
        EXPECT_TRUE(image->IsEnabled());
        changer->SetImageSprite(index);
        EXPECT_FALSE(image->IsEnabled());
    }
    changer->SetIsNativeSize(true);
    // A sprite handed over directly sets the size, but does not switch the image on again after
    // the failed index.
    changer->SetImageSprite(std::make_shared<engine::Sprite>("a", Vec2(30, 40)));
    EXPECT_FALSE(image->IsEnabled());
    EXPECT_EQ(image->Object()->SizeDelta(), Vec2(30, 40));

    auto* data = engine::Build<ChangeImageData>();
    data->Object()->SetAnchoredPosition({5, 5});
    data->ChangeSprite(1);
    EXPECT_EQ(data->Object()->AnchoredPosition(), Vec2(5, 5));
    SceneObject* room = Box("room", {0, 0});
    room->SetSizeDelta({300, 200});
    data->Object()->SetParent(room, false);
    data->SetImageDatas({{.anchorType = ChangeImageData::AnchorType::Strech}});
    data->ChangeSprite(0);
    EXPECT_EQ(data->Object()->Size(), Vec2(300, 200)) << "as large as its room";
    // The list has a single entry, so index 1 hides the image and index 0 shows it. The final
    // place is 7, 0: the shift counts from the anchor and not from the earlier 5, 5.
    data->SetImageDatas({{.addPos = {7, 0, 0}, .anchorType = ChangeImageData::AnchorType::Center}});
    data->ChangeSprite(1);
    EXPECT_FALSE(data->Image()->IsEnabled());
    data->ChangeSprite(0);
    EXPECT_TRUE(data->Image()->IsEnabled());
    EXPECT_EQ(data->Object()->AnchoredPosition(), Vec2(7, 0));

    auto* raw = engine::Build<ChangeTextureRawImage>();
    raw->SetImageTexture(3);
    EXPECT_EQ(raw->Image()->texture, "3");
    raw->SetImageTexture("unknown");
    EXPECT_FALSE(raw->Image()->IsEnabled());
    raw->SetImageTexture(std::make_shared<engine::Sprite>("a"));
    EXPECT_EQ(raw->Image()->texture, "a");
    EXPECT_FALSE(raw->Image()->IsEnabled());
}

TEST_F(OverlayParts, AWebPageOpensAndCloses) {
    auto* manager = Quon::WebViewManager::Instance();
    int opened = 0;
    // Before Init the request is dropped, not kept for later: opened is still 1 after the second
    // Open.
    manager->Open(Bind(manager, [&] { ++opened; }));
    StepSeconds(1);
    EXPECT_EQ(opened, 0);
    manager->Init();
    manager->Open(Bind(manager, [&] { ++opened; }));
    // The view exists as soon as Open returns but stays hidden until the opening is over, when the
    // callback comes too.
    EXPECT_FALSE(engine::WebView::All().at(0)->isVisible);
    StepSeconds(0.6);
    EXPECT_EQ(opened, 1);
    EXPECT_TRUE(engine::WebView::All().at(0)->isVisible);
    manager->Close();
    manager->Close();
    Step();
    EXPECT_TRUE(engine::WebView::All().empty());
}

TEST_F(OverlayParts, ATextAppearsLetterByLetter) {
    auto* text = engine::Build<SinglyApperedText>();
    const auto shown = [&] { return text->Object()->Get<engine::Text>()->GetText(); };
    text->Init("冒険へ!");
    // Two letters are due after 0.11 seconds and one after 0.06. These characters take several
    // bytes each, so the text has to be cut between characters and not between bytes.
    text->UpdateLogic(0.11f);
    EXPECT_EQ(shown(), "冒険");
    EXPECT_FALSE(text->IsFinish());
    text->UpdateLogic(1);
    EXPECT_EQ(shown(), "冒険へ!");
    EXPECT_TRUE(text->IsFinish());
    // Init clears the time as well as the text; a second left over from before would show the
    // whole word at once.
    text->Init("はい");
    EXPECT_EQ(shown(), "");
    text->UpdateLogic(0.06f);
    EXPECT_EQ(shown(), "は") << "from its beginning";
    text->UpdateLogic(1);
    EXPECT_EQ(shown(), "はい") << "also after a longer one";
}

TEST_F(OverlayParts, ASkippedClipStillTellsItsEnd) {
    auto* anim = engine::Build<ResultAnim>();
    int ends = 0;
    anim->SetFinishCallback(Bind(anim, [&] { ++ends; }));
    anim->StartAnim(true);
    EXPECT_FALSE(anim->IsFinish());
    Step(2);
    // Skipping must still report the end, and just once, or whoever waits for the result would
    // hang.
    anim->Skip();
    Step(2);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(anim->IsFinish());
    EXPECT_FALSE(anim->Object()->IsActive());
}
