/*
 * Checks three ways to get at shared objects: a locator keyed by type, a list of templates keyed
 * by name, and a loader that builds services with factories. The loader finds factories in its
 * object tree and makes a service either on start or when it is first requested. Clock counts its
 * instances, which lets the tests prove that no service is built twice.
 */
#include "engine/resources/Template.h"
#include "foundation/services/BaseServiceLoader.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "support/CapturedLog.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct IGreeter {
  virtual ~IGreeter() = default;
};
struct Greeter : IGreeter {};

TEST(ServiceLocatorTest, FindsAServiceByTheTypeItWasRegisteredAs) {
  ServiceLocator services;
  auto greeter = std::make_shared<Greeter>();
  EXPECT_FALSE(services.Contains<IGreeter>());
  services.RegisterService<IGreeter>(greeter);
  EXPECT_EQ(&services.GetService<IGreeter>(), greeter.get());
  // A type that is already taken is refused, even for the same object.
  EXPECT_THROW(services.RegisterService<IGreeter>(greeter), std::logic_error);
  // The key is the exact type used at registration, so the concrete class is not found.
  EXPECT_FALSE(services.Contains<Greeter>());
  services.RemoveService<IGreeter>();
  try {
    services.GetService<IGreeter>();
    // Reached only if the lookup fails to throw; without it such a return would pass unnoticed.
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "Service game::(anonymous namespace)::IGreeter not found");
  }
}

TEST(ResourceServiceTest, HandsOutTemplatesById) {
  auto list = std::make_shared<ResourcePrefabsList>();
  list->Items.resize(2);
  list->Items[0].dataName = "ClanJoinRequestRow";
  list->Items[1].dataName = "SendLivesRequestRow";
  list->Items[1].prefab = engine::BuildTemplate(engine::Json::Parse(R"({"name": "Row"})"), "test");
  ResourceServiceImpl service(list);
  // The getter finds its entry by dataName. A name that is not in the list gives null.
  EXPECT_EQ(service.GetSendLivesRequestRow(), list->Items[1].prefab);
  EXPECT_EQ(service.GetMemberRow(), nullptr);
}

struct Clock : IService {
  // Shared by all tests in the process, so SetUp of the loader tests sets it back to 0.
  static inline int made = 0;
  Clock() { ++made; }
};
struct Calendar : IService {};

class ClockFactory : public engine::Component, public IServiceFactory {
 public:
  std::shared_ptr<IService> CreateService(BaseServiceLoader&) override { return std::make_shared<Clock>(); }
  // Lets the loader match a requested type to this factory without creating the service first.
  std::type_index GetServiceType() const override { return typeid(Clock); }
};
ENGINE_COMPONENT(ClockFactory);

class ServiceLoaderTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Clock::made = 0;
  }
  // The argument is pasted into the template as JSON, so it must be the bare word true or false.
  BaseServiceLoader& Load(const char* autoCreate) {
    auto content = TemplateOf(std::string(R"({"name": "Services", "BaseServiceLoader": {"m_autoCreate": )") +
                              autoCreate + R"(}, "children": [{"name": "Clock", "ClockFactory": {}}]})");
    return *engine::Instantiate(content).Get<BaseServiceLoader>();
  }
};

TEST_F(ServiceLoaderTest, OnlyTheFirstLoaderBuilds) {
  BaseServiceLoader& loader = Load("true");
  // The second loader must build nothing and disappear within a frame, while the first goes on
  // serving.
  engine::Ref<BaseServiceLoader> second = &Load("true");
  EXPECT_EQ(Clock::made, 1);
  Frames(1);
  EXPECT_FALSE(second);
  EXPECT_NE(loader.GetService<Clock>(), nullptr);
}

TEST_F(ServiceLoaderTest, MakesAServiceWhenItIsAskedFor) {
  CapturedLog log;
  BaseServiceLoader& loader = Load("false");
  EXPECT_EQ(Clock::made, 0);
  Clock* clock = loader.GetService<Clock>();
  EXPECT_NE(clock, nullptr);
  // Creating everything afterwards must keep the clock made on request, so the pointer and the
  // count stay the same.
  loader.CreateServices();
  EXPECT_EQ(loader.GetService<Clock>(), clock);
  EXPECT_EQ(Clock::made, 1);

  auto calendar = std::make_shared<Calendar>();
  EXPECT_TRUE(loader.AddService(typeid(Calendar), calendar));
  // The same calendar is accepted under its own class but refused under the general interface.
  EXPECT_FALSE(loader.AddService(typeid(IService), calendar));
  // Clears what was logged so far, so that the last check sees just the two lines of the failed
  // lookup.
  log.Take();
  EXPECT_EQ(loader.GetService<IService>(), nullptr);
  EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Cound not find service with type - IService"),
                                     HasSubstr("Service factory and service not found for type - IService")));
}

}  // namespace
}  // namespace game
