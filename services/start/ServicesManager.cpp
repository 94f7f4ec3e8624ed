/*
 * Starts the services in a fixed order and keeps the failure of one from stopping the others.
 * Initialize prepares the folder for files, sets the services up and then runs the catalogue and
 * the sign-in through ContinueRunning. Analytics and notifications wait for the check of the app
 * services, which reports to ServicesChecked.
 */
#include "services/start/ServicesManager.h"

#include "serializer/WithoutSavedForm.h"
#include "services/device/Ports.h"
#include "services/reports/AnalyticsManager.h"
#include "services/reports/NotificationManager.h"
#include "services/web/AppsflyerManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/DatabaseManager.h"
#include "services/web/Http.h"
#include "services/web/LocalData.h"
#include "services/web/StorageManager.h"

namespace {

// One that fails costs nobody but itself. Nor does one that isn't there.
template <class Service>
void Start(void (Service::*step)()) {
    // Takes the step as a pointer to a method, from which the compiler also learns whose Instance
    // to look up.
    if (Service* service = Service::Instance) Guarded(service, [&] { (service->*step)(); });
}

}  // namespace

void ServicesManager::Describe(Description<ServicesManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void ServicesManager::Initialize() {
    // Sets the Tag that ServicesChecked puts before its lines.
    BaseManager::Initialize();
    // The folder has to exist before Http and the services are pointed at it.
    LocalData::MakeFolder();
    Http::SetFilesFolder(LocalData::GetPath());
    Start(&AppsflyerManager::Initialize);
    Start(&StorageManager::Initialize);
    Start(&DatabaseManager::Initialize);
    Start(&CrossPromoManager::Initialize);
    Start(&AuthenticationManager::Initialize);
    ContinueRunning();
    Port<AppServices>::Get().Check({this, &ServicesManager::ServicesChecked});
    // Says that the steps above were gone through, not that all of them succeeded.
    IsInitialized = true;
}

// The catalogue listens for what becomes of the user. A second run would tell everything twice.
void ServicesManager::ContinueRunning() {
    const AuthenticationManager* users = AuthenticationManager::Instance;
    const DatabaseManager* catalogue = DatabaseManager::Instance;
    // One of the two still running is enough to leave both alone.
    if ((users && users->IsRunning()) || (catalogue && catalogue->IsRunning())) return;
    Start(&DatabaseManager::StartUp);
    Start(&AuthenticationManager::StartUp);
}

void ServicesManager::ServicesChecked(int status) {
    // Without the app services only analytics and notifications are left out; the rest has been
    // started already.
    if (status != AppServices::Available)
        return Log::Info(
            Tag + "Not all dependencies of the app services could be resolved: " + std::to_string(status));
    Log::Info(Tag + "The dependencies of the app services are checked");
    Start(&AnalyticsManager::Initialize);
    Start(&NotificationManager::Initialize);
    Log::Info(Tag + "They are all there");
}
