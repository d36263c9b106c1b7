#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Ref.h"
#include "story/tutorial/TutorialManager.h"

namespace engine {
class SceneObject;
}
namespace Ostravins::Master {
struct TutorialSequence;
}
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

/// Plays a list of commands of the master data, row by row: what a row does, then what it waits for. What needs a scene
/// of its own is overridden.
class TutorialSequencer : public engine::Referable {
public:
    struct TutorialMasterData {
        std::uint32_t Command = 0, ArgUint = 0;
        std::string ArgStr;  // a name
        std::int32_t ArgInt = 0, ArgInt2 = 0;
        std::uint32_t ArgCrc = 0;
    };

    virtual void Init();
    void SetTutorialManager(TutorialManager* mng) { tutorialManager = mng; }
    /// Begins where that step of the tutorial begins.
    void Start(std::uint32_t firstId);
    void UpdateLogic();
    /// Whether the list has come to its end, or to a gap.
    bool IsEndSequence() const { return isEndSequence; }
    virtual void OnLogicEvent(std::uint32_t eventType) { ariseLogicEventTypeList.push_back(eventType); }
    void OnFinishAdv() { isFinishAdv = true; }
    void OnClickFocusButton();

protected:
    using Data = TutorialMasterData;
    using Rows = Quon::BinarySheet::Accessor<Ostravins::Master::TutorialSequence>;
    static std::shared_ptr<const Rows> GetRows(std::uint32_t sheetId);

    // --- what rows do
    virtual void CommandActionSendRead(const Data& data);
    virtual void CommandActionAdventure(const Data& data);
    virtual void CommandActionTips(const Data& data);
    virtual void CommandActionToHome(const Data& data);
    virtual void CommandActionEntryUI(const Data&) {}
    virtual void CommandActionFocusUI(const Data& data);
    virtual void CommandActionWaitEvent(const Data& data);
    virtual void CommandActionSendDeckSet(const Data&) {}
    virtual void CommandActionReleaseFuncWindow(const Data&) {}
    virtual void CommandActionRemovePlayerPrefsKey(const Data&) {}
    virtual void CommandActionActiveHeaderAndFooter(const Data& data);
    virtual void CommandActionFocusEquipItem(const Data&) {}
    virtual void CommandActionFocusCompositeItem(const Data&) {}
    virtual void CommandActionFocusMaterialItem(const Data&) {}
    virtual void CommandActionFocusDrinkItem(const Data&) {}
    virtual void CommandActionNameEdit(const Data&) {}
    virtual void CommandActionAvatarEdit(const Data&) {}
    virtual void CommandActionUICtrlEvent(const Data&) {}
    virtual void CommandActionSetParam(const Data& data);
    virtual void CommandActionOverrideBtnAction(const Data&) {}
    virtual void CommandActionFooterActive(const Data&) {}
    virtual void CommandActionFocusClose(const Data& data);
    virtual void CommandActionCheckInConnect(const Data& data);
    virtual void CommandActionBackKeyEnable(const Data& data);

    // --- whether they are done
    virtual bool CheckFinishAdventure() { return isFinishAdv; }
    virtual bool CheckFinishTips() { return !isOpenWindow; }
    virtual bool CheckFinishToHome() { return true; }
    virtual bool CheckFinishEntryUI() { return true; }
    virtual bool CheckFinishFocusObj() { return isClickedFocusButton; }
    virtual bool CheckFinishWaitEvent();
    virtual bool CheckFinishSendDeckSet() { return true; }
    virtual bool CheckFinishReleaseFuncWindow() { return !isOpenWindow; }
    virtual bool CheckFinishNameEdit() { return true; }
    virtual bool CheckFinishAvatarEdit() { return true; }
    virtual bool CheckFinishCheckUIParam() { return true; }
    virtual bool CheckFinishCheckInConnect() { return true; }

    /// The player can go on only by tapping that; none is pointed at for no object.
    void FocusButton(engine::SceneObject* object, const Data& data);

    std::shared_ptr<const Rows> accessor;
    engine::Ref<TutorialManager> tutorialManager;
    bool isFinishAdv = false, isOpenWindow = false, isClickedFocusButton = false;
    std::vector<std::uint32_t> ariseLogicEventTypeList;  // since the last check
    std::uint32_t waitLogicEventType = 0;
    TutorialMasterData cacheMasterData;  // of the row that is waited for

private:
    struct Command;
    static const Command& Find(std::uint32_t command);
    std::uint32_t FirstIdToCurId(std::uint32_t firstId);
    bool IsPlayed(const Ostravins::Master::TutorialSequence& restartPoint) const;
    static bool HasItem(std::uint32_t itemId, int num);
    static bool HasLimitedEffect();
    void RunCommand(std::uint32_t id);
    bool CheckFinish();

    std::uint32_t curId = 0;
    bool isEndSequence = false;
};
