/*
 * Sets the game up before its first scene and saves it at the end. Start fills in the server
 * address and the hooks that other classes read, registers a builder for each scene and loads the
 * logo. The splash builder creates the managers on one shared root object, and SaveForGood runs on
 * quitting. Refuse takes the place of Start and builds just enough to show a message.
 */
#include "game/Game.h"

#include <chrono>

#include "battle/effects/CameraManager.h"
#include "data/ImageManager.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "driver/GameDriver.h"
#include "engine/app/App.h"
#include "engine/app/Driver.h"
#include "engine/engine.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/template/Template.h"
#include "engine/ui/text/Text.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "game/SplashUI.h"
#include "hud/SafeUI.h"
#include "hud/company/IntroDirectionHeroes.h"
#include "hud/company/NpcManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/FirebaseManager.h"
#include "integrations/GameEventManager.h"
#include "integrations/GameSocialManager.h"
#include "integrations/OfferwallManager.h"
#include "integrations/PhotonChatManager.h"
#include "network/Device.h"
#include "network/DontDestroyObject.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/PromotionManager.h"
#include "rules/PurchaseManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "sdk/CrossPromotionSdk.h"
#include "sdk/Host.h"

namespace {

void BuildManagers() {
  // A splash scene that finds the root adds nothing. LogoUI destroys the root when it ends, so a
  // start through the logo gets fresh managers.
  if (DontDestroyObject::Instance()) return;
  auto* root = GameObject::Create("DontDestroyObject");
  root->Add<DontDestroyObject>();
  root->Add<SpecDataManager>();
  root->Add<LanguageManager>();
  root->Add<NetworkManager>();
  root->Add<AssetBundleManager>();
  root->Add<SoundManager>();
  root->Add<ImageManager>();
  root->Add<DataManager>();
  root->Add<GameManager>();
  root->Add<PromotionManager>();
  root->Add<CameraManager>();
  root->Add<RewardManager>();
  root->Add<PurchaseManager>();
  root->Add<QuestManager>();
  root->Add<MissionManager>();
  root->Add<NpcManager>();
  root->Add<AppEventManager>();
  root->Add<PhotonChatManager>();
  root->Add<FirebaseManager>();
  root->Add<OfferwallManager>();
  root->Add<GameEventManager>();
  root->Add<GameSocialManager>();
  root->Add<FacebookManager>();
}

void BuildLogo() {
  if (SplashUI::byItself)
    GameSceneManager::MoveScene(Scene::Splash, false);
  else
    Template::Instantiate("LogoUI", Canvas::Create("LogoCanvas", 0)->object);
}

void BuildSplash() {
  BuildManagers();
  auto* ui = Template::Instantiate<SplashUI>("SplashUI", Canvas::Create("SplashCanvas", 0)->object);
  // Left empty otherwise; SplashUI checks for that wherever it uses the scene of heroes.
  if (ui && !SplashUI::byItself) ui->introDirection = IntroDirectionHeroes::Build();
}

// The last save, and all that wait before it. A server that doesn't answer holds nobody up for
// long.
void SaveForGood() {
  auto* data = DataManager::Instance();
  // Before the data is loaded there is nothing to write, and quitting goes on at once.
  if (!data || !data->IsDataLoaded()) return;
  constexpr auto kLongest = std::chrono::seconds(5);
  const auto end = std::chrono::steady_clock::now() + kLongest;
  // Shared with the callback, which may still come after the wait has been given up and this
  // function has returned.
  auto saved = std::make_shared<bool>(false);
  data->SaveData(DataType::ALL, [saved](bool) { *saved = true; });
  while (!*saved && std::chrono::steady_clock::now() < end) {
    // The reply can only arrive while requests are polled and frames run, so the loop does both
    // itself.
    Http::PollUntilIdle(0.02);
    App::Frame(0.02f, false);
  }
}

// What the program itself brings along.
void MountResources() {
  // With no such folder above the program nothing is mounted.
  if (const auto resources = Files::FindAboveProgram("build/baked/resources"); !resources.empty())
    Files::Mount(resources);
}

}  // namespace

void Game::Refuse(const std::string& reason) {
  MountResources();
  // The one manager made here: the notice needs its texts, and the others have no part in it.
  GameObject::Create("Texts")->Add<LanguageManager>();
  const std::string notice = reason.empty() ? LanguageManager::GetAlreadyRunningText()
                                            : LanguageManager::GetCantOpenText() + "\n" + reason;
  auto* message = MessagePop::ShowPop(notice, LanguageManager::GetConfirmText(), {});
  // The exit hangs on the message being closed. If it couldn't be made, nobody could close it, so
  // the program quits directly.
  if (message)
    message->SetOnCompleteHide([] { App::Quit(1); });
  else
    App::Quit(1);
}

void Game::Start(const std::string& serverUrl) {
  // Cuts the slashes off the end, since paths such as "/images/..." are appended: "host//" becomes
  // "host". If nothing but slashes is given, npos + 1 is 0 and the host is empty.
  NetworkManager::host = serverUrl.substr(0, serverUrl.find_last_not_of('/') + 1);
  AssetBundleManager::url = NetworkManager::GetAssetBundleUrl();
  Orvelle::Host::Server = NetworkManager::host;
  // The services get a hash made with a prefix, not the device id itself.
  Orvelle::Host::DeviceId = Sha256("services" + DeviceId());
  Orvelle::Host::BundleName = StringConst::PACKAGE;
  Orvelle::CrossPromotion::CrossPromotionSdk::OpenPage = GameManager::OpenPage;
  App::onQuit.Add(SaveForGood);
  Text::resolve = [](const std::string& id) {
    // Ids are numbers written as text; atoi turns one that doesn't begin with a number into 0.
    return LanguageManager::GetText(std::atoi(id.c_str()));
  };
  MountResources();
  if (Driver::Running()) {
    TeachDriver();
    // Has to be set before the logo scene loads, because BuildLogo reads it to go straight to the
    // splash.
    SplashUI::byItself = true;
    SafeUI::opensByItself = false;
  }
  World::Register("Logo", BuildLogo);
  World::Register("Splash", BuildSplash);
  World::Register("Main", BuildMainScene);
  // Comes last, once the builders are registered and the resources mounted.
  World::Load("Logo");
}
