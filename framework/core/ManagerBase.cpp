/*
 * The default hooks only note which runner called, so an override that skips its base leaves
 * GetManagerRunner with the runner of an earlier hook, or with none.
 */
#include "framework/core/ManagerBase.h"

#include "framework/core/ManagerRunner.h"

void ManagerBase::Describe(Description<ManagerBase>& type) {
    type.Extends<DataAsset>().Designers("GetManagerRunner", &ManagerBase::GetManagerRunner);
}

void ManagerBase::HandleAwake(ManagerRunner& runner) { managerRunner = &runner; }
void ManagerBase::HandleStart(ManagerRunner& runner) { managerRunner = &runner; }
void ManagerBase::HandleUpdate(ManagerRunner& runner) { managerRunner = &runner; }
void ManagerBase::HandleLateUpdate(ManagerRunner& runner) { managerRunner = &runner; }

ManagerRunner* ManagerBase::GetManagerRunner() const { return managerRunner; }
