/*
 * Shows the picture of an app and leads there on a tap. LoadImage starts a routine that downloads
 * and decodes the picture, puts it on the image and calls ImageLoaded. A tap fixes the app in
 * Chosen, reports it and marks this object as selected; then the app is started if installed, or
 * the parental gate opens. Once the sum is solved, the gate calls OpenStoreLink on the selected
 * object.
 */
#include "services/screens/UIContentBase.h"

#include "engine/Log.h"
#include "engine/device/Machine.h"
#include "engine/device/WebAddress.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/RectTransform.h"
#include "services/device/Ports.h"
#include "services/screens/CPParentalControl.h"
#include "services/screens/UIScreenManager.h"
#include "services/web/ForeignPicture.h"
#include "services/web/Http.h"
#include "services/web/ServiceSettings.h"

namespace {

// In pixels. Of what is hidden nobody can tell.
std::optional<Vector2Int> GetSizeOnScreen(const Image& image) {
    const Camera* camera = Camera::GetMain();
    const Rect place = image.GetBounds();
    if (!camera || place.width <= 0 || place.height <= 0) return {};
    const Vector2 size = camera->WorldToScreen(place.Max()) - camera->WorldToScreen(place.Min());
    // Rounded up, so a picture 100.2 pixels wide is decoded for 101.
    return Vector2Int{static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y))};
}

// Whether the service that counts where players come from will see it.
bool IsClickLink(const std::string& link) {
    const std::string& host = ServiceSettings::Get().clickLinkHost;
    const std::optional<WebAddress> address = WebAddress::Parse(link);
    // Without a configured host no link counts.
    return !host.empty() && address && address->host == host;
}

}  // namespace

void UIContentBase::Describe(Description<UIContentBase>& type) {
    type.Extends<UIClickable>()
        .SceneOnly("Image", &UIContentBase::Image)
        .SceneOnly("Loading", &UIContentBase::Loading)
        .SceneOnly("SetNativeSize", &UIContentBase::SetNativeSize);
}

void UIContentBase::OnDestroyed() { DropPicture(); }

// The picture of one app must never lead to another.
void UIContentBase::Setup(std::shared_ptr<CrossPromoItem> data) {
    loading.Stop();
    // A stopped routine no longer reaches its own Hide, so the loading sign is taken away here.
    if (Loading) Loading->Hide();
    // The same item set again keeps its picture.
    if (data != Data) DropPicture();
    Data = std::move(data);
}

void UIContentBase::LoadImage(const std::string& url) {
    if (url.empty()) return;
    // An earlier download that finished late would otherwise replace the newer picture.
    loading.Stop();
    loading = StartRoutine(*this, Load(url));
}

Routine UIContentBase::Load(std::string url) {
    if (Loading) Loading->Show();
    // Shared with the digest, which may still run after this routine has been stopped.
    const auto loaded = std::make_shared<Picture>();
    // Measured before the wait. At native size no target size is passed on.
    const std::optional<Vector2Int> shown = SetNativeSize ? std::nullopt : GetSizeOnScreen(*Image);
    const auto transfer = Http::Send(
        {.address = url, .mostBytes = ForeignPicture::MostBytes, .digest = [=](const HttpAnswer& answer) {
             *loaded = ForeignPicture::Decode(answer.body, shown);
         }});
    co_await Answered(transfer);
    if (Loading) Loading->Hide();
    // After a failure the previous picture, if there is one, stays in place, and ImageLoaded is
    // not called.
    if (!transfer->GetAnswer().IsGood()) {
        Log::Warning("Load error " + transfer->GetAnswer().error);
        co_return;
    }
    // The picture must be set first: ImageLoaded may ask IsLoaded, as the banner does.
    SetPicture(*loaded);
    ImageLoaded();
}

void UIContentBase::SetPicture(const Picture& loaded) {
    DropPicture();
    Texture2D* texture = Texture2D::Make(loaded.size.x, loaded.size.y);
    std::ranges::copy(loaded.texels, texture->GetPixels().begin());
    picture = Sprite::Make(*texture, {}, {0, 0}, 1);
    Image->sprite = picture;
    Image->color = Color::White();
    if (SetNativeSize) Image->GetPlace().SetSize(picture->GetRectangle().Size());
}

void UIContentBase::DropPicture() {
    if (!picture) return;
    // Left transparent while it has no picture; SetPicture makes it white again.
    if (Image) Image->color = Color::Clear();
    // The texture goes first, because it is reached through the sprite.
    DestroyNow(picture->GetTexture());
    DestroyNow(picture);
}

void UIContentBase::OnPointerClick(const Pointer& pointer) {
    UIClickable::OnPointerClick(pointer);
    OnClick([this] {
        // Checked after the shake, as Data may have been cleared while it ran.
        if (!Data) return;
        Chosen = Data;
        if (AnalyticsManager::Instance) Report(*AnalyticsManager::Instance);
        // Must be set before the gate opens, since the gate asks this object for the store link.
        UIScreenManager::Instance->Selected = this;
        OpenApp();
    });
}

void UIContentBase::Report(const AnalyticsManager& analytics) const {
    analytics.LogEvent(AnalyticsManager::EventTypes::PromoGame, GetGame());
}

void UIContentBase::OpenApp() {
    const std::string& bundle = Data->BasicData.bundle;
    OtherApps& apps = Port<OtherApps>::Get();
    const std::vector<std::string> installed = apps.GetInstalled();
    // An installed app starts at once, with neither a network nor a sum; the rest is only for the
    // way to the store.
    if (std::ranges::find(installed, bundle) != installed.end()) return apps.Start(bundle);
    if (!Machine::IsNetworkReachable()) return UIScreenManager::Instance->ShowNoInternetConnectionPopup();
    if (CPParentalControl::Instance) CPParentalControl::Instance->Show();
}

void UIContentBase::OpenStoreLink() const {
    // Uses Chosen, not Data, so the link fits the app that was tapped even if a new one was set up
    // meanwhile.
    const std::string& bundle = Chosen->BasicData.bundle;
    std::string link = Chosen->GetStoreUrl();
    // Without a store address of its own, the app is looked up in the store by its bundle name.
    if (link.empty()) {
        Log::Info("### UI ICON: Opening app in store");
        link = "market://details?id=" + bundle;
    } else {
        Log::Info("### UI ICON: Opening app in store through attribution [" + link + "]");
        // Only links to the configured host get the name of this game added; others are opened
        // unchanged.
        if (IsClickLink(link)) link += "?pid=" + Port<OtherApps>::Get().GetOwnName() + "&c=icon&af_sub1=";
    }
    Machine::OpenLink(link);
}
