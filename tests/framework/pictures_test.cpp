// Pictures that tables and the content server name, and when they may replace what an image shows.
#include "engine/assets/resources.h"
#include "engine/net/http.h"
#include "engine/render/gallery.h"
#include "framework/build_settings.h"
#include "framework/loading/material_cache.h"
#include "framework/loading/remote_content.h"
#include "framework/loading/table_pictures.h"
#include "start_scene.h"
#include "tables/item_tables.h"

using engine::HttpAnswer;
using engine::Image;

namespace {

const std::string kDot = engine::FromBase64(  // two pixels wide
    "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAAAAADRSSBWAAAAC0lEQVR42mP4/x8AAwAB/2+Bq7YAAAAASUVORK5CYII=");

// An image to fill and a content server that gives every request the same answer. Tests change
// answer and status between requests, and the route reads both anew each time.
struct Pictures : Framework {
  Image& image = Object::New("Icon").Add<Image>();
  PreLoadResourceComponent& remote = *ClientEntry::PreLoadResource();
  std::vector<std::string> asked;  // of the content server
  std::string answer = kDot;
  // Zero stands for a server that cannot be reached at all.
  int status = 200;

  Pictures() {
    App::State<BuildSettings>().RemoteUrlRoot = "https://content.test";
    App::State<engine::Http>().Route(app.Lifetime(), "https://content.test", [this](auto& request) {
      // The root is 20 characters long, so what is kept is the path with its leading slash.
      asked.push_back(request.url.substr(20));
      return HttpAnswer{.reached = status > 0, .status = status, .body = answer};
    });
    auto& store = App::State<engine::Resources>();
    // The sprite has another name than the entry, so a test can tell that the entry was opened and
    // its sprite taken.
    store.Write("Image/Item/borrowed", "+Image sprite=gem\n");
  }
  static DRItem Item(std::string icon) {
    DRItem item;
    item.Icon = std::move(icon);
    return item;
  }
};

}  // namespace

TEST_F(Pictures, AreFoundByRowAndColumn) {
  // Returns the sprite's name after 0.2 seconds, time enough for a picture that does not come at
  // once.
  auto shown = [&](const std::string& icon) {
    SetPicture(image, Item(icon), "Icon");
    Play(0.2);
    return image.sprite.name;
  };
  EXPECT_EQ(shown("borrowed"), "gem");
  EXPECT_EQ(shown("pause"), "pause");                  // an icon of the interface serves
  EXPECT_EQ(shown("no_such_thing"), "no_such_thing");  // a tile with that name
  EXPECT_EQ(shown(""), "Item");                        // an empty cell is no white one
  // Checked before the next call, which asks for a column without a picture setting and has to
  // leave a message.
  EXPECT_EQ(log.errors, 0);
  SetPicture(image, Item("gem"), "Name");
  EXPECT_TRUE(log.Find("ConfigTableResource.json 没配置 DRItem  字段: Name"));
}

// In each case a fetch for "play" is under way when something else happens to the same image. The
// last case does nothing, and so proves that the picture does arrive within the half second;
// without it the others could pass because nothing came.
TEST_F(Pictures, ALateOneNeverReplacesWhatWasAskedForLater) {
  const SpriteList& frames = ClientEntry::MaterialCache()->Cache().ItemQualityFrameList;
  const struct {
    const char* what;
    std::function<void()> later;
    std::string stays;
  } cases[] = {
      {"another row", [&] { SetPicture(image, Item("pause"), "Icon"); }, "pause"},
      {"one of a list", [&] { SetPicture(image, frames, 2); }, "frame3"},
      {"set by hand", [&] { image.sprite = {"star"}; }, "star"},
      {"nothing else", [] {}, "CDNImage/nothing else.png"},
  };
  for (auto& c : cases) {
    image.sprite = {};
    // Every case has a file name of its own, or a later case would find the picture of an earlier
    // one already there.
    remote.autoLocal2Remote["Image/Item/play.prefab"] = std::string(c.what) + ".png";  // not fetched yet
    SetPicture(image, Item("play"), "Icon");
    c.later();
    Play(0.5);
    EXPECT_EQ(image.sprite.name, c.stays) << c.what;
  }
  // The image is gone before any frame has passed, and that must leave no error behind.
  SetPicture(image, Item("play"), "Icon");
  image.object().Destroy();
  Play(0.5);
  EXPECT_EQ(log.errors, 0);
}

// The callback may be called twice for one request: first with the packaged picture, then with the
// fetched one. The string came collects the names in that order.
TEST_F(Pictures, ANewerOneFollowsThePackagedOne) {
  remote.autoLocal2Remote["Image/Item/play.prefab"] = "new/play.png";
  std::string came;
  auto load = [&] {
    came.clear();
    ClientEntry::TableReferenceResourceLoader()->LoadSprite(Item("play"), "Icon", image,
                                                            [&](auto& s) { came += s.name + " "; });
  };
  // With no server to reach, three requests are made within the three seconds, and the packaged
  // picture is the only one told.
  status = 0;
  load();
  Play(3);
  EXPECT_EQ(came, "play ");
  EXPECT_EQ(asked.size(), 3u);
  status = 200;
  // The earlier failure is not remembered: the same picture is asked for again and now follows the
  // packaged one.
  load();
  Play(0.5);
  EXPECT_EQ(came, "play CDNImage/new/play.png ");
  EXPECT_EQ(App::State<engine::Gallery>().Find("CDNImage/new/play.png").size, (Vec2{2, 1}));
  // No frame passes before the check, so the callback has to run inside LoadSprite, and the
  // packaged picture is left out.
  load();  // known by now
  EXPECT_EQ(came, "CDNImage/new/play.png ");
}

TEST_F(Pictures, OfAScreenComeFromTheContentServer) {
  // The component is given just "Banner"; the key has the folder before it and the ending after
  // it.
  remote.autoLocal2Remote["ImageAutoGenPrefab/Banner.prefab"] = "banner/summer.png";
  App::State<engine::Resources>().Write("Poster",
                                        "sprite=star +StaticReferenceTableImage ImagePrefabPath=Banner\n");
  Object& poster = App::State<engine::Resources>().Get("Poster").New();
  // Until the fetched picture is there, the sprite written in the entry stays visible.
  EXPECT_EQ(poster.Get<Image>().sprite.name, "star");
  Play(0.5);
  EXPECT_EQ(poster.Get<Image>().sprite.name, "CDNImage/banner/summer.png");
}

TEST_F(Pictures, SharedOnesAreAllThere) {
  const auto& cache = ClientEntry::MaterialCache()->Cache();
  for (auto& field : engine::FieldsOf<MaterialCacheComponent>()) {
    // The cast takes each described field to be a SpriteList. A field of another type in that
    // component would have to be skipped here.
    auto& list = *static_cast<const SpriteList*>(field.In(&cache));
    EXPECT_FALSE(list.empty()) << field.name;
    for (auto& sprite : list)
      EXPECT_NE(App::State<engine::Gallery>().Find(sprite.name).kind, engine::Gallery::Entry::kMissing)
          << field.name << " " << sprite.name;
  }
}
